#pragma once

#include "devserver/world/world.h"

namespace dev {

// Gives what a player has earned while away from any screen that asked for it, and tells him at once.
void sendRewards(World& world, Player& player, const Value& rewards);

}  // namespace dev
