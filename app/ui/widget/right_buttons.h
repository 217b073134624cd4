#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/life.h"
#include "engine/base/scheduler.h"
#include "engine/scene/sprite.h"
#include "engine/ui/widget.h"

namespace app::ui::widget {

// The row of buttons in the lower right corner, which a toggle at its end folds up. It is made of nodes of
// the engine, since rewards fly to them.
class RightButtons {
  public:
    // `tapped` gets a button's name, "backpack", "alliance", "card" or "story".
    RightButtons(const eng::Ref<eng::Widget>& base, std::function<void(const std::string& name)> tapped);

    // Counted from 1; null where there is none.
    eng::Ref<eng::Node> button(int index) const;

  private:
    void addGround();
    void addToggle();
    void addButtons();
    eng::Ref<eng::Node> disc(const char* icon) const;
    void pressed(const std::string& name);
    void open();
    void close();
    void turnToggle(bool opening);
    void stretchGround(bool opening);

    std::function<void(const std::string&)> m_tapped;
    eng::Ref<eng::Node> m_column;
    eng::Ref<eng::Sprite> m_ground, m_closedLook, m_openLook;
    std::vector<eng::Ref<eng::Node>> m_buttons;
    bool m_moving = false;
    eng::TimerId m_stretching = 0;
    eng::Life m_life;
};

}  // namespace app::ui::widget
