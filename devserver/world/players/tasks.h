#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "app/rules/deeds.h"
#include "devserver/world/world.h"

// Main, side and daily tasks. How high buildings and characters stand is read off the player; what leaves no
// trace is counted when it happens.
namespace dev {

namespace Deed = app::rules::Deed;

// Whatever leaves no trace in the player's state.
void countDeed(Player& player, Deed::Kind deed, double times = 1, const std::string& what = {});

struct Tasks {
    struct Day {
        std::map<std::string, double> before;  // by task: what had been done for it when the day began
        std::set<std::string> claimed;
        std::int64_t score = 0;
        std::vector<std::string> chests;
        std::set<std::string> opened;  // of the chests
    };

    std::int64_t main = 1;       // the present row; none of the table when all are claimed
    std::set<std::string> side;  // claimed
    Day today;
    std::map<int, std::map<std::string, double>> deeds;  // by kind, then by what
};

// `seed`: the row of the main task, the side tasks that are still to be claimed, and the deeds of the day by
// kind.
void beginTasks(World& world, Player& player, const Value& seed);

// The first main task and all others anew, as for a new player.
void resetTasks(World& world, Player& player);

// As the client is told of them; none after the last main task.
Value mainTask(World& world, Player& player);
Value sideTasks(World& world, Player& player);  // the open ones
Value dailyTasks(World& world, Player& player);

bool isDone(const Value& task);
bool canOpen(World& world, const Tasks::Day& day, const std::string& chest);

void updateTaskRedDots(World& world, Player& player);

}  // namespace dev
