#pragma once

#include "app/game_context.h"

// What members earn who build for their alliance, on the map and at its treasure mines: points of their own.
namespace app {

double buildScoreSpeed();  // a second
double mostBuildScore();   // in a day

// A list that stands in a row of the table "guild_common" without its brackets.
Value allianceList(int row);

}  // namespace app
