#pragma once

#include <set>
#include <vector>

#include "devserver/world/world.h"

namespace dev {

// What the whole server knows of an alliance: `id`, `name`, `short_name`, `icon`, the name of its `leader`,
// its notice `desc`, `cond` (how one joins it), `max_num`, `gift_level`, and by the names of members their
// level
// (`officials`, else 1) and their title (`titles`). None for id 0.
Value allianceOf(World& world, std::int64_t id);
std::vector<Value> alliances(World& world);

enum JoinCondition { JOINS_AT_ONCE = 1, ASKS_THE_OFFICIALS = 2 };

std::vector<Player*> membersOf(const World& world, std::int64_t alliance);
std::set<std::int64_t>& applicantsOf(World& world, std::int64_t alliance);  // players by id

// The player's applications elsewhere end.
void joinAlliance(World& world, Player& player, std::int64_t alliance);

}  // namespace dev
