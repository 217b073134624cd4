// Items that the player uses, buys or puts together to cover what is short.

#include "app/rules/currencies.h"
#include "app/rules/item_sorts.h"
#include "devserver/handlers/api.h"
#include "devserver/world/daily.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/items.h"
#include "devserver/world/goods/prices.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/tasks.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

namespace ITEM_SORT = app::rules::ITEM_SORT;

// --- prices

// What a player has bought of each stamina item since midnight: every further one costs the same again.
struct StaminaPurchases {
    // Counted for each item apart, so buying one kind does not make another dearer.
    Daily<std::map<std::string, int>> counts;
};

// An item not yet bought today is entered with 0. The reference lets the purchase raise the count
// in place.
int& staminaPurchases(World& world, Player& player, const std::string& item) {
    return player.part<StaminaPurchases>().counts.today(world)[item];
}

bool isStamina(World& world, const std::string& item) {
    return world.table("item")[item].integer("item_sort") == ITEM_SORT::STAMINA;
}

// In crystal; 0: not on sale.
double priceOf(World& world, Player& player, const std::string& item) {
    const double price = shopPrice(world, item);
    // At a base price of 50, with two bought today, the next costs 50 * (1 + 2) = 150. An item
    // that is not on sale stays at 0 however many were bought.
    return isStamina(world, item) ? price * (1 + staminaPurchases(world, player, item)) : price;
}

// --- using

Value startBonus(World& world, Player& player, const std::string& item) {
    // Goes to the overload with four arguments, not back to this function. The list holds a single
    // entry, and the item itself is taken out of it.
    startBonus(world, player, world.table("item")[item]["use_effect"][0], listOf(Goods::Item, item, 1)[0]);
    return Value::map({{"buff_list", player.buffs}});
}

// Points are worth nothing above the highest privilege.
bool isForNothing(World& world, const Player& player, const Value& contents) {
    // Judges by the first entry of the contents. The highest privilege is the level after which
    // the vip table has no row.
    return contents[0][0].integer() == static_cast<int>(Goods::PrivilegePoints) &&
           !world.table("vip")[player.status["vip"].integer("level") + 1].isMap();
}

// Common path for using, buying and combining: what is to be given must be known before the cost
// is paid. Contents that are absent or useless are refused first, so the player keeps the item or
// the crystal.
Answer take(World& world, Player& player, const Value& cost, const std::optional<Value>& contents) {
    if (!contents || isForNothing(world, player, *contents)) return wrongArguments();
    if (!pay(world, player, cost)) return tooPoor();
    give(world, player, *contents);
    return Value::map({{"reward", *contents}});
}

Answer countUse(Player& player, const std::string& item, std::int64_t num, Answer answer) {
    // Status 0 marks success. A refused use passes through without counting as a deed.
    if (answer.status == 0) countDeed(player, Deed::UseItem, static_cast<double>(num), item);
    return answer;
}

// What is inside is drawn only for as many as the player has.
Answer open(World& world, Player& player, const std::string& item, std::int64_t num,
            decltype(&contentsOf) contents, const Value& choice) {
    const Value cost = listOf(Goods::Item, item, static_cast<double>(num));
    // Needed although take pays later: the contents are an argument of take, so they are drawn
    // before its own test of the payment.
    if (!affordable(world, player, cost)) return tooPoor();
    return countUse(player, item, num, take(world, player, cost, contents(world, item, num, choice)));
}

}  // namespace

Answer api::package_item_use(World& world, Player& player, const Value& args) {
    const std::string item = args.text("config_id");
    const std::int64_t num = countOf(args["num"]);
    // Items that start a bonus have no contents to give, so they leave the common path here.
    if (world.table("item")[item].integer("item_sort") != ITEM_SORT::BUFF)
        return open(world, player, item, num, contentsOf, args["target"]);
    // Bonuses are started one at a time; a larger number is refused before anything is paid.
    if (num != 1) return wrongArguments();
    const bool paid = pay(world, player, listOf(Goods::Item, item, 1));
    // The bonus is started only if the payment went through, as just the chosen side of the
    // condition is evaluated.
    return countUse(player, item, num, paid ? Answer(startBonus(world, player, item)) : tooPoor());
}

Answer api::package_item_use_to_final(World& world, Player& player, const Value& args) {
    // The choice arrives as JSON text here. An absent one is read as an empty list, and text that
    // does not parse becomes an empty value.
    return open(world, player, args.text("config_id"), countOf(args["num"]), finalContentsOf,
                eng::parseJson(args.text("target", "[]")).valueOr({}));
}

// --- buying

Answer api::get_power_items(World& world, Player& player, const Value&) {
    Value prices = Value::map();
    // Other goods of the normal shop are left out, since their price does not change with what was
    // bought today.
    for (const std::string& item : world.table("normal_shop").keys())
        if (isStamina(world, item)) prices.set(item, priceOf(world, player, item));
    return prices;
}

// An item that is of no use by itself goes into the bag.
Answer api::package_buy_from_normalshop_to_final(World& world, Player& player, const Value& args) {
    const std::string item = args.text("config_id");
    // Read before the purchase is counted, so the player pays the price that was shown.
    const double price = priceOf(world, player, item);
    if (price <= 0) return wrongArguments();
    // If the item has no final contents, the item itself is given. That fallback means take always
    // gets contents here, and it can still refuse them as useless.
    const Answer answer = take(world, player, listOf(Goods::Currency, app::rules::CRYSTAL, price),
                               finalContentsOf(world, item, 1).value_or(listOf(Goods::Item, item, 1)));
    if (answer.status != 0 || !isStamina(world, item)) return answer;
    // Comes after the early return, so a failed purchase does not make the next one dearer.
    ++staminaPurchases(world, player, item);
    Value bought = answer.data;
    // Now that the count has risen, this is the price of the next one: after a first purchase at
    // 50 the answer carries 100 under the item's id, beside the reward.
    bought.set(item, priceOf(world, player, item));
    return bought;
}

// --- putting together

// A material and a drawing's chip name what they make, and how many of them it takes.
Answer api::equipment_material_combine(World& world, Player& player, const Value& args) {
    const Value &source = args["src_item_id"], &target = args["target_item_id"];
    const std::int64_t num = countOf(args["num"]);
    // Holds the id of what is made, then how many of the source one piece takes.
    const Value& made = world.table("material_lv")[source.text()]["target"];
    // The client names the target too, and it must agree with the table. An id of 0 is refused, so
    // a source that makes nothing cannot match.
    if (!eng::sameId(made[0], target) || target.integer() == 0) return wrongArguments();
    // If one piece takes 3 and 4 are asked for, 12 of the source are paid and 4 of the target
    // given.
    const Answer answer =
        take(world, player, listOf(Goods::Item, source, made[1].num() * static_cast<double>(num)),
             listOf(Goods::Item, target, static_cast<double>(num)));
    const bool drawing = world.table("item")[target.text()].integer("item_sort") == ITEM_SORT::EQUIP_DRAW;
    // Materials made this way do not count; a drawing does, once for each piece, and only after
    // the exchange has succeeded.
    if (answer.status == 0 && drawing) countDeed(player, Deed::MakeDrawing, static_cast<double>(num));
    return answer;
}

}  // namespace dev
