#pragma once

#include <functional>

#include "engine/base/life.h"
#include "engine/base/scheduler.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::ui::widget {

// The lamp that calls while attackers or scouts are on their way to the player. With both it changes between
// their signs.
class WarningButton {
  public:
    WarningButton(const eng::Ref<eng::Widget>& button, std::function<void()> tapped);

    void refresh();

  private:
    void changeSign();

    eng::Ref<eng::Widget> m_button;
    eng::Ref<eng::Skeleton> m_lamp;  // may be missing
    eng::TimerId m_timer = 0;
    eng::Life m_life;
};

}  // namespace app::ui::widget
