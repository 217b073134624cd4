// Drawing characters and goods from the summoning pools.
#include <algorithm>
#include <cmath>
#include <map>

#include "app/rules/building_kinds.h"
#include "devserver/handlers/api.h"
#include "devserver/world/daily.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

using app::rules::Measure;

// What brings back the one free draw of a pool; with 0 the pool has some free draws a day.
using Pause = app::rules::Scope;
// Pools outside this map cannot be drawn from, even if card_team has a row for them, and
// freeStatus reports on exactly these.
const std::map<std::string, Pause> POOLS = {
    {"1001", 0}, {"2001", app::rules::SCOPE::CHARACTER_POOL}, {"3001", app::rules::SCOPE::EQUIPMENT_POOL}};

// The counts belong to a day, but nextFree is a moment on the world's clock and holds across
// midnight, so a long pause is not cut short by a new day.
struct PoolState {
    struct Day {
        // Of all draws, free ones included, and of the free ones alone. The daily limit is held
        // against all.
        std::int64_t free = 0, all = 0;
    };
    Daily<Day> drawn;
    double nextFree = 0;
};
struct Summoning {
    // References into a std::map stay valid when other pools are added, so a PoolState can be held
    // while freeStatus creates the rest.
    std::map<std::string, PoolState> pools;
    bool hasCalled = false;  // somebody from the characters' pool
};

// Asks what the summoning building gives; the scope narrows this to one kind of pool, and 0 names
// none.
double given(World& world, const Player& player, Measure measure, app::rules::Scope scope = 0) {
    return givenBy(world, player, app::buildings::KIND_SUMMON, measure, scope);
}

// Some free draws a day with a short pause between them, or one each time that a long pause is over.
std::int64_t freeMost(World& world, const Player& player, Pause pause) {
    return pause ? 1 : static_cast<std::int64_t>(given(world, player, Measure::FreeDraws));
}

// A pool with a long pause gets its length from the building, the other one from its own row.
double pauseOf(World& world, const Player& player, Pause pause, const Value& row) {
    return pause ? given(world, player, Measure::FreeDrawSeconds, pause) : row.num("free_time");
}

// With 5 free draws a day and 2 used, 3 are left. A pool with a long pause gives 1 even while it
// still waits, so a caller must look at nextFree as well.
std::int64_t freeLeft(World& world, const Player& player, Pause pause, PoolState& state) {
    return freeMost(world, player, pause) - (pause ? 0 : state.drawn.today(world).free);
}

bool isOpen(const Player& player, const std::string& pool, const Value& row) {
    // The later uses of POOLS.at rely on this test, as at throws for an unknown key.
    if (!POOLS.contains(pool)) return false;
    const Value& condition = row["pre_condition"][0];  // its second and third: a building and its level
    // A pool without a condition is open from the start.
    return condition.isNone() || levelOf(player, condition[1].integer()) >= condition[2].integer();
}

PoolState& stateOf(Player& player, const std::string& pool) { return player.part<Summoning>().pools[pool]; }

Value freeStatus(World& world, Player& player) {
    Value status = Value::map();
    for (const auto& [id, pause] : POOLS) {
        const Value& row = world.table("card_team")[id];
        PoolState& state = stateOf(player, id);
        const std::int64_t free = freeLeft(world, player, pause, state);
        // Rounded up, so that 2.3 seconds show as 3 and the client does not ask before the draw is
        // ready. When no free draw is left today there is nothing to wait for, and 0 is sent.
        const double wait = free > 0 ? std::max(0.0, std::ceil(state.nextFree - world.now())) : 0;
        status.set(id,
                   Value::map({{"free_count", free},
                               {"max_free_count", freeMost(world, player, pause)},
                               {"next_free_time", wait},
                               {"left_count", row.integer("day_maxnum") - state.drawn.today(world).all}}));
    }
    return status;
}

