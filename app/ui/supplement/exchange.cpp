/*
 * Works out which items lead to a currency or an item, from the design tables, the player's stock
 * and the prices passed in. itemsBySort() groups the items beforehand, so that getExchangeList()
 * only goes through the sorts that its currency names. Most items list the goods they give
 * directly; a choice item lists packs, so choiceFor() has to look into each pack to find the one
 * that gives what is wanted. Rows and groups point to the table's items and don't own them.
 */
#include "app/ui/supplement/exchange.h"

#include <algorithm>
#include <tuple>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

namespace {

using Kind = SupplementRow::Kind;

constexpr std::string_view DAILY_ITEM = "3205";

bool isChoice(const config::Item& item) { return item.item_sort == config::ITEM_SORT::CURRENCY_CUSTOM; }

// Null for goods that aren't items, so the result has to be checked before use.
const config::Item* itemOf(const rules::Goods& goods) {
    return goods.type == rules::GOODS_TYPE::TYPE_ITEM ? config_tables->find<config::Item>(goods.key())
                                                      : nullptr;
}

// Takes the null that itemOf() can return and gives empty goods for it, so the two can be nested.
// Of a pack with several effects only the first one counts.
rules::Goods firstEffect(const config::Item* item) {
    return item ? rules::Goods::read(item->use_effect[0]) : rules::Goods();
}

// Amounts are left out, as the goods looked for often carry none that matters: getExchangeList()
// builds them with a count of 0.
bool same(const rules::Goods& a, const rules::Goods& b) { return a.type == b.type && a.id == b.id; }

// A box of packs tells the story of the pack that its tab is about.
std::string storyFor(const config::Item& item, const rules::Goods& wanted) {
    const config::Item* pack = itemOf(choiceFor(item, wanted));
    return pack ? pack->story : item.story;
}

// Zero stands for an item that isn't sold; both lists test for it.
std::int64_t shopPrice(const config::Item& item) {
    return getTableConfig("normal_shop")[item.id]["price"_k].integer();
}

}  // namespace

ItemsBySort itemsBySort() {
    ItemsBySort items;
    for (const config::Item& item : config_tables->all<config::Item>())
        items[item.item_sort].push_back(&item);
    return items;
}

std::vector<SupplementRow> getExchangeList(const config::Currency& currency, const ItemsBySort& items,
                                           const Value& prices) {
    const auto wanted = rules::Goods::read(Value::list({rules::GOODS_TYPE::TYPE_CURRENCY, currency.id, 0}));
    std::vector<SupplementRow> rows;
    auto offer = [&](const config::Item& item) {
        SupplementRow row{.config = &item,
                          .amount = game_data->player->countItemForId(item.id),
                          .story = storyFor(item, wanted)};
        // An item can end up in two rows: with 3 owned and a price of 50 there is one to buy for
        // 50 and one to use for 0.
        if (const std::int64_t price = shopPrice(item)) {
            row.gotType = Kind::Buy;
            row.price = prices.integer(Key(item.id), price);
            rows.push_back(row);
        }
        // The same row is used again, so the price of the purchase has to be cleared.
        row.price = 0;
        // The daily item keeps a row when none is left, marked as used, while other items without
        // stock get no row to use.
        row.gotType = item.id != DAILY_ITEM ? Kind::Use : row.amount > 0 ? Kind::Daily : Kind::DailyUsed;
        if (row.amount > 0 || row.gotType == Kind::DailyUsed) rows.push_back(row);
    };
    for (int sort : currency.from_sort)
        if (auto found = items.find(sort); found != items.end())
            for (const config::Item* item : found->second) offer(*item);

    // Ids are ordered as texts.
    std::ranges::stable_sort(rows, {}, [](const SupplementRow& row) {
        // By the order of the kinds first, then by sort. Compared as texts, the id "1000" comes
        // before "999".
        return std::tuple(row.gotType, row.config->item_sort, std::string_view(row.config->id));
    });
    return rows;
}

std::vector<SupplementRow> getExchangeList2(const rules::Goods& goods) {
    const config::Item* item = itemOf(goods);
    const std::int64_t price = item ? shopPrice(*item) : 0;
    // Zero covers both goods that aren't an item and items that the shop lacks.
    if (price == 0) return {};
    return {{.gotType = Kind::Buy, .config = item, .price = price}};
}

rules::Goods choiceFor(const config::Item& item, const rules::Goods& wanted) {
    if (!isChoice(item)) return {};
    // The result is the entry for the pack, not the goods inside. If pack A gives gold and pack B
    // stamina, asking for stamina returns the entry of B.
    for (const rules::Goods& choice : rules::readGoodsList(item.use_effect))
        if (same(firstEffect(itemOf(choice)), wanted)) return choice;
    return {};
}

std::int64_t yieldOf(const config::Item& item, const rules::Goods& wanted) {
    if (isChoice(item)) return firstEffect(itemOf(choiceFor(item, wanted))).count;
    // An item that gives 500 gold and 20 stamina yields 20 when stamina is wanted, and 0 for any
    // goods that it doesn't list.
    for (const rules::Goods& effect : rules::readGoodsList(item.use_effect))
        if (same(effect, wanted)) return effect.count;
    return 0;
}

}  // namespace app
