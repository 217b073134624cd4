#pragma once

#include <map>

#include "devserver/world/battle/teams.h"

namespace dev {

// A mine inside a block of the map. A team gathers all that is left of it, and what it leaves behind when it
// is called back or driven away is there for the next one. An empty mine goes, and another one is found
// later.
struct Mine {
    std::string id;  // row of the table "mine"
    double left = 0;
    std::int64_t miner = 0;  // a player; 0: it is free
    int team = 0;
    double since = 0, until = 0;
    double goes = 0;  // when a summoned one disappears; 0: the land's own

    double gathered(double now) const {
        return miner == 0 ? 0 : left * std::clamp((now - since) / (until - since), 0.0, 1.0);
    }
};

struct MineSpot {
    std::string block;
    int position = 0;  // 1 to 10

    std::string key() const { return block + "/" + std::to_string(position); }
};

std::map<int, Mine>& minesOf(World& world, const std::string& block);  // by position
Mine* mineAt(World& world, const MineSpot& spot);

void startMining(World& world, const MineSpot& spot, Player& miner, int team);
// The miner goes home with what he has gathered, but for the `share` that another one takes from him.
void endMining(World& world, const MineSpot& spot, double share = 0);
Value gatheredGoods(World& world, const Mine& mine, double share = 1);
double plunderOf(World& world, Player& miner);  // the share that whoever drives him away takes

// For a while there are some more on the free positions of an alliance's blocks.
void summonMines(World& world, std::int64_t alliance, double count, double seconds);

// Who looks into a block hears of every change in it.
struct BlockVisit {
    std::string block;
};
Value blockInside(World& world, const Player& player, const std::string& block);  // `wild_block_data`
void tellVisitors(World& world, const std::string& block);

}  // namespace dev
