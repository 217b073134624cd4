/*
 * Works out what an alliance's land brings and pays it into the "res" of its record when
 * receiveIncome is called, not by a timer. Since income follows from the map as it stands,
 * landChanges has to write down the old rate before land changes hands; broughtBetween then adds
 * up the stretches, each at its own rate. Beside this, the store keeps the list of who spent what.
 */
#include "devserver/world/alliance/store.h"

#include <cmath>
#include <utility>

#include "app/rules/duration.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/world_map.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

struct Store {
    double since = 0;                            // when income was last received
    // In order of time: each entry holds the income a minute that applied up to its moment,
    // starting where the one before ends.
    std::vector<std::pair<double, Value>> past;  // what its land brought until a moment, when that changed
    Value spendings = Value::list();
};
struct Stores {
    std::map<std::int64_t, Store> byAlliance;
};

Value portraitOf(const Player& member) {
    Value record = Value::map({{"role_name", member.status["nickname"]}});
    for (const char* field : {"avatar", "icon_frame"}) record.set(field, member.status[field]);
    return record;
}

// The seeds say who has spent something, and how long ago.
Store begin(World& world, std::int64_t alliance) {
    // Income counts from the first time the store is asked for; nothing is credited for the time
    // before.
    Store store{.since = world.now()};
    const Value spent = allianceOf(world, alliance)["spent"];
    for (const Value& seed : spent.items()) {
        const Player* member = world.playerNamed(seed.text("who"));
        if (!member) continue;
        Value record = portraitOf(*member);
        record.merge(seed);
        record.set("consume_time", world.second() - seed.integer("ago"));
        store.spendings.push(record);
    }
    return store;
}

Store& storeOf(World& world, std::int64_t alliance) {
    auto& all = world.part<Stores>().byAlliance;
    if (!all.contains(alliance)) all[alliance] = begin(world, alliance);
    return all[alliance];
}

std::string nameOf(World& world, const Value& currency) {
    return world.table("currency")[currency.text()].text("name_server");
}

}  // namespace

Value incomeOf(World& world, std::int64_t alliance) {
    constexpr std::pair<const char*, int> OF_FLAG[] = {
        {"food", 30}, {"wood", 30}, {"jade", 20}, {"reiki", 10}};
    constexpr int HELD = 3, FLAGS_IN_FORT = 3;
    Value income = Value::map();
    for (const auto& [id, block] : worldMap(world).blocks.entries()) {
        // Land counts only while it is held and linked, so a block that loses its link brings
        // nothing, its mines included.
        if (holderOf(block) != alliance || block.integer("status") != HELD || block.integer("is_linked") != 1)
            continue;
        // A fort counts as three flags: 90 food, 90 wood, 60 jade and 30 reiki a minute, against
        // 30, 30, 20 and 10 for a plain block.
        const int flags = block.integer("is_fort") == 1 ? FLAGS_IN_FORT : 1;
        for (const auto& [name, amount] : OF_FLAG) income.set(name, income.num(name) + flags * amount);
        const std::string mines = "guildmine" + std::to_string(tileOn(world, "guildmine", id.toText()));
        for (const Value& kind : world.table("tiled")[mines]["value"].items()) {
            const Value& mine = world.table("mine")[kind.text()];
            const std::string name = nameOf(world, mine["resource"]);
            // The yield is told by the second, the income by the minute.
            income.set(name, income.num(name) + mine.num("yield") * app::rules::MINUTE);
        }
    }
    return income;
}

Value broughtBetween(World& world, std::int64_t alliance, double from, double to) {
    Value brought = Value::map();
    // Adds one stretch and moves `from` to its end, so the stretches must come in order of time;
    // those that ended before `from` are passed over. For ten minutes with 30 food a minute in the
    // first four and 60 after that, it comes to 120 + 360 = 480.
    const auto add = [&](double end, const Value& income) {
        const double until = std::min(end, to);
        if (until <= from) return;
        for (const auto& [name, amount] : income.entries())
            brought.set(name, brought.num(name) + (until - from) / app::rules::MINUTE * amount.num());
        from = until;
    };
    for (const auto& [end, income] : storeOf(world, alliance).past) add(end, income);
    // The last stretch, from the latest change on, runs at the present income.
    add(to, incomeOf(world, alliance));
    return brought;
}

void landChanges(World& world, std::int64_t alliance) {
    // incomeOf reads the map: called after the change, this would put the new rate down for the
    // time that has passed.
    if (alliance != 0) storeOf(world, alliance).past.emplace_back(world.now(), incomeOf(world, alliance));
}

Value mostStored(World& world, std::int64_t alliance) {
    constexpr int LIMITS = 9;
    // The table has pairs of currency and amount separated by commas; the brackets make one list
    // of them. The text must parse, as the result is used unchecked.
    const Value limits = *eng::parseJson("[" + world.table("guild_common")[LIMITS].text("common") + "]");
    Value most = Value::map();
    for (const Value& limit : limits.items())
        most.set(
            nameOf(world, limit[0]),
            std::floor(changedForAll(world, alliance, app::rules::Measure::AllianceRoom, limit[1].num())));
    return most;
}

void receiveIncome(World& world, std::int64_t alliance) {
    Value record = allianceOf(world, alliance);
    if (!record.isMap()) return;
    Store& store = storeOf(world, alliance);
    // Pays whole minutes and leaves the rest for later: 150 seconds after the last time, two
    // minutes are paid, `since` moves on by 120 seconds and 30 remain.
    const double minutes = std::floor((world.now() - store.since) / app::rules::MINUTE);
    if (minutes < 1) return;
    const double until = store.since + minutes * app::rules::MINUTE;
    // The exchange hands over the old moment as the start and moves `since` in one go, so the same
    // minutes are not paid twice.
    const Value brought = broughtBetween(world, alliance, std::exchange(store.since, until), until);
    if (!record.has("res")) record.set("res", Value::map());
    Value owned = record["res"];
    const Value most = mostStored(world, alliance);
    for (const auto& [name, amount] : brought.entries()) {
        const double before = owned.num(name);
        // Income fills up to the limit but takes nothing away. With a limit of 1000, 950 and 90
        // more make 1000, while a stock of 1200 stays at 1200.
        owned.set(name, std::max(before, std::min(most.num(name), before + std::round(amount.num()))));
    }
}

void recordSpending(World& world, const Player& member, const Value& costs, std::string_view action,
                    std::string_view object) {
    constexpr std::size_t MOST_RECORDS = 50;
    Value record = portraitOf(member);
    bool spent = false;
    for (const Value& cost : costs.items()) {
        // A cost is a list of kind, currency and amount. What the member paid out of other goods
        // is left out, and without any of the alliance's currency no record is made.
        if (cost[0].integer() != static_cast<int>(Goods::AllianceCurrency)) continue;
        record.set(nameOf(world, cost[1]), cost[2]);
        spent = true;
    }
    if (!spent) return;
    record.merge(
        Value::map({{"consume_time", world.second()}, {"role_action", action}, {"action_object", object}}));
    Store& store = storeOf(world, member.alliance());
    // Built anew with the latest in front; once there are 50, the oldest falls off the end.
    Value latest = Value::list({record});
    for (const Value& older : store.spendings.items())
        if (latest.items().size() < MOST_RECORDS) latest.push(older);
    store.spendings = latest;
}

Value spendingsOf(World& world, std::int64_t alliance) { return storeOf(world, alliance).spendings; }

}  // namespace dev
