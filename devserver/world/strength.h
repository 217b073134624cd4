#pragma once

#include "devserver/world/world.h"

namespace dev {

// What a character is worth by its level, stars, skills and equipment: `propertys` and `total_fight` of its
// record.
struct Strength {
    Value properties, combat;
};
Strength strengthOf(World& world, const Player& player, const Value& record);

}  // namespace dev
