#pragma once

#include <string_view>

#include "engine/scene/node.h"

namespace app::ui::widget {

class Control;

// Whether the tutorial has come far enough for a panel of the HUD.
bool tutorialAllows(std::string_view panel);

// The steps of the tutorial that point at the HUD's own buttons.
class HudGuide {
  public:
    explicit HudGuide(Control& hud) : m_hud(hud) {}

    void run();  // the present step, if it is one of them

  private:
    void pointAt(const eng::Ref<eng::Node>& target, bool closes, std::function<void()> tapped);
    void leaveField();

    Control& m_hud;
};

}  // namespace app::ui::widget
