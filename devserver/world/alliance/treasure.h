#pragma once

#include "devserver/world/battle/teams.h"

namespace dev {

// The treasure mine that an alliance builds or digs; it has one at a time. Everybody helps with one team.
struct Treasure {
    struct Worker {
        std::int64_t player = 0;
        int team = 0;
        double since = 0;
    };

    int id = 0;  // row of the table "guild_mine"; 0: none
    bool stands = false;
    double since = 0, until = 0;   // of its construction, or of the mining, as it goes now
    double done = 0, counted = 0;  // built or mined up to the moment `counted`
    std::vector<Worker> workers;

    const Worker* find(std::int64_t player) const;
};
Treasure& treasureOf(World& world, std::int64_t alliance);

bool canBuildTreasure(World& world, std::int64_t alliance, std::int64_t id);  // enough land and members
bool hasRoomFor(World& world, const Treasure& treasure, const Team& team);

void startTreasure(World& world, Player& player, int team, int id);
void joinTreasure(World& world, Player& player, int team);
void leaveTreasure(World& world, Player& player);       // with what was earned
void endTreasure(World& world, std::int64_t alliance);  // all go home
double builtToday(World& world, Player& player);        // points, also those of the present work

// Who looks at the alliance's mines hears of every change.
struct TreasureVisit {
    bool looks = false;
};
Value treasureRecords(World& world, std::int64_t alliance);  // of all mines

}  // namespace dev
