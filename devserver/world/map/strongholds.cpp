/*
 * Carries an alliance's building on a map block through its life: built by the teams that guard
 * it, whole, burning after a lost siege, repaired, or gone. Holder and status stand in the block's
 * record on the world map, while durability is kept here as an amount at a moment plus a rate. No
 * loop counts it up or down: durabilityNow works it out on demand, and setPace plans one call for
 * the moment when it would be full or used up. That call leads to finish or to loseStronghold,
 * which write the new status through changeLand and so bring the alliance's links up to date.
 */
#include "devserver/world/map/strongholds.h"

#include <cmath>

#include "app/rules/common_rows.h"
#include "app/rules/place_status.h"
#include "devserver/world/alliance/building_points.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/garrison.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/place_letters.h"
#include "devserver/world/map/territory.h"
#include "devserver/world/map/world_map.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

using app::rules::Measure;
namespace BUILD_STATUS = app::rules::BUILD_STATUS;
namespace IDOL_TYPE = app::rules::IDOL_TYPE;

// Entries come into being in strongholdOn or startStronghold and go in loseStronghold. A std::map
// leaves references to other entries valid when one is added or erased, and strongholdOn hands out
// such references.
struct Strongholds {
    std::map<std::string, Stronghold> byBlock;
};

int typeOf(bool fort) { return fort ? IDOL_TYPE::Fortress_9 : IDOL_TYPE::NormalStatue_8; }
const Value& kindOf(World& world, bool fort) { return world.table("temple_type")[typeOf(fort)]; }

// The statuses are compared by order as well as by equality: whatever is below Guild counts as
// unfinished in takeBlock, the rest as a finished building.
std::int64_t statusOf(World& world, const std::string& block) {
    return worldMap(world).at(block).integer("status");
}
bool isFort(World& world, const std::string& block) {
    return worldMap(world).at(block).integer("is_fort") == 1;
}

// The holder's bonuses count, so this has to be asked while the record still names the holder.
double mostDurabilityOn(World& world, const std::string& block) {
    return mostDurability(world, worldMap(world).at(block).integer("guild_id"), isFort(world, block));
}

// Held ones that nobody has touched since the server's start are whole.
Stronghold& strongholdOn(World& world, const std::string& block) {
    auto& all = world.part<Strongholds>().byBlock;
    if (const auto known = all.find(block); known != all.end()) return known->second;
    Stronghold& stronghold = all[block];
    stronghold.since = world.now();
    const std::int64_t status = statusOf(world, block);
    // Unfinished blocks keep the 0 of a new entry.
    if (status >= BUILD_STATUS::Guild) stronghold.durability = mostDurabilityOn(world, block);
    if (status == BUILD_STATUS::Burning)
        stronghold.perSecond = -kindOf(world, isFort(world, block)).num("burning");
    return stronghold;
}

// Takes the stored amount and adds the rate times the seconds since then, cut to the range from 0
// to the maximum. With 400 at `since`, 5 a second and a maximum of 500, it gives 450 after ten
// seconds and 500 after thirty.
double durabilityNow(World& world, const std::string& block) {
    const Stronghold& stronghold = strongholdOn(world, block);
    // A whole building follows the present maximum, not the stored amount, which may date from
    // before a change in the alliance's bonuses.
    if (statusOf(world, block) == BUILD_STATUS::Guild) return mostDurabilityOn(world, block);
    return std::clamp(stronghold.durability + stronghold.perSecond * (world.now() - stronghold.since), 0.0,
                      mostDurabilityOn(world, block));
}

// The player's points of the day, with those of the present work here.
double buildingPointsOf(World& world, Player& player, const std::string& block) {
    double points = paidForBuilding(world, player);
    if (statusOf(world, block) != BUILD_STATUS::Building) return points;
    // Work that still goes on is added from the moment each of the player's guards began; several
    // teams of one player add up.
    for (const Guard& guard : garrisonOf(world, block).guards)
        if (guard.player == player.id) points += earnedByBuilding(world, player, guard.since);
    return points;
}

// From now on its alliance gets more or less.
void changeLand(World& world, const std::string& block, const Value& fields) {
    // The holder is read before the block changes, because the new fields may name nobody, and it
    // is the former holder whose links need another look. linkTerritory has to follow changeBlock,
    // since it gathers the land from the map.
    const std::int64_t holder = worldMap(world).at(block).integer("guild_id");
    landChanges(world, holder);
    changeBlock(world, block, fields);
    linkTerritory(world, holder);
    tellVisitors(world, block);
    tellStrongholdVisitors(world, block);
}

