/*
 * Prices missing goods and waiting time by the normal shop. For currencies and time, packsOf
 * gathers the items on sale that give what is wanted and rules::planPacks chooses among them;
 * other goods cost their own shop price. commonCalcCrystal adds it all up.
 */
#include "app/config_utils/crystal_cost.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"

namespace app {

namespace {

using rules::GOODS_TYPE::TYPE_CURRENCY;

// The items on sale whose only effect gives that.
std::vector<rules::Pack> packsOf(int type, std::int64_t id) {
    const Table& shop = getTableConfig("normal_shop");
    std::vector<rules::Pack> packs;
    for (const config::Item& item : config_tables->all<config::Item>()) {
        const Value& gives = item.use_effect[0];
        // Items with more than one effect are passed over, so a pack's price stands for the wanted
        // thing alone.
        if (item.use_effect.size() != 1 || gives[0].integer() != type || gives[1].integer() != id) continue;
        // An item without a row in the shop can't be bought and makes no pack.
        if (Row offer = shop[item.id])
            packs.push_back({.item = Value(item.id).integer(),
                             .amount = gives[2].integer(),
                             .price = offer["price"_k].integer()});
    }
    return packs;
}

std::int64_t priceOf(const rules::Goods& missing) {
    if (missing.type == TYPE_CURRENCY) return rules::priceOf(commonCalcOptimumCurrency(missing));
    // Without this a negative count would lower the total: -2 at a price of 20 would take off 40.
    if (missing.count <= 0) return 0;
    return getTableConfig("normal_shop")[missing.key()]["price"_k].integer() * missing.count;
}

}  // namespace

std::int64_t commonCalcCrystal(const std::vector<rules::Goods>& missing, std::int64_t seconds) {
    std::int64_t price = rules::priceOf(commonCalcOptimumTime(seconds));
    for (const rules::Goods& goods : missing) price += priceOf(goods);
    return price;
}

std::vector<rules::Pack> commonCalcOptimumCurrency(const rules::Goods& missing) {
    return rules::planPacks(packsOf(TYPE_CURRENCY, missing.id), missing.count);
}

std::vector<rules::Pack> commonCalcOptimumTime(std::int64_t seconds) {
    // The amount of such a pack is measured against seconds, so the third number of its effect has
    // to be in seconds too.
    return rules::planPacks(packsOf(rules::SPEEDUP, rules::SPEEDUP_ANY), seconds);
}

}  // namespace app
