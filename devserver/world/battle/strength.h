#pragma once

#include "devserver/world/world.h"

namespace dev {

// What a character is worth by its level, stars, skills and equipment: `propertys` and `total_fight` of its
// record; its active talents, and all bonuses that it brings into a team.
struct Strength {
    Value properties = Value::map(), combat = Value::map(), talents, bonuses;
};
Strength strengthOf(World& world, const Player& player, const Value& record);

}  // namespace dev