// Reached when a rising durability is full, after building and after repairing alike. The feat,
// the dismissal of the builders and the removal of "builder" belong to the first case only, so the
// status is tested before changeLand overwrites it.
void finish(World& world, const std::string& block) {
    if (statusOf(world, block) == BUILD_STATUS::Building) {
        if (!isFort(world, block))
            countFeat(world, Feat::LIGHT_FLAG, worldMap(world).at(block).integer("guild_id"));
        dismissGuards(world, block);
        Value(worldMap(world).blocks[block]).erase("builder");
    }
    // The amount and the rate are settled before changeLand, which already sends the building's
    // record to those who look at it.
    Stronghold& stronghold = strongholdOn(world, block);
    stronghold.durability = mostDurabilityOn(world, block);
    stronghold.perSecond = 0;
    changeLand(world, block, Value::map({{"status", BUILD_STATUS::Guild}}));
}

// From now on it grows or shrinks by so much a second, until it is whole or gone.
void setPace(World& world, const std::string& block, double perSecond) {
    // The amount so far must be worked out with the old rate and the old moment, so durabilityNow
    // comes before both are overwritten. Otherwise the progress since the last change would be
    // lost.
    Stronghold& stronghold = strongholdOn(world, block);
    stronghold.durability = durabilityNow(world, block);
    stronghold.since = world.now();
    stronghold.perSecond = perSecond;
    // An end planned for the former pace must not come any more; the new one is bound below.
    stronghold.pace.renew();
    // Without a rate there is no end to plan. That is how a building stands still when its last
    // builder has left.
    if (perSecond == 0) return;
    // The way is what is missing when it rises and what is left when it falls. At 400 of 1000, a
    // rate of 20 ends after 600 / 20 = 30 seconds and a rate of -5 after 400 / 5 = 80.
    const double way =
        perSecond > 0 ? mostDurabilityOn(world, block) - stronghold.durability : stronghold.durability;
    // The block is looked up anew when the time comes, so no reference to the entry is kept. The
    // letter goes out before loseStronghold, which clears both the holder and the entry with
    // `burntBy`.
    const auto end = [&world, block, rises = perSecond > 0] {
        if (rises) return finish(world, block);
        tellOfPlace(world, worldMap(world).at(block).integer("guild_id"),
                    EMSG_SUB_CAT::ALLIANCE_BUILD_BE_ATTACKED, block,
                    world.player(strongholdOn(world, block).burntBy));
        loseStronghold(world, block);
    };
    world.time.at(world.now() + way / std::abs(perSecond), stronghold.pace.bind(end));
}

// The number of rows of one type in the cost table is also the basic limit for that type.
std::int64_t countRows(World& world, bool fort) {
    std::int64_t count = 0;
    for (const std::string& id : world.table("guild_statue_cost").keys())
        count += world.table("guild_statue_cost")[id].integer("type") == typeOf(fort);
    return count;
}

// Bonuses raise or lower the limit of flags only, and a broken result is cut down: 12.6 allows 12.
std::int64_t limit(World& world, std::int64_t alliance, bool fort) {
    const auto rows = static_cast<double>(countRows(world, fort));
    return static_cast<std::int64_t>(fort ? rows : changedForAll(world, alliance, Measure::Flags, rows));
}

// Those that an alliance may have beyond the table cost as much as its last one.
const Value& rowOfNext(World& world, std::int64_t alliance, bool fort) {
    // With 20 rows and 22 flags held, min(23, 20) picks the row whose key ends in "_20".
    const std::int64_t next = std::min(countStrongholds(world, alliance, fort) + 1, countRows(world, fort));
    return world.table("guild_statue_cost")[std::to_string(typeOf(fort)) + "_" + std::to_string(next)];
}

// Seconds that one team needs to build it.
double buildingSeconds(World& world, std::int64_t alliance, bool fort) {
    const double seconds = kindOf(world, fort).num("endtime");
    return fort ? seconds : changedForAll(world, alliance, Measure::FlagSeconds, seconds);
}

// Adds up every character of every member, not just those in teams.
double combatOf(World& world, std::int64_t alliance) {
    double combat = 0;
    for (const Player* member : membersOf(world, alliance))
        for (const auto& [id, character] : member->characters.entries())
            combat += character["total_fight"].num("total");
    return combat;
}

// As the client reads it: each with whether there is enough.
std::string costText(World& world, Player& player, const Value& costs) {
    // A cost of 500 of which the alliance or player owns 300 gets 0 as its fourth element; exactly
    // 500 is enough and gets 1.
    Value list = Value::list();
    for (const Value& cost : costs.items())
        list.push(
            Value::list({cost[0], cost[1], cost[2], owned(world, player, cost) >= cost[2].num() ? 1 : 0}));
    return eng::writeJson(list);
}

}  // namespace

// Rounded down to a whole number, so 1050.7 becomes 1050. Both kinds of building profit from the
// alliance's bonuses.
double mostDurability(World& world, std::int64_t alliance, bool fort) {
    return std::floor(
        changedForAll(world, alliance, Measure::Durability, kindOf(world, fort).num("durability")));
}

