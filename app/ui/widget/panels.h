#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "app/game_context.h"
#include "engine/base/life.h"
#include "engine/base/scheduler.h"
#include "engine/ui/component.h"

namespace app::ui::widget {

// The eight panels of the HUD and which of them show. Every screen says which it wants over it.
class Panels {
  public:
    // `hasTeams` is asked before the team panel opens: without teams it stays invisible.
    Panels(const eng::Ref<eng::Component>& main, std::function<bool()> hasTeams);

    // Names of panels; all others close. While windows open and close, wishes come in a burst: a few frames
    // after the first one the latest holds.
    void want(const Value& names);

    // Without movement, and apart from what is open: a panel hidden so stays away until all are shown again.
    void setVisible(bool visible);

    // How far a panel is from its place of rest, in world points.
    eng::Vec2 away(std::string_view name) const;

  private:
    struct Panel {
        std::string name;
        eng::Ref<eng::Component> component;
        bool wanted = false, open = false;
    };
    void step();
    void change(Panel& panel);

    eng::Ref<eng::Component> m_main;
    std::function<bool()> m_hasTeams;
    std::array<Panel, 8> m_panels;
    int m_stepsLeft = 0;
    eng::TimerId m_timer = 0;
    eng::Life m_life;
};

}  // namespace app::ui::widget
