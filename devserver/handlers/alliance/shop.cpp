// The shop of an alliance: officials stock it with the alliance's coin, members buy there and sell to it.
#include <algorithm>
#include <array>

#include "app/rules/goods.h"
#include "devserver/handlers/api.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/tasks.h"
#include "engine/base/format.h"

namespace dev {

namespace {

// The client asks for the records by these numbers.
enum Kind { PURCHASE = 1, STOCKING, SALE };

// Where a kind of trade finds its goods and prices, and the text of its record. The placeholders
// take, in order, the amount paid, the currency, the number of pieces and the item.
struct Trade {
    const char *table, *price, *sentence;
};
constexpr std::array<Trade, 3> TRADES{{
    {"guild_shop", "buy_price", "花费%s%s购买了%s个%s"},
    {"guild_shop", "add_price", "花费%s%s补充了%s个%s"},
    {"guild_shop_recycle", "sell_price", "以%s%s出售了%s个%s"},
}};
// Kinds count from 1 and the array from 0, so SALE, which is 3, reads the third row. The rows must
// keep the order of Kind, and kind must be one of its values.
const Trade& tradeOf(Kind kind) { return TRADES[kind - 1]; }

struct Shop {
    // An entry may stand at 0 after the last piece is sold; stockOf leaves such entries out.
    std::map<std::int64_t, std::int64_t> stock;  // by item
    std::map<Kind, Value> records;
};
struct Shops {
    std::map<std::int64_t, Shop> byAlliance;
};

// One trade of num pieces, with item and price copied from the table row that dealOf matched.
struct Deal {
    Kind kind;
    Value item, price;  // of one piece
    std::int64_t num;

