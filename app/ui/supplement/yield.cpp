/*
 * Works out how much of the wanted goods an item gives, directly or through a pack chosen from a
 * box, and which counts to offer for using several at once.
 */
#include "app/ui/supplement/yield.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"

namespace app::ui::supplement {

namespace {

std::int64_t amountIn(const config::Item& item, const rules::Goods& wanted) {
    for (const rules::Goods& gives : rules::readGoodsList(item.use_effect))
        if (gives.type == wanted.type && gives.id == wanted.id) return gives.count;
    return 0;
}

}  // namespace

Yield yieldOf(const config::Item& item, const rules::Goods& wanted) {
    if (item.item_sort != config::ITEM_SORT::CURRENCY_CUSTOM) return {amountIn(item, wanted)};
    for (const rules::Goods& choice : rules::readGoodsList(item.use_effect)) {
        const auto* pack = config_tables->find<config::Item>(choice.key());
        if (!pack || choice.type != rules::GOODS_TYPE::TYPE_ITEM) continue;
        // The first pack that holds the wanted goods wins. A pack with 500 of them, twice in the
        // entry, yields 1000.
        if (const std::int64_t amount = amountIn(*pack, wanted)) return {amount * choice.count, pack, choice};
    }
    return {};
}

std::vector<std::int64_t> quickUse(std::int64_t owned, std::int64_t yield,
                                   std::optional<std::int64_t> missing) {
    if (owned < 2) return {};
    if (missing) {
        // Rounds up: 250 missing at 100 each needs 3. Owning 5 offers 3, owning 2 offers 2.
        const std::int64_t needed = yield > 0 ? (*missing + yield - 1) / yield : 0;
        return needed < 2 ? std::vector<std::int64_t>() : std::vector{std::min(owned, needed)};
    }
    // The bounds are exclusive: 60 offers 60 and 50, but 50 offers 50 and 10.
    if (owned > 50) return {owned, 50};
    if (owned > 10) return {owned, 10};
    if (owned > 5) return {owned, 5};
    return {owned};
}

}  // namespace app::ui::supplement
