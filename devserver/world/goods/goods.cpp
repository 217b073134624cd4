/*
 * Moves goods in and out of a player's possession, with references {type, id, count} as the common
 * form. pay checks the whole list through affordable before it takes anything, while give hands
 * each reference to the helper for its type. Currencies live in a `res` map of the player or the
 * alliance, items in a count by id, and equipment and costumes as separate records under new ids.
 */
#include "devserver/world/goods/goods.h"

#include "app/rules/random_sample.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/tasks.h"
#include "engine/base/errors.h"

namespace dev {

namespace {

Goods typeOf(const Value& goods) { return static_cast<Goods>(goods[0].integer()); }
bool isCurrency(const Value& goods) {
    return typeOf(goods) == Goods::Currency || typeOf(goods) == Goods::AllianceCurrency;
}

// Where a currency is kept: by its name in `res` of the player's status or of the alliance.
Value purseFor(World& world, const Player& player, const Value& goods) {
    if (typeOf(goods) == Goods::Currency) return player.status["res"];
    receiveIncome(world, player.alliance());
    Value alliance = allianceOf(world, player.alliance());
    if (alliance.isMap() && !alliance.has("res")) alliance.set("res", Value::map());
    return alliance["res"];
}
std::string currencyName(World& world, const Value& goods) {
    return world.table("currency")[goods[1].text()].text("name_server");
}

void addCurrency(World& world, Player& player, const Value& goods, double count) {
    const std::string name = currencyName(world, goods);
    if (name.empty()) return eng::warnOnce("no currency " + goods[1].text());
    Value res = purseFor(world, player, goods);
    // A balance never drops below 0, and whatever is missing is silently lost. That is why pay has
    // to check before it spends.
    if (res.isMap()) res.set(name, std::max(0.0, res.num(name) + count));
}

void spend(World& world, Player& player, const Value& goods) {
    constexpr std::pair<int, Deed::Kind> counted[] = {{3, Deed::SpendFood},
                                                      {4, Deed::SpendWood},
                                                      {5, Deed::SpendJade},
                                                      {6, Deed::SpendReiki},
                                                      {7, Deed::SpendCrystal}};
    addCurrency(world, player, goods, -goods[2].num());
    // Spending one of the currencies 3 to 7 also counts towards the player's tasks; others just
    // leave the purse.
    for (const auto& [currency, deed] : counted)
        if (goods[1].integer() == currency) countDeed(player, deed, goods[2].num());
}

// They count anew on each level.
void addPrivilegePoints(World& world, Player& player, std::int64_t points) {
    Value vip = player.status["vip"];
    std::int64_t level = vip.integer("level"), exp = vip.integer("exp") + points;
    // Reads `level` anew on each call, so the loop compares with the level just reached. A need of
    // 0 marks the top, where points go on piling up.
    auto needed = [&] { return world.table("vip")[level].integer("need_exp"); };
    // With needs of 100 at level 1 and 200 at level 2, a player at level 1 with 80 points who gets
    // 150 has 230, pays 100 and ends at level 2 with 130.
    for (; needed() > 0 && exp >= needed(); ++level) exp -= needed();
    vip.set("level", level);
    vip.set("exp", exp);
}

void addCostume(World& world, Player& player, const std::string& id) {
    // The key is a new id, so the same costume can be held more than once.
    player.fashion.set(std::to_string(world.newId()), Value::map({{"config_id", id}, {"status", 0}}));
}

}  // namespace

Value listOf(Goods type, const Value& id, double count) {
    return Value::list({Value::list({static_cast<int>(type), id, count})});
}

double owned(World& world, const Player& player, const Value& goods) {
    switch (typeOf(goods)) {
        case Goods::Currency:
        case Goods::AllianceCurrency:
            return purseFor(world, player, goods).num(currencyName(world, goods));
        case Goods::Item:
            return player.packages[goods[1].text()].num("amount");
        default:
            // Other types can't be used to pay: a positive count of them in a cost makes the cost
            // unaffordable.
            return 0;
    }
}

bool affordable(World& world, const Player& player, const Value& costs) {
    // The same goods may stand in a list twice.
    std::map<std::pair<std::int64_t, std::string>, double> needed;
    for (const Value& goods : costs.items()) {
        double& sum = needed[{goods[0].integer(), goods[1].text()}];
        sum += goods[2].num();
        // Compares with the running sum for the same type and id: of two costs of 30 each, 50 in
        // the purse covers the first, but the second raises the sum to 60 and fails. An empty list
        // is affordable.
        if (owned(world, player, goods) < sum) return false;
    }
    return true;
}

bool pay(World& world, Player& player, const Value& costs) {
    if (!affordable(world, player, costs)) return false;
    for (const Value& goods : costs.items()) {
        if (isCurrency(goods)) spend(world, player, goods);
        if (typeOf(goods) == Goods::Item) addItem(player, goods[1].text(), -goods[2].integer());
    }
    return true;
}

void give(World& world, Player& player, const Value& rewards) {
    for (const Value& goods : rewards.items()) {
        const std::string id = goods[1].text();
        if (isCurrency(goods)) addCurrency(world, player, goods, goods[2].num());
        if (typeOf(goods) == Goods::Item) addItem(player, id, goods[2].integer());
        if (typeOf(goods) == Goods::PrivilegePoints) addPrivilegePoints(world, player, goods[2].integer());
        // These goods have no stack to add to, so they are handed out one by one. Three copies of
        // a character not yet owned give the character once and its exchange items twice.
        const bool single = typeOf(goods) == Goods::Equipment || typeOf(goods) == Goods::Character ||
                            typeOf(goods) == Goods::Costume;
        for (std::int64_t i = 0; single && i < goods[2].integer(); ++i) {
            if (typeOf(goods) == Goods::Equipment) addEquipment(world, player, id);
            if (typeOf(goods) == Goods::Character) addCharacter(world, player, id);
            if (typeOf(goods) == Goods::Costume) addCostume(world, player, id);
        }
    }
}

Value drawFrom(World& world, const std::string& pool) {
    const auto& library = world.table("card_library")[pool]["library"].items();
    if (library.empty()) throw eng::Fault("card_library: the pool " + pool + " is empty");
    // Entries of the library are {type, id, count, weight}. The result is a single reference
    // without its weight, so it must be put into a list before it goes to give.
    const Value& drawn = *app::rules::weightedChoice(
        library, [](const Value& entry) { return entry[3].integer(); }, world.random);
    return Value::list({drawn[0], drawn[1], drawn[2]});
}

void addItem(Player& player, const std::string& id, std::int64_t count) {
    const std::int64_t amount = std::max<std::int64_t>(0, player.packages[id].integer("amount") + count);
    const Value record = Value::map({{"config_id", id}, {"amount", amount}});
    if (amount > 0)
        player.packages.set(id, record);
    else
        player.packages.erase(id);
    // Reported even when the entry was erased: the record with amount 0 tells that the item is
    // gone.
    player.changed("packages", id, record);
}

std::string addEquipment(World& world, Player& player, const std::string& id) {
    const Value& row = world.table("equip")[id];
    const std::string key = std::to_string(world.newId());
    const Value record = Value::map({{"id", key},
                                     {"config_id", id},
                                     {"amount", 1},
                                     {"attr", row["attr"].clone()},
                                     {"exclusive", 0},
                                     {"exclusive_country", 0},
                                     {"character_id", ""}});
    player.equips.set(key, record);
    player.changed("equips", key, record);
    return key;
}

}  // namespace dev
