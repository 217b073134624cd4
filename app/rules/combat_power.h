#pragma once

#include <cstdint>

#include "engine/base/value.h"

namespace app::rules {

// The combat power shown for a player or a team: all parts ("role", "build" …) together, without the
// fraction.
std::int64_t combatPower(const eng::Value& parts);

// What the attributes of one fighter are worth.
std::int64_t attributePower(const eng::Value& attributes);

// What a character's attributes add to its combat power, from pairs of attribute id and value.
double characterPower(const eng::Value& attributes);

}  // namespace app::rules
