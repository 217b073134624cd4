#pragma once

#include "app/game_context.h"
#include "app/ui/countdowns.h"
#include "engine/ui/component.h"

namespace app {
class controlBase;
}

namespace app::ui::mine_warning {

// A warning as the list and its detail show it: who comes, where to and when. They share the component "row".
class WarningRows {
  public:
    explicit WarningRows(controlBase& screen) : m_screen(screen) {}
    void show(eng::Component& row, const Value& warning);

  private:
    controlBase& m_screen;
    Countdowns m_countdowns;
};

}  // namespace app::ui::mine_warning
