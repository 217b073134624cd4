#pragma once

#include "devserver/world/world.h"
#include "engine/base/life.h"

namespace dev {

// The flag or fort of an alliance on a block. Who holds the block and its status stand in the record of the
// world map; this is what only those who look at the building are told.
struct Stronghold {
    double durability = 0, perSecond = 0;  // at `since`; grows while it is built or repaired
    double since = 0;
    eng::Life pace;             // ends when it changes
    double repairCooldown = 0;  // when it ends
    std::int64_t burntBy = 0;   // a player
};

double mostDurability(World& world, std::int64_t alliance, bool fort);
Value priceOfStronghold(World& world, std::int64_t alliance, bool fort);  // goods
std::int64_t countStrongholds(World& world, std::int64_t alliance, bool fort);

// Why the player's alliance cannot build there, "" when it can.
std::string refusalToBuild(World& world, Player& player, const std::string& block, bool fort);
void startStronghold(World& world, Player& player, int team, const std::string& block, bool fort);
void loseStronghold(World& world, const std::string& block);  // torn down or burnt: the block is free
void repairStronghold(World& world, const std::string& block);
void guardsChanged(World& world, const std::string& block);  // more hands build faster

// A rally has won: monsters leave the block, an alliance's building burns. `by`: its leader, if anybody.
void takeBlock(World& world, const std::string& block, const Player* by = nullptr);

// How many flags and forts an alliance has and may have, and what it must reach for its next fort.
Value buildingTerms(World& world, std::int64_t alliance);
Value strongholdRecord(World& world, Player& player, const std::string& block);
void tellStrongholdVisitors(World& world, const std::string& block);

}  // namespace dev
