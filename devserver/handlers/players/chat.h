#pragma once

#include <cstdint>
#include <set>

#include "devserver/world/world.h"

namespace dev {

// Everybody with whom the player is in a group chat.
std::set<std::int64_t> groupMates(World& world, const Player& player);

// The player is there again: what was said to him alone or in his groups meanwhile reaches him now.
void deliverMissed(World& world, const Player& player);

}  // namespace dev