// Whoever calls a character for the first time gets the companion of whom the tutorial speaks.
Value drawFor(World& world, Player& player, const std::string& pool) {
    const bool calls = POOLS.at(pool) == app::rules::SCOPE::CHARACTER_POOL;
    // The order matters: for other pools the first test ends the line, and hasCalled stays as it
    // was. For characters, exchange sets it and returns the old value, so the first call goes on
    // to the companion and later ones draw from the pool.
    if (!calls || std::exchange(player.part<Summoning>().hasCalled, true)) return drawFrom(world, pool);
    const Value& companion = world.table("guide_gacha")["2"]["character_id"][0];
    return Value::list({static_cast<int>(Goods::Character), companion, 1});
}

// Who is with the player already sends fragments.
Value inFragments(World& world, const Player& player, const Value& reward) {
    const std::string id = reward[1].text();
    // Other goods and characters who are new to the player pass through unchanged.
    if (reward[0].integer() != static_cast<int>(Goods::Character) || !player.characters.has(id))
        return reward;
    const Value& row = world.table("character_detail")[id];
    return Value::list({static_cast<int>(Goods::Item), row["exchange_id"], row["need_exchange_num"]});
}

// The caller must have paid and checked the limits already, since nothing is refused here.
Answer draw(World& world, Player& player, const std::string& pool, std::int64_t times) {
    Value rewards = Value::list();
    for (std::int64_t i = 0; i < times; ++i) {
        const Value reward = inFragments(world, player, drawFor(world, player, pool));
        // Given inside the loop, not at the end, so that inFragments sees the characters of
        // earlier turns: one who is drawn twice in a series comes as a character first and as
        // fragments after that.
        give(world, player, Value::list({reward}));
        rewards.push(reward);
    }
    // Counted before freeStatus is built, so the answer shows the draws that are left after this
    // one.
    stateOf(player, pool).drawn.today(world).all += times;
    countDeed(player, Deed::Summon, static_cast<double>(times));
    return Value::map({{"reward", rewards}, {"free_status", freeStatus(world, player)}});
}

Answer usedUp() { return refuse(130, "今日绘制次数已用完"); }

}  // namespace

Answer api::refresh_free_open(World& world, Player& player, const Value&) {
    return freeStatus(world, player);
}

// Uses a free draw if one is ready. Otherwise it tries the price in items, and the price in
// crystal if that fails.
Answer api::package_open_card(World& world, Player& player, const Value& args) {
    const std::string pool = args.text("config_id");
    const Value& row = world.table("card_team")[pool];
    if (!isOpen(player, pool, row)) return wrongArguments();
    PoolState& state = stateOf(player, pool);
    if (state.drawn.today(world).all >= row.integer("day_maxnum")) return usedUp();
    // Both parts are needed: the first limits the number for a day, the second keeps the pause
    // between two free draws.
    if (freeLeft(world, player, POOLS.at(pool), state) > 0 && state.nextFree <= world.now()) {
        // The free count is raised here and the count of all draws in draw, so a free draw appears
        // in both.
        ++state.drawn.today(world).free;
        state.nextFree = world.now() + pauseOf(world, player, POOLS.at(pool), row);
    } else if (!pay(world, player, row["need_item"]) && !pay(world, player, row["need_crystal"])) {
        return tooPoor();
    }
    return draw(world, player, pool, 1);
}

// Spends tickets on as many draws as the day still allows. It takes no free draw and does not turn
// to crystal.
Answer api::package_open_all_cards(World& world, Player& player, const Value& args) {
    const std::string pool = args.text("config_id");
    const Value& row = world.table("card_team")[pool];
    if (!isOpen(player, pool, row)) return wrongArguments();
    const Value& ticket = row["need_item"][0];
    const std::int64_t left = row.integer("day_maxnum") - stateOf(player, pool).drawn.today(world).all;
    if (left <= 0) return usedUp();
    // With 8 draws left and 12 tickets it makes 8 draws, with 3 tickets it makes 3.
    const auto times = std::min(left, static_cast<std::int64_t>(owned(world, player, ticket)));
    if (times < 1) return tooPoor();
    // The result is not looked at, because times is no higher than the number of tickets just
    // counted.
    pay(world, player, listOf(Goods::Item, ticket[1], static_cast<double>(times)));
    return draw(world, player, pool, times);
}

}  // namespace dev