// A fort counts from the start of its building, since startStronghold writes `is_fort` and the
// holder at once. So the limit and the price of the next one take unfinished forts into account.
std::int64_t countStrongholds(World& world, std::int64_t alliance, bool fort) {
    if (!fort) return countBlocksOf(world, alliance);
    std::int64_t count = 0;
    for (const auto& [id, block] : worldMap(world).blocks.entries())
        count += block.integer("guild_id") == alliance && block.integer("is_fort") == 1;
    return count;
}

Value priceOfStronghold(World& world, std::int64_t alliance, bool fort) {
    if (fort) return rowOfNext(world, alliance, fort)["cost"];
    // Setting a field through a copied Value reaches the original, as the loop below relies on.
    // Without the clone the discount would be written into the table and apply again at each call.
    const Value price = rowOfNext(world, alliance, fort)["cost"].clone();
    for (Value cost : price.items())
        cost.set(2, std::ceil(changedForAll(world, alliance, Measure::FlagPrice, cost[2].num())));
    return price;
}

// Gives the first reason that applies. Membership comes first because the later checks work with
// the alliance's number.
std::string refusalToBuild(World& world, Player& player, const std::string& block, bool fort) {
    const std::int64_t alliance = player.alliance();
    if (alliance == 0) return "请先加入仙门";
    if (!mayDo(world, player, Right::Build)) return "你在仙门中的等级不足";
    if (statusOf(world, block) != BUILD_STATUS::None) return "该地块无法建造";
    if (countStrongholds(world, alliance, fort) >= limit(world, alliance, fort))
        return fort ? "堡垒数量已达上限" : "界碑数量已达上限";
    // The first element is the number of members needed, the second their joint combat strength.
    const Value& needed = rowOfNext(world, alliance, fort)["unlock"];
    if (static_cast<std::int64_t>(membersOf(world, alliance).size()) < needed[0].integer() ||
        combatOf(world, alliance) < needed[1].num())
        return "仙门尚未达到建造条件";
    // Checks the same price that startStronghold will take, with the bonuses for flags included.
    return affordable(world, player, priceOfStronghold(world, alliance, fort)) ? "" : "仙门资源不足";
}

// Expects that refusalToBuild has found nothing, for it checks neither the block nor the goods
// itself.
void startStronghold(World& world, Player& player, int team, const std::string& block, bool fort) {
    // Worked out before the block changes hands: afterwards the new building would be counted, and
    // the price would be that of the one after it.
    const Value price = priceOfStronghold(world, player.alliance(), fort);
    pay(world, player, price);
    recordSpending(world, player, price, "建造了", fort ? "堡垒" : "界碑");
    Value fields = heldBy(world, player.alliance());
    fields.merge(Value::map(
        {{"status", BUILD_STATUS::Building}, {"is_fort", fort ? 1 : 0}, {"builder", player.alliance()}}));
    // A whole new entry, so that durability, cooldown and `burntBy` of an earlier building don't
    // carry over.
    world.part<Strongholds>().byBlock[block] = {.since = world.now()};
    changeBlock(world, block, fields);
    // The team has to be among the guards before guardsChanged counts the hands, or the pace would
    // be 0.
    addGuard(world, player, team, block, TEAM_STATUS::BUILD_FLAG);
    guardsChanged(world, block);
    // Those who look at the building have been told by guardsChanged already.
    tellVisitors(world, block);
}

// Sets the pace anew from the number of guards while the block is being built; in other states
// guards don't alter it. With a maximum of 1200 and 600 seconds for one team, three teams build 3
// * 1200 / 600 = 6 a second and need 200 seconds.
void guardsChanged(World& world, const std::string& block) {
    if (statusOf(world, block) == BUILD_STATUS::Building) {
        const bool fort = isFort(world, block);
        const auto hands = static_cast<double>(garrisonOf(world, block).guards.size());
        const std::int64_t alliance = worldMap(world).at(block).integer("guild_id");
        setPace(world, block,
                hands * mostDurabilityOn(world, block) / buildingSeconds(world, alliance, fort));
    }
    tellStrongholdVisitors(world, block);
}

// The entry is erased, so references from strongholdOn must not be used after this call. The
// holder stays in the record until changeLand, which needs it to find whose territory shrinks.
void loseStronghold(World& world, const std::string& block) {
    dismissGuards(world, block);
    world.part<Strongholds>().byBlock.erase(block);
    if (Value place = worldMap(world).blocks[block]; place.isMap()) place.erase("builder");
    Value fields = heldBy(world, 0);
    fields.merge(
        Value::map({{"status", BUILD_STATUS::None}, {"is_fort", 0}, {"is_linked", 0}, {"guild_num", 0}}));
    changeLand(world, block, fields);
}

