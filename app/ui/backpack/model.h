#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "app/services/data_base.h"
#include "app/ui/backpack/entries.h"

namespace app::ui::backpack {

// What is in the bag, and what of it the player looks at. A link opens it with `callback`, which points at
// the first of `items` that is there; `task_type` is their sort.
class Model : public dataBase {
  public:
    int tab() const { return m_tab; }  // from 1
    void openTab(int tab);
    const std::vector<Entry>& list() const { return m_bag[m_tab - 1]; }

    int row() const { return m_row; }
    void select(int row);
    const Entry* selected() const;  // null in an empty tab

    // How many are used at once. It stays when another entry is selected, as far as there are so many.
    std::int64_t currentUseNum() const { return m_useNum; }
    void setUseNum(std::int64_t num) { m_useNum = std::clamp<std::int64_t>(num, 1, 9999); }

    void used(const std::string& item);  // the player has fewer of it
    void reload();

    // What the link that opened the bag points at, once.
    struct Link {
        Value callback;
        int row = -1;  // of the tab that shows now; -1: the player has none of it
    };
    Link takeLink();

  private:
    // The town also builds the bag again, after another scene in which the player may have used things up.
    void onEnter() override { reload(); }
    int rowOf(const Value& items) const;

    Bag m_bag;
    int m_tab = 1, m_row = 0;
    std::int64_t m_useNum = 1;
};

}  // namespace app::ui::backpack
