#pragma once

#include <functional>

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

inline constexpr int VIGOUR = 16;  // among the attributes of a character

// How the skills of a character rise: four of them from the first to the fifth level, then the fifth skill
// awakens.
inline constexpr int SKILLS = 4, HIGHEST_SKILL = 5, SKILL_UPGRADES = 16;
inline constexpr int HIGHEST_STAR = 6, HIGHEST_LEVEL = 60;

}  // namespace app::rules
