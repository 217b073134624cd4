#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/services/data_base.h"

namespace app::ui::alliance::alliance_list {

// An alliance of the server, as everybody sees it.
struct Alliance {
    Value id;  // as the server writes it
    std::string name, sname, notice;
    Value combat, leader;
    std::int64_t num = 0, max_num = 0;
    std::int64_t cond = 1;           // how one joins it
    bool request = false;            // the player has applied
    std::string icon_bg, icon = {};  // pictures of the flag: its ground and its emblem

    static Alliance read(const Value& record);
    std::string title() const;  // "[short] name"
};

class Model : public dataBase {
  public:
    bool applies() const { return params().integer("type"_k, 1) == 1; }  // or only looks around

    const std::vector<Alliance>& alliances() const { return date_alliances; }
    int selected() const;  // its position; -1: none
    const Alliance* selectedAlliance() const;
    void select(int position);

    static Value all() { return Value::map({{"p1", 1}, {"p2", 100}}); }  // the first hundred
    void readAll(const Value& list);
    void show(const Value& found);
    void showAll() { show(data_ori_list); }
    void setRequest(const Value& alliance, bool pending);

  private:
    void onCreate() override;
    void onEnter() override;
    void show(std::vector<Alliance> list);

    std::vector<Alliance> date_alliances;  // on show
    std::vector<Alliance> data_ori_list;   // as the screen was opened with
    Value m_selected;                      // its id
};

}  // namespace app::ui::alliance::alliance_list
