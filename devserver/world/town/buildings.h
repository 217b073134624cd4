#pragma once

#include "app/rules/bonus_kinds.h"
#include "devserver/world/world.h"

namespace dev {

// One record for each of the 25 kinds, four for the farm's plots, at the level at which it stands in a new
// town.
void addBuildings(World& world, Player& player);

// The record of a kind; of the plots the one with this `sort`. None for an unknown kind.
Value buildingOf(const Player& player, std::int64_t kind, std::int64_t sort = 0);
std::int64_t levelOf(const Player& player, std::int64_t kind);  // the highest of several

// What a building gives at the level that it has now; and one thing of it, of a kind of buildings.
const Value& levelEffects(World& world, const Value& record);
double givenBy(World& world, const Player& player, std::int64_t kind, app::rules::Measure measure,
               app::rules::Scope scope = app::rules::SCOPE::EVERYWHERE);

// Whether the other buildings stand high enough for its next level.
bool mayRise(World& world, const Player& player, const Value& record);

// Starts the next level, which comes when the time is over. Help and speed-ups take seconds off it.
void startBuilding(World& world, Player& player, Value record, double seconds);
void hastenBuilding(World& world, Player& player, Value record, double seconds);

// What the alliance can be asked to help with; the kinds in `can_help` of a record.
inline constexpr int HELP_BUILDING = 1, HELP_RESEARCH = 2, HELP_BATHERS = 3;
void allowHelp(Value building, int kind, bool allowed);
bool allowsHelp(const Value& building, std::int64_t kind);

// The kinds that wait to be built for the first time and may be: the red dot `builds`.
Value buildableKinds(World& world, const Player& player);

// The records as the client counts them down, with the seconds that are left now.
Value buildingForClient(World& world, Player& player, const Value& record);
Value buildingsForClient(World& world, Player& player);

}  // namespace dev
