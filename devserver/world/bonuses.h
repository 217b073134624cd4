#pragma once

#include "devserver/world/world.h"

namespace dev {

// All that strengthens the player, from wherever it comes: effects, each with its origin behind it.
Value allBonuses(World& world, Player& player);

// What they give of one effect together.
double bonusOf(World& world, Player& player, std::int64_t effect);

}  // namespace dev
