#pragma once

#include "app/game_context.h"

namespace app {

// The building timers.
class BuildingTimers {
  public:
    void register_case(const Value& building);     // a record from the server
    void setHelpedByBid(const Value& buildingId);  // nothing is left to ask the alliance for
};

}  // namespace app
