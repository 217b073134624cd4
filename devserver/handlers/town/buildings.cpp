// The town's buildings: raising them, shortening that, and the builders who do it.
#include "devserver/world/town/buildings.h"
#include "app/rules/builders.h"
#include "app/rules/building_kinds.h"
#include "app/rules/duration.h"
#include "app/rules/refusals.h"
#include "devserver/world/players/bonuses.h"

#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/prices.h"
#include "devserver/world/town/builders.h"
#include "devserver/world/town/hot_spring.h"
#include "devserver/world/town/research.h"
#include "devserver/world/town/workshop.h"

namespace dev {

namespace {

// Raises buildings, shortens the work and hires builders. building_levelup first checks the
// record, its status, the conditions and the builders, and only then takes payment and starts the
// work. Running work is shortened with owned items in building_fast or with crystal in
// package_buy_accelerate_to_final, which also serves research and baths. In all of them payment
// comes before the change, so a failed payment leaves the work as it was.
const char* const BUILDER_TOKEN = "2910";

// Records are keyed by the id as text. An unknown id gives a Value that is no map and has no
// status 1, which is how the callers notice it.
Value buildingNamed(const Player& player, const Value& id) { return player.buildings[id.text()]; }

Answer builders(World& world, Player& player) {
    const Builders& builders = buildersOf(world, player);
    Value slots = Value::list();
    for (const std::int64_t id : builders.buildings) {
        const Value& record = player.buildings[std::to_string(id)];
        // A builder whose id matches no building is sent as an empty map, so the list keeps one
        // entry for each builder.
        slots.push(record.isMap() ? Value::map({{"config_id", record["config_id"]}, {"sort", record["sort"]}})
                                  : Value::map());
    }
    return Value::map(
        {{"build_max", builders.owned}, {"builder_time", builders.hiredUntil}, {"list", slots}});
}

}  // namespace

Answer api::build_list(World& world, Player& player, const Value&) {
    // Refreshed before the answer is put together, because the badge sends these same red dots.
    player.redDots.set("builds", buildableKinds(world, player));
    return Value::map({{"build_list", buildingsForClient(world, player)}, {"badge", player.redDots}});
}

Answer api::building_levelup(World& world, Player& player, const Value& args) {
    const Value record = buildingNamed(player, args["bid"]);
    if (!record.isMap()) return wrongArguments();
    if (record.integer("status") == 1) return refuse(186, "该建筑正在升级");
    if (!mayRise(world, player, record)) return refuse(188, "前置建筑等级不足");

    // Rows are keyed by kind and present level, so a building of kind 12 at level 3 reads the row
    // 12-3 for its way to the next level.
    const Value& step = world.table("build_lv")[record.text("config_id") + "-" + record.text("level")];
    const bool atOnce = args.text("build_type") == "once";
    // Raising at once takes no builder's time, so it works even while all of them are busy.
    if (!atOnce && !hasFreeBuilder(world, player)) return refuse(REFUSAL::NO_BUILDER, "没有空闲的工匠");
    const double seconds = std::ceil(changed(world, player, Measure::BuildSeconds, step.num("need_time")));
    const Split costs = splitCosts(world, player, step["need_item"]);
    if (!atOnce && !costs.missing.empty()) return tooPoor();
    // Crystal makes up for the goods that are missing and for the whole building time. Goods that
    // the player has are still taken, further down.
    const double price = atOnce ? instantPrice(world, costs.missing, seconds) : 0;
    // The client sends the price it showed. Shown 50 and now 60 is refused, shown 50 and now 40
    // goes through at 40, and a request without a price accepts the present one.
    if (atOnce && price > args.num("price", price)) return dearer();
    // Crystal goes first because this payment can fail. Taking the goods before it would cost the
    // player those goods for nothing.
    if (atOnce && !pay(world, player, crystal(price))) return tooPoor();
    pay(world, player, costs.there);
    startBuilding(world, player, record, atOnce ? 0 : seconds);
    return buildingForClient(world, player, record);
}

Answer api::building_fast(World& world, Player& player, const Value& args) {
    const Value record = buildingNamed(player, args["bid"]);
    const std::string item = args.text("item_id");
    const std::int64_t num = countOf(args["num"]);
    const double seconds = speedUpSeconds(world, item);
    // Checked before paying, so that an item which shortens nothing isn't used up.
    if (record.integer("status") != 1 || seconds <= 0) return wrongArguments();
    if (!pay(world, player, listOf(Goods::Item, item, static_cast<double>(num)))) return tooPoor();
    hastenBuilding(world, player, record, seconds * static_cast<double>(num));
    return Value::map({{"bd", buildingForClient(world, player, record)}});
}

Answer api::package_buy_accelerate_to_final(World& world, Player& player, const Value& args) {
    const std::int64_t target = args.integer("target_type");
    // The running technology is copied before any time is taken off, so that the answer can still
    // name it should the research end through this.
    const std::string technology = player.part<Research>().running, character = args.text("target_id");
    const Value record = buildingNamed(player, args["target_id"]);
    const std::string item = args.text("config_id");
    const double seconds = speedUpSeconds(world, item), price = shopPrice(world, item);
    // Each target has its own sign of being at work. Any target_type other than research and baths
    // is taken for a building, and target_id is read as a building's or a character's id
    // accordingly.
    const bool busy = target == HELP_RESEARCH  ? researchLeft(world, player) > 0
                      : target == HELP_BATHERS ? bathLeft(world, player, character) > 0
                                               : record.integer("status") == 1;
    // A price of 0 or less is refused as well, since the speed-up would otherwise be given away.
    if (!busy || seconds <= 0 || price <= 0) return wrongArguments();
    if (!pay(world, player, crystal(price))) return tooPoor();
    if (target == HELP_RESEARCH) {
        hastenResearch(world, player, seconds);
        return Value::map({{"tech", technologyRecord(world, player, technology)}});
    }
    if (target == HELP_BATHERS) {
        hastenBath(world, player, character, seconds);
        return Value::map({{"hots", batherRecord(world, player, character)}});
    }
    hastenBuilding(world, player, record, seconds);
    return Value::map({{"bd", buildingForClient(world, player, record)}});
}

Answer api::builder_list(World& world, Player& player, const Value&) { return builders(world, player); }

Answer api::buy_builder(World& world, Player& player, const Value&) {
    // The token is used first, and the crystal payment isn't even tried when the token was there.
    const bool paid = pay(world, player, listOf(Goods::Item, BUILDER_TOKEN, 1)) ||
                      pay(world, player, crystal(shopPrice(world, BUILDER_TOKEN)));
    if (!paid) return tooPoor();
    Builders& hired = buildersOf(world, player);
    // Counts from the later of now and the present end, so buying early loses nothing: with two
    // days left the new end is BUILDER_DAYS plus two days away, and after a lapse it is
    // BUILDER_DAYS from now.
    hired.hiredUntil = std::max(hired.hiredUntil, world.now()) + app::rules::BUILDER_DAYS * app::rules::DAY;
    return builders(world, player);
}

Answer api::material_get(World& world, Player& player, const Value&) {
    // Collected before the answer is built, so that material shows the workshop after the
    // collection.
    const Value rewards = collectProducts(world, player);
    return Value::map(
        {{"reward", rewards},
         {"material",
          buildingForClient(world, player, buildingOf(player, app::buildings::KIND_WORKSHOP))["material"]}});
}

}  // namespace dev
