#pragma once

#include "devserver/world/world.h"

namespace dev {

// Why the player may not build on a place or join its garrison, as "wild_block_action_check" asks; "" when he
// may.
std::string refusalOfPlace(World& world, Player& player, const Value& args);

}  // namespace dev
