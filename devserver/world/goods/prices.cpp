/*
 * Works out crystal prices from the tables "normal_shop" and "item", and compares cost lists with
 * what a player owns. Cost rows are triples of type, id and amount. The missing rows of splitCosts
 * have the form that instantPrice takes, which adds to them the price of the time still to wait.
 */
#include "devserver/world/goods/prices.h"

#include "app/rules/item_sorts.h"
#include "app/rules/pack_plan.h"
#include "devserver/world/goods/goods.h"

namespace dev {

namespace {

// Gathers the shop items whose only effect is the wanted type and id, and lets planPacks choose
// among them. Items with several effects are passed over. A fraction in `need` is cut off.
double packsPrice(World& world, int type, std::int64_t id, double need) {
    std::vector<app::rules::Pack> packs;
    for (const std::string& item : world.table("normal_shop").keys()) {
        const Value& effects = world.table("item")[item]["use_effect"];
        if (effects.size() != 1 || effects[0][0].integer() != type || effects[0][1].integer() != id) continue;
        packs.push_back({.item = Value(item).integer(),
                         .amount = effects[0][2].integer(),
                         .price = static_cast<std::int64_t>(shopPrice(world, item))});
    }
    return static_cast<double>(
        app::rules::priceOf(app::rules::planPacks(std::move(packs), static_cast<std::int64_t>(need))));
}

}  // namespace

double shopPrice(World& world, const std::string& item) {
    return world.table("normal_shop")[item].num("price");
}

double instantPrice(World& world, const Value& missing, double seconds) {
    double price = packsPrice(world, app::rules::SPEEDUP, app::rules::SPEEDUP_ANY, seconds);
    for (const Value& goods : missing.items()) {
        const bool currency = goods[0].integer() == static_cast<int>(Goods::Currency);
        // A currency is bought in packs, other goods by the piece: 3 missing pieces at 20 crystals
        // add 60.
        price += currency ? packsPrice(world, static_cast<int>(Goods::Currency), goods[1].integer(),
                                       goods[2].num())
                          : shopPrice(world, goods[1].text()) * goods[2].num();
    }
    return price;
}

Split splitCosts(World& world, const Player& player, const Value& costs) {
    Split split;
    for (const Value& cost : costs.items()) {
        // Of a cost of 500 with 200 owned, 200 go to `there` and 300 to `missing`. A cost that is
        // fully covered has no row in `missing`.
        const double there = std::min(owned(world, player, cost), cost[2].num());
        split.there.push(Value::list({cost[0], cost[1], there}));
        if (there < cost[2].num()) split.missing.push(Value::list({cost[0], cost[1], cost[2].num() - there}));
    }
    return split;
}

double speedUpSeconds(World& world, const std::string& item) {
    const Value& row = world.table("item")[item];
    const Value& effect = row["use_effect"][0];
    // Such a box names another item and a number of it: 2 pieces of a 300-second item make 600.
    if (row.integer("item_sort") == app::rules::ITEM_SORT::SPEEDUP_CUSTOM)
        return effect[2].num() * speedUpSeconds(world, effect[1].text());
    return effect[0].integer() == app::rules::SPEEDUP ? effect[2].num() : 0;
}

}  // namespace dev