    std::int64_t id() const { return item[1].integer(); }
    Value goods() const { return listOf(Goods::Item, id(), static_cast<double>(num)); }
    // Multiplies only the amount, the third field of the price: four pieces at 30 each cost 120 of
    // the same currency. The result is a list with one entry, as pay and give take it.
    Value cost() const { return Value::list({Value::list({price[0], price[1], price[2].integer() * num})}); }
};

// None for goods that aren't traded in this way.
std::optional<Deal> dealOf(World& world, Kind kind, const Value& item, std::int64_t num) {
    const auto wanted = app::rules::Goods::read(item);
    const Table& rows = world.table(tradeOf(kind).table);
    for (const std::string& key : rows.keys()) {
        const Value &goods = rows[key]["item"][0], &price = rows[key][tradeOf(kind).price][0];
        // wanted must hold something, or an unreadable item would equal an unreadable row. A row
        // without a price in this kind's column is passed over, so goods can be on sale without
        // being open to stocking.
        if (wanted && price.isList() && app::rules::Goods::read(goods) == wanted)
            return Deal{kind, goods, price, num};
    }
    return {};
}

// The time is a parameter because shopOf also writes trades from the past.
void record(World& world, Shop& shop, const Player& member, const Deal& deal, double time) {
    constexpr std::size_t most = 100;
    const Value cost = deal.cost()[0];
    const std::string sentence = eng::formatText(
        tradeOf(deal.kind).sentence, {cost[2], world.table("currency")[cost[1].text()]["name"], deal.num,
                                      world.table("item")[deal.item[1].text()]["name"]});
    Value& records = shop.records[deal.kind];
    if (records.isNone()) records = Value::list();
    // Drops the oldest entry before adding one, so each kind keeps its latest 100 and they stay in
    // the order of writing.
    if (records.size() >= most) records.erase(0);
    records.push(Value::map({{"msg", sentence},
                             {"user", Value::map({{"role_name", member.status["nickname"]},
                                                  {"role_avatar", member.status["avatar"]},
                                                  {"role_frame", member.status["icon_frame"]}})},
                             {"item", deal.goods()[0]},
                             {"create_time", time}}));
}

// The seed of an alliance may say what there is, and who has been there.
Shop& shopOf(World& world, std::int64_t alliance) {
    // The seed is read only when the entry is new; later calls return the shop as trading has left
    // it. std::map keeps its entries in place, so the reference stays good when other alliances
    // are added.
    const auto [place, fresh] = world.part<Shops>().byAlliance.try_emplace(alliance);
    Shop& shop = place->second;
    if (!fresh) return shop;
    const Value seed = allianceOf(world, alliance)["shop"];
    for (const Value& goods : seed["stock"].items()) shop.stock[goods[1].integer()] = goods[2].integer();
    for (const Value& past : seed["records"].items()) {
        const Player* member = world.playerNamed(past.text("who"));
        const auto deal =
            dealOf(world, static_cast<Kind>(past.integer("type")), past["item"], past.integer("num"));
        // A past trade is skipped if its player is unknown or its goods aren't traded in that way.
        // "ago" counts back from now.
        if (member && deal) record(world, shop, *member, *deal, world.now() - past.num("ago"));
    }
    return shop;
}

Value stockOf(const Shop& shop) {
    Value list = Value::list();
    for (const auto& [item, count] : shop.stock)
        if (count > 0) list.push(listOf(Goods::Item, item, static_cast<double>(count))[0]);
    return list;
}

}  // namespace

Answer api::guild_shop_list(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    return stockOf(shopOf(world, player.alliance()));
}

Answer api::guild_buy_item_from_shop(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    // countOf leaves the handler by an exception when num is no whole count, so below this line
    // num is at least 1.
    const auto deal = dealOf(world, PURCHASE, args["item"], countOf(args["num"]));
    if (!deal) return wrongArguments();
    Shop& shop = shopOf(world, player.alliance());
    // An item that was never stocked gets an entry of 0 here and is refused like one that has run
    // out. The check precedes payment, so a refusal costs nothing.
    if (shop.stock[deal->id()] < deal->num) return refuse(REFUSAL::SOLD_OUT, "库存不足");
    if (!pay(world, player, deal->cost())) return tooPoor();
    shop.stock[deal->id()] -= deal->num;
    give(world, player, deal->goods());
    countDeed(player, Deed::BuyFromAlliance, static_cast<double>(deal->num));
    record(world, shop, player, *deal, world.now());
    return Value::map({{"guild_shop", stockOf(shop)}});
}

Answer api::guild_add_item_to_shop(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    if (officeOf(player).level < app::rules::OFFICIAL_LEVEL::OFFICIAL) return notAllowed();
    const auto deal = dealOf(world, STOCKING, args["item"], countOf(args["num"]));
    if (!deal) return wrongArguments();
    // The stock grows only after the price is paid; a refusal leaves both coin and shop as they
    // were.
    if (!pay(world, player, deal->cost())) return refuse(623, "仙门积分不足");
    Shop& shop = shopOf(world, player.alliance());
    shop.stock[deal->id()] += deal->num;
    record(world, shop, player, *deal, world.now());
    return Value::map(
        {{"guild_shop", stockOf(shop)}, {"guild_coin", allianceOf(world, player.alliance())["res"]["coin"]}});
}

Answer api::change_myitem_from_guild_shop(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    const auto deal = dealOf(world, SALE, args["item"], countOf(args["num"]));
    if (!deal) return wrongArguments();
    // A sale turns the deal round: the goods are what the member pays, and the cost is what the
    // member receives.
    if (!pay(world, player, deal->goods())) return refuse(631, "道具数量不足");
    give(world, player, deal->cost());
    record(world, shopOf(world, player.alliance()), player, *deal, world.now());
    return {};
}

Answer api::get_guild_shop_record(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    const std::int64_t kind = args.integer("record_type");
    // Checked before the cast, since the number comes from the client and is used as a key of the
    // records.
    if (kind < PURCHASE || kind > SALE) return wrongArguments();
    const Value& records = shopOf(world, player.alliance()).records[static_cast<Kind>(kind)];
    // A kind without trades has no list yet and is answered with an empty one. The clone keeps
    // later trades from changing an answer already given.
    return records.isNone() ? Value::list() : records.clone();
}

}  // namespace dev
