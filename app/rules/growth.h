#pragma once

#include <functional>

#include "engine/base/value.h"

namespace app::rules {

// A level or a star, and the experience gathered in it.
struct Growth {
    int stage = 1;
    double exp = 0;
};

// Grows by so much, or shrinks. `needed` leads from a stage to the next one; at the last one experience only
// gathers.
Growth grown(Growth now, double gained, int last, const std::function<double(int stage)>& needed);

// From here to the beginning of the last stage, whatever has been gathered.
double wayTo(int last, int from, const std::function<double(int stage)>& needed);

// What an item gives the character on whom it is used: the `use_effect` of its row says how much.
inline constexpr int STAR_EXPERIENCE = 21, LEVEL_EXPERIENCE = 22;
double experienceFrom(const eng::Value& useEffect, int kind);

inline constexpr int VIGOUR = 16;          // among the attributes of a character
inline constexpr int EQUIPMENT_FROM = 16;  // the level of the hall from which on characters wear any

// How the skills of a character rise: four of them from the first to the fifth level, then the fifth skill
// awakens.
inline constexpr int SKILLS = 4, HIGHEST_SKILL = 5, SKILL_UPGRADES = 16;
inline constexpr int HIGHEST_STAR = 6, HIGHEST_LEVEL = 60;

}  // namespace app::rules
