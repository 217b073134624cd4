#pragma once

#include <string>
#include <vector>

#include "app/config_utils/build_lv.h"
#include "app/rules/building_kinds.h"

// What holds for every building, wherever it stands: its levels and what a step to the next one needs.
namespace app::buildings {

// The row of a kind at a level, or null. Row L holds the bonuses of level L and what the step to L + 1 costs;
// the prerequisites of that step stand in row L + 1.
const config::BuildLv* level(int kind, int level);
int highestLevel(int kind);
std::string thumbnail(int kind);  // its picture

// Seconds that the running step of a building takes from its beginning to its end.
double stepSeconds(const eng::Value& record);

// The player's level of a kind, of several buildings the highest; 0 without one.
int playerLevel(int kind);

// The player is in an alliance and can ask it for help.
bool hasHelpers();

// What is missing before a building may reach this level. A level without a row can't be reached: see
// canReach.
std::vector<config::BuildGate> unmetGates(int kind, int toLevel);
bool canReach(int kind, int toLevel);

// Where a building can be brought into view, the screen ("parent" is the town) and in the town the node, and
// the screen that entering it opens. Empty is none.
struct Place {
    std::string screen;
    std::string node;
    std::string entrance;
};
const Place& placeOf(int kind);

}  // namespace app::buildings
