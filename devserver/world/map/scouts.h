#pragma once

#include <array>
#include <set>
#include <vector>

#include "app/rules/team_status.h"
#include "devserver/world/world.h"

namespace dev {

// A player's two scouting birds and what they have uncovered of the world map.
struct Scouts {
    // In the form of "get_explore_teams". `status`: 0 at home, 1 exploring, 2 scouting.
    Value birds = Value::list({atHome(1), atHome(2)});
    std::int64_t explored = 0;     // blocks, without those that everybody begins with
    std::set<std::string> blocks;  // with them
    std::vector<std::string> boxes;
    std::array<Value, 2> marches;  // by bird: that of which others are warned

    static Value atHome(int id) {
        return Value::map(
            {{"id", id}, {"status", 0}, {"target_id", ""}, {"start_time", 0}, {"complete_time", 0}});
    }
};

// The player's home and the eight blocks around it lie open.
void settle(World& world, Player& player);
// Besides, `more` blocks were explored by now, and on the last of them a box still waits.
void beginExploring(World& world, Player& player, std::int64_t more);

// Blocks that can be explored, on the whole map.
std::int64_t blocksToExplore(World& world);
bool canExplore(World& world, Player& player, const std::string& block);

enum class ScoutTask {
    Explore = app::rules::SCOUT_STATUS::EXPLORING,
    Scout = app::rules::SCOUT_STATUS::SCOUTING
};
// Sends a bird, also away from its present task. `done` is called when it is there, unless it was sent
// elsewhere. Until then those who hold the block are warned of its `march`, if any.
void sendScout(World& world, Player& player, int id, const std::string& block, ScoutTask task, double seconds,
               std::function<void()> done, const Value& march = {});

}  // namespace dev