// Continues from the durability that the fire has left, and finish makes the block whole again at
// the end. The cooldown is stored as a moment: a table text of 3600 means an hour from now.
void repairStronghold(World& world, const std::string& block) {
    constexpr int COOLDOWN = 22;
    setPace(world, block, kindOf(world, isFort(world, block)).num("repair"));
    strongholdOn(world, block).repairCooldown =
        world.now() + Value(world.table("guild_common")[COOLDOWN].text("common")).num();
    changeBlock(world, block, Value::map({{"status", BUILD_STATUS::Repairing}}));
    tellVisitors(world, block);
    tellStrongholdVisitors(world, block);
}

void takeBlock(World& world, const std::string& block, const Player* by) {
    const std::int64_t holder = worldMap(world).at(block).integer("guild_id");
    // This covers a block where nothing was built as well as one still being built; neither can
    // burn, so it is free at once.
    if (statusOf(world, block) < BUILD_STATUS::Guild) {
        tellOfPlace(world, holder, PLACE_MAIL::UNFINISHED_DESTROYED, block, by);
        return loseStronghold(world, block);
    }
    dismissGuards(world, block);
    strongholdOn(world, block).burntBy = by ? by->id : 0;
    // The pace is set while the status is still the old one. For a whole building durabilityNow
    // then starts the fire from the present maximum. One that burns already goes on from what is
    // left.
    setPace(world, block, -kindOf(world, isFort(world, block)).num("burning"));
    changeLand(world, block, Value::map({{"status", BUILD_STATUS::Burning}}));
}

Value buildingTerms(World& world, std::int64_t alliance) {
    const Value& needed = rowOfNext(world, alliance, true)["unlock"];
    return Value::map({{"guild_blocks_num", countStrongholds(world, alliance, false)},
                       {"guild_blocks_max_num", limit(world, alliance, false)},
                       {"guild_forts_num", countStrongholds(world, alliance, true)},
                       {"guild_forts_max_num", limit(world, alliance, true)},
                       {"guild_num", membersOf(world, alliance).size()},
                       {"guild_num_demand", needed[0].integer()},
                       {"guild_fight", combatOf(world, alliance)},
                       {"guild_fight_demand", needed[1].num()}});
}

// Mixes two alliances: durability, speed and siege belong to the holder of the block, while terms,
// costs, office and points are those of the player who looks.
Value strongholdRecord(World& world, Player& player, const std::string& block) {
    const std::int64_t alliance = player.alliance();
    const Value& place = worldMap(world).at(block);
    Value record = heldBy(world, place.integer("guild_id"));
    record.merge(siegeFields(world, block));
    const Stronghold& stronghold = strongholdOn(world, block);
    const double durability = durabilityNow(world, block), pace = stronghold.perSecond;
    const bool fort = place.integer("is_fort") == 1;
    // What one team would need where nobody builds.
    const double most = mostDurabilityOn(world, block);
    const double hand = most / buildingSeconds(world, place.integer("guild_id"), fort);
    const bool rises = place.integer("status") == BUILD_STATUS::Building;
    record.merge(buildingTerms(world, alliance));
    // While nobody builds the pace is 0, and the speed of one team stands in to avoid a division
    // by zero. With 900 missing and 2 a second for one team, the client reads 450 seconds. Outside
    // of building it is 0.
    const double left = rises ? (most - durability) / (pace > 0 ? pace : hand) : 0;
    record.merge(Value::map(
        {{"block_id", block},
         {"status", place.integer("status")},
         {"is_fort", place.integer("is_fort")},
         {"is_linked", place.integer("is_linked")},
         {"role_guild_icon", allianceOf(world, alliance).text("icon")},
         {"role_guild_level", alliance == 0 ? 0 : officeOf(player).level},
         {"durability", durability},
         {"building_speed", pace},
         {"building_left_time", std::ceil(left)},
         {"build_repair_cd", std::ceil(stronghold.repairCooldown)},
         {"daily_building_coin", buildingPointsOf(world, player, block)},
         {"member_data", guardRecords(world, block)},
         {"suggest_cnt", garrisonOf(world, block).suggested},
         {"building_block_cost", costText(world, player, priceOfStronghold(world, alliance, false))},
         {"building_fort_cost", costText(world, player, priceOfStronghold(world, alliance, true))}}));
    return record;
}

// The record is made anew for each visitor because it holds that player's own points, costs and
// office.
void tellStrongholdVisitors(World& world, const std::string& block) {
    for (const auto& [id, player] : world.players())
        if (player->part<BlockVisit>().block == block)
            world.push(*player, "Wild__block_building_data__s2c",
                       Value::map({{"wild_block_building_data", strongholdRecord(world, *player, block)}}));
}

}  // namespace dev
