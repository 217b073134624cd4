#pragma once

#include <string>
#include <vector>

#include "app/rules/team_status.h"
#include "app/services/data_base.h"

namespace eng {
class Component;
}

namespace app::ui::mine::scout {

struct Scout {
    int id = 0;
    int status = rules::SCOUT_STATUS::IDLE;
    std::string target_id;  // a block
    std::int64_t start_time = 0, complete_time = 0;

    static Scout read(const Value& record);
    std::int64_t left() const;  // seconds
    std::string clock() const;  // the same as minutes and seconds
};

// The player's scouts as a window about them got them: it lets them return by itself when their time is over.
class ScoutModel : public dataBase {
  public:
    const std::vector<Scout>& scouts() const { return m_scouts; }
    bool letReturn();  // true when one did

    std::int64_t explored() const { return data().integer("explore_num"_k); }

  private:
    void onCreate() override { getData("get_explore_teams"); }
    void onEnter() override;

    std::vector<Scout> m_scouts;
};

// Portrait and state of the scout in a row, counted from 0; null: there is none.
void showScout(eng::Component& row, int index, const Scout* scout);

// The frame around the selected row.
void selectRow(eng::Component& view, int index);

}  // namespace app::ui::mine::scout
