#pragma once

#include <functional>

#include "devserver/world/world.h"

namespace dev {

// A rally has gathered and fights for its target. Its record gets the battle's id; `ended` hears once whether
// it has won, unless the battle is stopped. One that waits begins when somebody comes to watch.
void startRallyBattle(World& world, Value rally, std::function<void(bool won)> ended, bool waits = false);
void stopRallyBattle(World& world, const std::string& battle);

}  // namespace dev
