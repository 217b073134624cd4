// What an alliance holds on the world map, and every member's own share of what that brings.
#include <cmath>

#include "app/rules/currencies.h"
#include "app/rules/duration.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/map/world_map.h"

namespace dev {

namespace {

// A resource of the alliance, and the one that its members get of it.
struct Yield {
    // The key under which both the income and the amounts brought are looked up.
    const char* name;
    // Keys of the reply: rates of the alliance go under the first number, a member's rates and
    // stock under the second. Goods given to the member use the second as well.
    int alliance, member;
};
constexpr Yield YIELDS[] = {{"food", 9, app::rules::FOOD},
                            {"wood", 10, app::rules::WOOD},
                            {"jade", 11, app::rules::JADE},
                            {"reiki", 12, app::rules::DEW}};

// Kept with the player. The alliance is remembered next to the time, because the time means
// nothing once the player belongs to another one.
struct Share {
    std::int64_t alliance = 0;
    double since = 0;  // when the member last took it home
};

constexpr double PART = 0.1;  // of what the alliance gets

// What waits for a member, by the names of the alliance's resources. Whom nobody has seen take anything comes
// after some hours.
Value storedFor(World& world, Player& player) {
    // The head start for a first look, and the longest span that can pile up.
    constexpr double AT_FIRST = 5 * app::rules::HOUR, MOST = 24 * app::rules::HOUR;
    Share& share = player.part<Share>();
    // A share that never had an alliance is dated back 5 hours, so something waits at once; after
    // a change of alliance it starts from now, with nothing. Both callers leave out players
    // without an alliance, so the stored one doesn't return to 0 and the head start comes only
    // once.
    if (share.alliance != player.alliance())
        share = {player.alliance(), share.alliance == 0 ? world.now() - AT_FIRST : world.now()};
    // After 30 hours away only the first 24 count, and what came later is lost to the member.
    const Value brought =
        broughtBetween(world, player.alliance(), share.since, std::min(world.now(), share.since + MOST));
    Value stored = Value::map();
    // Each resource is rounded down by itself: 57 brought to the alliance leaves 5 for the member.
    for (const auto& [name, amount] : brought.entries())
        stored.set(name, static_cast<std::int64_t>(std::floor(amount.num() * PART)));
    return stored;
}

Value strongholdsOf(World& world, Player& player, bool forts) {
    Value list = Value::list();
    for (const auto& [key, block] : worldMap(world).blocks.entries()) {
        // One walk over the map serves both kinds; the flag picks either forts or all the other
        // blocks that the alliance holds.
        if (holderOf(block) != player.alliance() || (block.integer("is_fort") == 1) != forts) continue;
        const std::string id = key.toText();
        const Value state = strongholdRecord(world, player, id);
        Value record = Value::map({{"block_id", id},
                                   {"status", state["status"]},
                                   {"durability", state["durability"]},
                                   {"total_durability", mostDurability(world, player.alliance(), forts)}});
        const std::int64_t area = areaOf(world, id);
        // A fort carries the name of its area, any other block only the area's number.
        if (forts)
            record.set("name", world.table("area")[area]["name"]);
        else
            record.set("district_id", area);
        list.push(record);
    }
    return list;
}

}  // namespace

Answer api::guild_holy_land(World& world, Player& player, const Value&) {
    const std::int64_t alliance = player.alliance();
    if (alliance == 0) return noAlliance();
    // Looking is enough to start a share, because storedFor() sets it for a new alliance, but it
    // doesn't empty what waits.
    const Value terms = buildingTerms(world, alliance), income = incomeOf(world, alliance),
                waiting = storedFor(world, player);
    Value increase = Value::map(), share = Value::map(), stored = Value::map();
    for (const Yield& yield : YIELDS) {
        // From income per minute to per second: 600 gives 10 for the alliance and 1 for each
        // member.
        const double perSecond = income.num(yield.name) / app::rules::MINUTE;
        increase.set(std::to_string(yield.alliance), perSecond);
        share.set(std::to_string(yield.member), perSecond * PART);
        stored.set(std::to_string(yield.member), waiting.integer(yield.name));
    }
    return Value::map({{"guild_icon", allianceOf(world, alliance)["icon"]},
                       {"guild_forts", strongholdsOf(world, player, true)},
                       {"demand_num", terms["guild_num"]},
                       {"demand_fight", terms["guild_fight"]},
                       {"block_max_num", terms["guild_blocks_max_num"]},
                       {"block_num", terms["guild_blocks_num"]},
                       {"block_info", strongholdsOf(world, player, false)},
                       {"res_num", std::size(YIELDS)},
                       {"res_increase", increase},
                       {"role_res_increase", share},
                       {"role_res_store", stored}});
}

void push::guild_withdraw_guild_role_res(World& world, Player& player, const Value&) {
    // Without an alliance there is nothing to read, so each amount below comes out as 0 and the
    // message still goes out.
    const Value waiting = player.alliance() == 0 ? Value() : storedFor(world, player);
    Value taken = Value::map(), goods = Value::list();
    for (const Yield& yield : YIELDS) {
        const std::int64_t amount = waiting.integer(yield.name);
        // The message names all four resources, zeros included, while the goods to give hold only
        // positive amounts.
        taken.set(yield.name, amount);
        if (amount > 0) goods.push(Value::list({static_cast<int>(Goods::Currency), yield.member, amount}));
    }
    // Starts the next span, so it has to follow storedFor(), which measures from the old time.
    // Fractions lost in rounding aren't carried over. That call has also noted the alliance, so
    // the next one keeps this time.
    player.part<Share>().since = world.now();
    give(world, player, goods);
    world.push(player, "Guild__withdraw_guild_role_res_get__s2c", taken);
    tellStatus(world, player);
}

Answer api::guild_temple_holy_land(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    Value list = Value::list();
    // Temples are kept apart from the blocks in the map's `others`, and their own record supplies
    // the status.
    for (const auto& [key, place] : worldMap(world).others.entries()) {
        if (place.integer("own") != player.alliance()) continue;
        const std::string id = key.toText();
        list.push(Value::map({{"temple_id", id},
                              {"district_id", areaOf(world, id)},
                              {"status", templeRecord(world, id)["status"]}}));
    }
    return list;
}

}  // namespace dev
