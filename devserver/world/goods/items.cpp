/*
 * Works out what using an item yields, without giving it to anybody. contentsOf turns the effects
 * of the item's row into goods, by the sort of the item: all of them, the chosen one, or random
 * draws. finalContentsOf does the same and also opens the currency packs that come out. Both merge
 * equal goods and return nothing if the item doesn't hold goods.
 */
#include "devserver/world/goods/items.h"

#include "app/rules/currencies.h"
#include "app/rules/item_sorts.h"
#include "devserver/world/goods/goods.h"

namespace dev {

namespace {

using namespace app::rules::ITEM_SORT;

bool isCurrencyPack(std::int64_t sort) { return sort >= 1 && sort <= 6; }

// Effects of the other kinds begin with the same numbers that stand for goods.
bool isGoods(const Value& effect) { return effect.size() == 3 && effect[0].integer() < 8; }

// The count is compared too, so a choice must match an entry of the box exactly.
bool sameGoods(const Value& a, const Value& b) {
    return eng::sameId(a[0], b[0]) && eng::sameId(a[1], b[1]) && eng::sameId(a[2], b[2]);
}

// Privilege points are a currency in items, and goods of their own when they are won.
Value asReward(const Value& effect) {
    const bool points = effect[0].integer() == static_cast<int>(Goods::Currency) &&
                        effect[1].integer() == app::rules::PRIVILEGE_POINTS;
    return points ? Value::list({static_cast<int>(Goods::PrivilegePoints), 1, effect[2]}) : effect;
}

// Merges by type and id: 3 times a reference of 5 raises an existing 20 to 35.
void add(Value& list, const Value& goods, std::int64_t times) {
    const std::int64_t count = goods[2].integer() * times;
    for (Value there : list.items())
        if (eng::sameId(there[0], goods[0]) && eng::sameId(there[1], goods[1]))
            return there.set(2, there[2].integer() + count);
    list.push(Value::list({goods[0], goods[1], count}));
}

}  // namespace

std::optional<Value> contentsOf(World& world, const std::string& item, std::int64_t num,
                                const Value& choice) {
    const Value& row = world.table("item")[item];
    const Value& effects = row["use_effect"];
    const std::int64_t sort = row.integer("item_sort");
    Value contents = Value::list();
    for (const Value& effect : effects.items()) {
        // A single effect that isn't goods rules out the whole item, whatever was collected before
        // it.
        if (!isGoods(effect)) return std::nullopt;
        if (isRandomBox(sort) || (isChoiceBox(sort) && !sameGoods(effect, choice))) continue;
        add(contents, asReward(effect), num);
    }
    const auto last = static_cast<std::int64_t>(effects.size()) - 1;
    // Each box draws separately and with equal chances, so the same entry may come up repeatedly.
    for (std::int64_t i = 0; i < num && isRandomBox(sort) && last >= 0; ++i)
        add(contents, effects[static_cast<int>(world.random.range(0, last))], 1);
    // Also the outcome of a choice box whose choice matches none of its entries.
    if (contents.empty()) return std::nullopt;
    return contents;
}

std::optional<Value> finalContentsOf(World& world, const std::string& item, std::int64_t num,
                                     const Value& choice) {
    const auto contents = contentsOf(world, item, num, choice);
    if (!contents) return std::nullopt;
    Value opened = Value::list();
    for (const Value& goods : contents->items()) {
        const std::string id = goods[1].text();
        const bool isPack = goods[0].integer() == static_cast<int>(Goods::Item) &&
                            isCurrencyPack(world.table("item")[id].integer("item_sort"));
        // Opens the whole stack at once, but only one level deep. A pack without goods of its own
        // stays in the result as an item.
        const auto inner = isPack ? contentsOf(world, id, goods[2].integer()) : std::nullopt;
        if (!inner) add(opened, goods, 1);
        if (inner)
            for (const Value& currency : inner->items()) add(opened, currency, 1);
    }
    return opened;
}

}  // namespace dev
