#pragma once

#include "engine/base/value.h"

namespace app::rules {

inline constexpr int RACES = 4;

// Where a bonus comes from.
namespace ORIGIN {
inline constexpr int BUILDING = 1;
inline constexpr int RESEARCH = 2;
inline constexpr int ALLIANCE = 3;
inline constexpr int COSTUME = 4;
inline constexpr int PRIVILEGE = 5;
inline constexpr int RUNE = 6;
inline constexpr int TITLE = 7;
inline constexpr int TEMPLE = 8;
inline constexpr int ALLIANCE_SKILL = 9;
inline constexpr int ITEM = 11;
}  // namespace ORIGIN

// A bonus is a list everywhere in the game: 11, category, effect id, race, value, duration in seconds or
// -1; the player's running bonuses add their origin, their end time and the goods reference of their source.
namespace BONUS {
inline constexpr int EFFECT = 2, RACE = 3, VALUE = 4, DURATION = 5, ORIGIN = 6, END = 7, SOURCE = 8;
}

struct Effect {
    int id = 0;    // a row of the table "effect"
    int race = 0;  // 0: every race
    double value = 0;
    int origin = 0;  // of ORIGIN

    static Effect read(const eng::Value& entry);
};

// What a list of bonuses adds to one attribute for one race; less than nothing counts as nothing.
double effectSum(const eng::Value& effects, int id, int race = 0);

// What an exclusive piece of equipment adds to an attribute value: 30 %, rounded up to the next half.
double exclusiveBonus(double value);

}  // namespace app::rules
