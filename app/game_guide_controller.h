#pragma once

#include "app/game_context.h"

namespace app {

// The tutorial is always on.
constexpr bool getGuideOpen() { return true; }

// Leads the player through the tutorial: which step is current, what it shows, and what is saved of it.
class GameGuideController {
  public:
    void init() {}
    int getGuideId() const;
    void gameGuide(std::string_view kind, int team, int id, const Value& params = {}, int shownId = 0);
};

}  // namespace app
