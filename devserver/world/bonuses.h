#pragma once

#include "devserver/world/world.h"

namespace dev {

// All that strengthens the player, from wherever it comes: effects, each with its origin behind it.
Value allBonuses(World& world, Player& player);

// What they give of one effect together.
double bonusOf(World& world, Player& player, std::int64_t effect);

// The same for characters of a race, 1 to 4, out of a list of bonuses.
double bonusForRace(const Value& bonuses, int effect, int race);

// What is left of a duration for a player whose bonuses speed it up, by one of these effects.
inline constexpr int RESEARCH_SPEED = 6, BUILDING_SPEED = 57, STAMINA_SPEED = 68;
double secondsWith(World& world, Player& player, int speed, double seconds);
double secondsAt(double percentFaster, double seconds);

// Begins one that lasts for a while, in place of the same one. `from` are the goods that gave it.
inline constexpr int FROM_RUNE = 6, FROM_ALLIANCE_SKILL = 9, FROM_ITEM = 11;
void startBonus(World& world, Player& player, const Value& effect, const Value& from, int origin = FROM_ITEM);
void tellBonuses(World& world, const Player& player);

}  // namespace dev
