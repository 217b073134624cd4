#pragma once

#include <functional>

#include "app/game_context.h"
#include "engine/ui/ui.h"

namespace app::ui::widget {

// The player's portrait, privilege level, combat power and stamina.
class NameCard {
  public:
    // Buttons post "namecard" and "vip".
    NameCard(eng::Component& panel, std::function<void(Key message)> post);

    void refresh();
    void refreshStamina();  // it grows by itself: call it every second

  private:
    eng::Ref<eng::Button> m_avatar, m_vip;
    eng::Ref<eng::Text> m_combat;
    eng::Ref<eng::ProgressBar> m_stamina;
    eng::Life m_life;
};

}  // namespace app::ui::widget
