// Drawing characters and goods from the summoning pools.
#include <algorithm>
#include <cmath>
#include <map>

#include "devserver/handlers/api.h"
#include "devserver/world/goods.h"
#include "devserver/world/status.h"

namespace dev {

namespace {

// Draws from the pools named here, each tied to the box_id of the card_show rows it may yield. A
// single draw is free or paid, drawing all spends tickets, and both end in draw, which rolls,
// counts, hands out and reports. The counters of each player and pool are reached through stateOf,
// which renews them when the day is over. A pool name must be checked against BOXES before draw is
// called, because BOXES.at throws on an unknown one.
const std::map<std::string, int> BOXES = {{"1001", 1001}, {"2001", 1002}, {"3001", 1003}};
constexpr std::int64_t FREE_A_DAY = 5;  // of the pool whose free draws come back quickly

struct PoolState {
    // The two run in opposite directions: free is what remains, drawn is what has been used.
    std::int64_t free = 0, drawn = 0;  // since the day began
    // A new day doesn't touch nextFree, so a wait that began the day before still has to run out.
    // dayEnds starts at 0, which makes the first call of stateOf fill in the free draws.
    double nextFree = 0, dayEnds = 0;
};
struct Summoning {
    std::map<std::string, PoolState> pools;
};

std::int64_t freeMost(const Value& row) {
    // A free_num of 0 counts as not given and yields 5 free draws, so the table can't express a
    // pool without any.
    return row.integer("free_num") ? row.integer("free_num") : FREE_A_DAY;
}

PoolState& stateOf(World& world, Player& player, const std::string& pool) {
    PoolState& state = player.part<Summoning>().pools[pool];
    if (world.now() >= state.dayEnds) {
        state.drawn = 0;
        state.free = freeMost(world.table("card_team")[pool]);
        state.dayEnds = static_cast<double>(nextDay(world.second()));
    }
    return state;
}

Value freeStatus(World& world, Player& player) {
    Value status = Value::map();
    for (const auto& [pool, box] : BOXES) {
        const Value& row = world.table("card_team")[pool];
        const PoolState& state = stateOf(world, player, pool);
        // Rounded up so that the client doesn't ask too early: 12.3 seconds left are told as 13.
        // With no free draw left the wait is 0, and free_count tells the rest.
        const double wait = state.free > 0 ? std::max(0.0, std::ceil(state.nextFree - world.now())) : 0;
        status.set(pool, Value::map({{"free_count", state.free},
                                     {"max_free_count", freeMost(row)},
                                     {"next_free_time", wait},
                                     {"left_count", row.integer("day_maxnum") - state.drawn}}));
    }
    return status;
}

// By the odds that the player is shown.
Value drawFrom(World& world, int box) {
    constexpr std::int64_t grain = 1'000'000'000;
    const Table& rows = world.table("card_show");
    // The roll lies between 0 and 1 and each row takes its probability off until nothing is left.
    // With odds of 0.7, 0.2 and 0.1, a roll of 0.75 falls to 0.05 and then to -0.15, which picks
    // the second row.
    double at = static_cast<double>(world.random.range(0, grain)) / static_cast<double>(grain);
    Value last;
    for (const std::string& key : rows.keys()) {
        if (rows[key].integer("box_id") != box) continue;
        // Set before the test, so that the last row of the box stands if rounding leaves a little
        // of the roll over.
        last = rows[key]["rewardid"][0];
        if ((at -= rows[key].num("probability")) <= 0) break;
    }
    return Value::list({last[0], last[1], 1});
}

Answer draw(World& world, Player& player, const std::string& pool, std::int64_t times) {
    Value rewards = Value::list();
    for (std::int64_t i = 0; i < times; ++i) rewards.push(drawFrom(world, BOXES.at(pool)));
    // Counted before freeStatus runs, so that left_count in the answer already lacks these draws.
    stateOf(world, player, pool).drawn += times;
    give(world, player, rewards);
    return Value::map({{"reward", rewards}, {"free_status", freeStatus(world, player)}});
}

}  // namespace

Answer api::refresh_free_open(World& world, Player& player, const Value&) {
    return freeStatus(world, player);
}

Answer api::package_open_card(World& world, Player& player, const Value& args) {
    const std::string pool = args.text("config_id");
    if (!BOXES.contains(pool)) return wrongArguments();
    const Value& row = world.table("card_team")[pool];
    PoolState& state = stateOf(world, player, pool);
    // Free draws count towards the day's limit too, so this comes before the free draw is looked
    // at.
    if (state.drawn >= row.integer("day_maxnum")) return refuse(130, "今日绘制次数已用完");
    if (state.free > 0 && state.nextFree <= world.now()) {
        --state.free;
        state.nextFree = world.now() + row.num("free_time");
    } else if (!pay(world, player, row["need_item"]) && !pay(world, player, row["need_crystal"])) {
        return tooPoor();
    }
    return draw(world, player, pool, 1);
}

Answer api::package_open_all_cards(World& world, Player& player, const Value& args) {
    const std::string pool = args.text("config_id");
    if (!BOXES.contains(pool)) return wrongArguments();
    const Value& row = world.table("card_team")[pool];
    const Value& ticket = row["need_item"][0];
    const std::int64_t left = row.integer("day_maxnum") - stateOf(world, player, pool).drawn;
    // The smaller number decides: 40 draws left and 12 tickets give 12 draws. Free draws are
    // neither used nor lost here.
    const auto times = std::min(left, static_cast<std::int64_t>(owned(world, player, ticket)));
    if (times < 1) return tooPoor();
    // The result needs no check, since times is no more than the tickets owned.
    pay(world, player, listOf(Goods::Item, ticket[1], static_cast<double>(times)));
    return draw(world, player, pool, times);
}

}  // namespace dev
