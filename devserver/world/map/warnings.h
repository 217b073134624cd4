#pragma once

#include <string>

#include "devserver/world/world.h"

namespace dev {

enum class March { Attack = 1, Scout = 2 };

// Warns the alliance that holds the target, unless it is its own march: a rally's record or that of one
// player, with `ga_id`, `members`, `aim_info`, `end_time` and `duration`.
void warn(World& world, March kind, const Value& march);
void endWarning(World& world, const Value& march);  // it has arrived or turned back
Value warningsFor(World& world, const Player& player);

// What others see of a player who comes alone.
Value marchOf(World& world, Player& player, const std::string& block, double seconds);

}  // namespace dev
