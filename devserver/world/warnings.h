#pragma once

#include <string>

#include "devserver/world/world.h"

namespace dev {

enum class March { Attack = 1, Scout = 2 };

// Warns the members of an alliance of somebody on the way to one of its places. `march` is a rally's record,
// or that of a scout: `members`, `aim_info`, `end_time`, `duration`. Gives the warning's id.
std::string warn(World& world, std::int64_t alliance, March kind, const Value& march);
void endWarning(World& world, const std::string& id);  // he has arrived or turned back

// What others see of a player who comes alone.
Value marchOf(World& world, Player& player, const std::string& block, double seconds);

}  // namespace dev
