#pragma once

#include "devserver/world/world.h"

namespace dev {

// Those that the client takes for set while they are missing, all off.
Value noRedDots();

// Changes one red dot and tells the player at once.
void setRedDot(World& world, Player& player, eng::Key redDot, const Value& value);

}  // namespace dev
