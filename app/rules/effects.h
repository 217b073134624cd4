#pragma once

#include "engine/base/value.h"

namespace app::rules {

inline constexpr int RACES = 4;

// One bonus. Everywhere in the game it is a list: 11, category, effect id, race, value, duration in seconds
// or -1; the player's running bonuses add their origin, their end time and the goods reference of their
// source.
struct Effect {
    int id = 0;    // a row of the table "effect"
    int race = 0;  // 0: every race
    double value = 0;
    int origin = 0;

    static Effect read(const eng::Value& entry);
};

// What a list of bonuses adds to one attribute for one race; less than nothing counts as nothing.
double effectSum(const eng::Value& effects, int id, int race = 0);

// What an exclusive piece of equipment adds to an attribute value: 30 %, rounded up to the next half.
double exclusiveBonus(double value);

}  // namespace app::rules
