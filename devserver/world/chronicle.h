#pragma once

#include <vector>

#include "devserver/world/world.h"

namespace dev {

// What all players of the server reach together, one milestone of the table "history" after another. A
// milestone asks for feats that are counted while it runs, or for how the world stands.
struct Milestone {
    double start = 0, end = 0;  // end: 0 while it runs
    double progress = 0;        // once it has ended
};
const std::vector<Milestone>& milestones(World& world);  // those that have begun, as of now
double progressOf(World& world, std::int64_t milestone);
double goalOf(World& world, std::int64_t milestone);
bool isReached(World& world, std::int64_t milestone);

struct Ranked {
    std::int64_t alliance = 0;
    double score = 0;
};
std::vector<Ranked> rankingOf(World& world, std::int64_t milestone);  // the best first

// What comes into the world as milestones begin, by the kinds of `func`.
enum class Opens { KING = 1, MINE = 2 };
std::int64_t strongestOpen(World& world, Opens kind);  // a key of "seal", or a mine's level; 0: none

// Feats by the kinds of `condition`.
enum class Feat { DEFEAT_KING = 1064, LIGHT_FLAG = 1071, DEFEAT_MONSTER = 1074, TAKE_SANCTUARY = 1075 };
// Alliance 0: by somebody without one.
void countFeat(World& world, Feat feat, std::int64_t alliance, std::int64_t level = 0);

}  // namespace dev
