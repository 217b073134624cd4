/*
 * Keeps track of which blocks a player has uncovered and sends his two birds out. settle and
 * beginExploring set the first open blocks, canExplore tells whether another may follow, and
 * sendScout runs a flight by a timer. That timer is not cancelled when a bird is sent elsewhere;
 * it compares records on arrival instead. All of it lives in the player's Scouts part.
 */
#include "devserver/world/map/scouts.h"

#include <cmath>
#include <deque>

#include "app/rules/world_map.h"
#include "devserver/world/map/warnings.h"
#include "devserver/world/map/world_map.h"

namespace dev {

using app::rules::Block;

namespace {

constexpr std::int64_t OPEN_FROM_START = 9;

bool isOpenGround(World& world, const std::string& block) { return tileOn(world, "ground", block) != 0; }

}  // namespace

// Does nothing if the home block can't be read. Neighbours without open ground are left out.
void settle(World& world, Player& player) {
    const auto home = Block::read(player.status.text("block"));
    if (!home) return;
    auto& open = player.part<Scouts>().blocks;
    open.insert(home->id());
    for (const Block& near : home->neighbours())
        if (isOpenGround(world, near.id())) open.insert(near.id());
}

// Spreads from home in widening rings until 9 + `more` blocks are open: with 3 more it stops at
// the twelfth, which gets the box. Home must not be in `blocks` yet, or the search ends at its
// first step.
void beginExploring(World& world, Player& player, std::int64_t more) {
    const auto home = Block::read(player.status.text("block"));
    if (!home) return;
    Scouts& scouts = player.part<Scouts>();
    scouts.explored = more;
    std::deque<Block> next{*home};
    while (!next.empty() && std::ssize(scouts.blocks) < OPEN_FROM_START + more) {
        const Block block = next.front();
        next.pop_front();
        if (!isOpenGround(world, block.id()) || !scouts.blocks.insert(block.id()).second) continue;
        for (const Block& near : block.neighbours()) next.push_back(near);
        if (std::ssize(scouts.blocks) == OPEN_FROM_START + more && more > 0)
            scouts.boxes.push_back(block.id());
    }
}

std::int64_t blocksToExplore(World& world) {
    struct Ground {
        std::int64_t blocks = 0;
    };
    std::int64_t& blocks = world.part<Ground>().blocks;
    // Counted once and then kept in the world; 0 means not counted yet.
    if (blocks > 0) return blocks - OPEN_FROM_START;
    for (int row = 0; row < app::rules::MAP_ROWS; ++row)
        for (int column = 0; column < app::rules::MAP_COLUMNS; ++column)
            blocks += isOpenGround(world, Block{column, row}.id());
    return blocks - OPEN_FROM_START;
}

bool canExplore(World& world, Player& player, const std::string& id) {
    const auto& known = player.part<Scouts>().blocks;
    const auto block = Block::read(id);
    if (!block || known.contains(id) || !isOpenGround(world, id)) return false;
    // A block must touch one that is already open, so the uncovered land grows only at its edge.
    return std::ranges::any_of(block->neighbours(),
                               [&](const Block& near) { return known.contains(near.id()); });
}

void sendScout(World& world, Player& player, int id, const std::string& block, ScoutTask task, double seconds,
               std::function<void()> done, const Value& march) {
    const double start = world.now(), end = start + seconds;
    // The warning of the bird's former march ends as the new one takes its slot. `id` is 1 or 2,
    // the slots are 0 and 1.
    endWarning(world, std::exchange(player.part<Scouts>().marches[id - 1], march));
    if (!march.isNone()) {
        warn(world, March::Scout, march);
        world.time.at(end, [&world, march] { endWarning(world, march); });
    }
    const Value bird = Value::map({{"id", id},
                                   {"status", static_cast<int>(task)},
                                   {"target_id", block},
                                   {"start_time", std::floor(start)},
                                   {"complete_time", std::ceil(end)}});
    player.part<Scouts>().birds.set(id - 1, bird);
    // The clone keeps `type` out of the stored record, which is compared on arrival.
    Value told = bird.clone();
    told.set("type", static_cast<int>(task));
    world.push(player, "Wild__sync_explore_world_map__s2c", told);
    world.time.at(end, [&world, &player, id, block, task, bird, done = std::move(done)] {
        Value birds = player.part<Scouts>().birds;
        if (!birds[id - 1].sameRecord(bird)) return;  // it was sent elsewhere
        // The bird is at home before `done` runs, so `done` finds it free.
        birds.set(id - 1, Scouts::atHome(id));
        done();
        world.push(player, "Wild__complete_explore__s2c",
                   Value::map({{"id", id}, {"type", static_cast<int>(task)}, {"target_id", block}}));
    });
}

}  // namespace dev
