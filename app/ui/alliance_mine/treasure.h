#pragma once

#include <string>

#include "app/config_utils/table.h"
#include "app/game_context.h"
#include "app/rules/treasure.h"

// What the screens of the alliance's treasure mines read from a mine's record alike.
namespace app::ui::alliance_mine {

using namespace rules::TREASURE_STATUS;

inline const char* const TEAM_BUILD = "alliance_mine.team_build";
inline const char* const TEAM_COLLECT = "alliance_mine.team_collect";

int numberOf(const Value& mine);
int statusOf(const Value& mine);
Row designOf(int number);
std::string picture(const char* kind, int number);  // of the package "AllianceMine"

bool isPlayers(const Value& member);
const Value& ownMember(const Value& mine);  // none while the player has no team there
double minedBy(const Value& member);        // until now

void build(Value mine, double seconds);  // goes on, for a record that is shown meanwhile
double secondsToBuild(const Value& mine);
std::string clock(double seconds);  // 1天 02:03:04

}  // namespace app::ui::alliance_mine
