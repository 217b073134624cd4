#pragma once

#include <functional>

#include "app/ui/countdowns.h"
#include "app/ui/teamlist/team_look.h"
#include "engine/ui/ui.h"

namespace app::ui::teamlist {

// Writes the rows of the list, and keeps their times running.
class Rows {
  public:
    struct Events {
        std::function<void(const Team& team)> fire;  // to be disbanded or called back
        std::function<void(const std::string& screen, const std::string& block)> go;
        std::function<void()> birdIsBack;
    };
    explicit Rows(Events events) : m_events(std::move(events)) {}

    void showTeam(const Team& team, const Target& target, eng::Component& row);
    void showBird(const Bird& bird, eng::Component& row);

  private:
    struct Parts;
    void showTarget(const TeamLook& look, Parts& parts) const;
    void showTime(const TeamLook& look, Parts& parts);

    Events m_events;
    Countdowns m_countdowns;
};

}  // namespace app::ui::teamlist
