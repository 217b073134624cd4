// The three shops of the town.
#include <algorithm>
#include <map>

#include "app/rules/discount.h"
#include "app/rules/goods.h"
#include "app/rules/random_sample.h"
#include "devserver/handlers/api.h"
#include "devserver/world/daily.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/prices.h"
#include "devserver/world/players/status.h"
#include "devserver/world/players/tasks.h"

namespace dev {

namespace {

// Sells goods in three ways: without a limit, with a daily limit and a privilege level, and from a
// random offer that stays eight hours. Limits are checked before payment, and sales are counted
// after it, so a refused purchase does not raise them. The random offer is renewed when a call
// finds it expired, so its handlers reach it through mysteryShop. Discounts are worked out for one
// piece and then multiplied: if one comes to 40, three cost 120.
Value discounted(const Value& row, std::int64_t num) {
    const Value& price = row["price"][0];
    const auto one = app::rules::discountedPrice(price[2].integer(), row["sell_off"].numOr(1));
    return Value::list({Value::list({price[0], price[1], one * num})});
}

Value soldCounts(const std::map<std::string, std::int64_t>& sold) {
    Value goods = Value::map();
    for (const auto& [key, num] : sold) goods.set(key, Value::map({{"sell_num", num}}));
    return goods;
}

// --- privilege shop

struct PrivilegeSales {
    Daily<std::map<std::string, std::int64_t>> sold;
};

// Returns today's counts by reference, so that buy_vip_goods can raise them in place.
std::map<std::string, std::int64_t>& privilegeSales(World& world, Player& player) {
    return player.part<PrivilegeSales>().sold.today(world);
}

// The time left runs to the start of the next day, when the daily counts begin again.
Value privilegeRecord(World& world, Player& player) {
    return Value::map({{"goods", soldCounts(privilegeSales(world, player))},
                       {"lefttime", nextDay(world.second()) - world.second()}});
}

// --- mystery shop

struct MysteryShop {
    // Starts at 0, so the first look at the shop already finds the offer expired and draws one.
    std::int64_t until = 0;
    // Keys of rows in the mystery_shop table, which is why a purchase can look up its row by the
    // same key.
    std::vector<std::string> onOffer;
    std::map<std::string, std::int64_t> sold;
    // Both the price of the next refresh and the limit on refreshes follow from this; it returns
    // to 0 when the offer expires.
    int refreshes = 0;
};

// A few rows of each group, likelier ones more often.
std::vector<std::string> drawOffers(World& world) {
    constexpr int groups = 4, perGroup = 4;
    const Table& rows = world.table("mystery_shop");
    std::vector<std::string> drawn;
    // Up to 4 rows from each of 4 groups, so at most 16 offers, in the order of the groups.
    for (int group = 1; group <= groups; ++group) {
        std::vector<std::string> left;
        for (const std::string& key : rows.keys())
            if (rows[key].integer("sort") == group) left.push_back(key);
        // A chosen row leaves the list, so no row is offered twice. A group with only 3 rows gives
        // 3 offers.
        for (int i = 0; i < perGroup && !left.empty(); ++i) {
            const auto chosen = app::rules::weightedChoice(
                left, [&](const std::string& key) { return rows[key].integer("weight"); }, world.random);
            // The key must be copied out before the erase below, which ends the life of the
            // iterator.
            drawn.push_back(*chosen);
            left.erase(chosen);
        }
    }
    return drawn;
}

MysteryShop& mysteryShop(World& world, Player& player) {
    constexpr std::int64_t stays = 8 * app::rules::HOUR;
    auto& shop = player.part<MysteryShop>();
    // Expiry replaces offer, sales and refresh count together. The offer counts as expired in the
    // very second of until, so the time left that players see is at least 1.
    if (world.second() >= shop.until) shop = {world.second() + stays, drawOffers(world), {}, 0};
    return shop;
}

// The first one is free.
double refreshPrice(const MysteryShop& shop) { return 20 * shop.refreshes; }

// Fetches the shop through mysteryShop, so the time left and the prices belong to an offer that
// still stands.
Value mysteryRecord(World& world, Player& player) {
    const MysteryShop& shop = mysteryShop(world, player);
    Value list = Value::list();
    for (const std::string& key : shop.onOffer) list.push(key);
    return Value::map({{"goods_list", list},
                       {"goods", soldCounts(shop.sold)},
                       {"lefttime", shop.until - world.second()},
                       {"refresh_times", shop.refreshes},
                       {"refresh_cost", crystal(refreshPrice(shop))[0]}});
}

}  // namespace

// The list is empty because this shop keeps no sales or limits for a player.
Answer api::normal_shop_list(World&, Player&, const Value&) { return Value::map(); }

Answer api::buy_normal_goods(World& world, Player& player, const Value& args) {
    const std::string item = args.text("config_id");
    const std::int64_t num = countOf(args["num"]);
    const double price = shopPrice(world, item);
    // A price of 0 or less means that the item is not on sale; without this test it would be given
    // away.
    if (price <= 0) return wrongArguments();
    if (!pay(world, player, crystal(price * static_cast<double>(num)))) return tooPoor();
    countDeed(player, Deed::BuyNormal);
    const Value reward = listOf(Goods::Item, args["config_id"], static_cast<double>(num));
    give(world, player, reward);
    return Value::map({{"reward", reward}});
}

Answer api::vip_shop_list(World& world, Player& player, const Value&) {
    return privilegeRecord(world, player);
}

Answer api::buy_vip_goods(World& world, Player& player, const Value& args) {
    const std::string key = args.text("config_id");
    const std::int64_t num = countOf(args["num"]);
    const Value& row = world.table("vip_shop")[key];
    if (!row.isMap()) return wrongArguments();
    if (row.integer("vip_level") > player.status["vip"].integer("level")) return refuse(111, "特权等级不足");
    // Entered with 0 if the key is new, and kept as a reference so that the sale can be added
    // after payment.
    std::int64_t& sold = privilegeSales(world, player)[key];
    // The whole purchase must fit: with a limit of 5 and 3 sold, another 3 would make 6 and are
    // refused, not cut to 2.
    if (sold + num > row.integer("limit_num")) return refuse(113, "超出可购买数量");
    if (!pay(world, player, discounted(row, num))) return tooPoor();
    // Must come before privilegeRecord below, which shows the client the new count.
    sold += num;
    countDeed(player, Deed::BuyPrivilege);
    const Value reward = listOf(Goods::Item, row["item_id"], static_cast<double>(num));
    give(world, player, reward);
    return Value::map({{"shop", privilegeRecord(world, player)}, {"reward", reward}});
}

Answer api::mystery_shop_list(World& world, Player& player, const Value&) {
    return Value::map({{"mystery_shop", mysteryRecord(world, player)}});
}

Answer api::buy_mystery_goods(World& world, Player& player, const Value& args) {
    const std::string key = args.text("config_id");
    const Value& row = world.table("mystery_shop")[key];
    MysteryShop& shop = mysteryShop(world, player);
    // One piece for each call, and only from the present offer. As mysteryShop may just have
    // renewed it, a key from an expired list is refused unless it was drawn again. This test also
    // rules out keys that the table does not have.
    if (countOf(args["num"]) != 1 || std::ranges::find(shop.onOffer, key) == shop.onOffer.end())
        return wrongArguments();
    if (shop.sold[key] >= row.integer("sell_max")) return refuse(113, "超出可购买数量");
    if (!pay(world, player, discounted(row, 1))) return tooPoor();
    ++shop.sold[key];
    countDeed(player, Deed::BuyMystery);
    give(world, player, row["shop_reward"]);
    return Value::map({{"shop", mysteryRecord(world, player)}, {"reward", row["shop_reward"]}});
}

// The five refreshes cost 0, 20, 40, 60 and 80 crystal, 200 together; a sixth is refused until the
// offer expires.
Answer api::refresh_mystery_goods_list(World& world, Player& player, const Value&) {
    constexpr int most = 5;
    MysteryShop& shop = mysteryShop(world, player);
    if (shop.refreshes >= most) return refuse(114, "今日刷新次数已用完");
    if (!pay(world, player, crystal(refreshPrice(shop)))) return tooPoor();
    // Raised after payment, because refreshPrice reads it: counting first would charge 20 for the
    // free one.
    ++shop.refreshes;
    shop.onOffer = drawOffers(world);
    // The limits start again with the new offers, even for a row that was drawn again. The field
    // until stays, so a refresh does not lengthen the offer's time.
    shop.sold.clear();
    return mysteryRecord(world, player);
}

}  // namespace dev
