#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/rules/goods.h"
#include "app/ui/countdowns.h"
#include "engine/ui/ui.h"

namespace app::ui::widget {

// One of the player's running bonuses.
struct BuffRow {
    std::string name;
    rules::Goods source;  // what it comes from
    std::int64_t duration = 0, end = 0;
};
std::vector<BuffRow> getBuffDetailListData();

// The icons of the running bonuses on the name card. A tap lists them with the time that is left.
class BuffIcons {
  public:
    explicit BuffIcons(eng::Component& panel);

    void refresh();

  private:
    void showPop();
    void fill(const eng::Ref<eng::Component>& pop);
    void showRow(const BuffRow& buff, eng::Component& row);

    eng::Ref<eng::List> m_icons;
    std::weak_ptr<eng::Component> m_pop;  // while it is open
    std::vector<BuffRow> m_buffs;
    Countdowns m_countdowns;
};

}  // namespace app::ui::widget
