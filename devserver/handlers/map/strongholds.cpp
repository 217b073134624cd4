// The flags and forts that alliances build on the map, and the garrisons of all its places.
#include "devserver/handlers/map/strongholds.h"

#include "app/rules/common_rows.h"
#include "app/rules/place_status.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/garrison.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/map/world_map.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

using namespace app::rules;

// Handles what alliances do with places on the map: raising, repairing and tearing down
// strongholds, and manning garrisons. Each order checks who holds the place, then the player's
// rank, team or means where they matter, and changes the world only after that. Records come in
// two kinds, which holderOf() hides: those among the map's others name their holder under "own",
// the alliances' own buildings under "guild_id". The refusals are shared with the check made
// before an action, so both give the same reasons.
std::int64_t holderOf(World& world, const std::string& place) {
    const Value& record = worldMap(world).at(place);
    return record.integer(worldMap(world).others.has(place) ? "own" : "guild_id");
}

// The test for 0 comes first because a place without a holder also has 0, and a player without an
// alliance would otherwise seem to hold it.
bool holds(World& world, const Player& player, const std::string& place) {
    return player.alliance() != 0 && holderOf(world, place) == player.alliance();
}

// A garrison is full by its characters, as its window counts them.
bool garrisonIsFull(World& world, const std::string& place) {
    // Picks the row with the limit: 901 for a fort, 801 for other places, temples included.
    const char* const kind = worldMap(world).at(place).integer("is_fort") == 1 ? "901" : "801";
    std::int64_t cards = 0;
    // Guards whose player can't be found add nothing to the count.
    for (const Guard& guard : garrisonOf(world, place).guards)
        if (Player* player = world.player(guard.player))
            cards += static_cast<std::int64_t>(teamCards(*player, guard.team).size());
    // The size of the team that wants to join isn't considered. With a limit of 15, three teams of
    // five are full, but at 14 another whole team may enter and go past the limit.
    return cards >= world.table("temple_base")[kind].integer("battle_num");
}

// Holding the place is checked first, so outsiders don't learn whether the garrison is full.
std::string refusalToJoin(World& world, const Player& player, const std::string& place) {
    if (!holds(world, player, place)) return "只能驻守本仙门的地点";
    return garrisonIsFull(world, place) ? "驻守队伍已满" : "";
}

void join(World& world, Player& player, const std::string& place, std::int64_t team) {
    std::string refusal = refusalToJoin(world, player, place);
    // The team is looked at last, once the place itself has no objection.
    if (refusal.empty() && !idleTeam(player, team)) refusal = "队伍不可用";
    if (!refusal.empty()) return pushError(world, player, "4027", refusal);
    // Guards of a stronghold with status 2 are marked as building it. At places among the others
    // the same number doesn't count, and the team simply defends.
    const bool builds =
        worldMap(world).at(place).integer("status") == 2 && !worldMap(world).others.has(place);
    addGuard(world, player, static_cast<int>(team), place,
             builds ? TEAM_STATUS::BUILD_FLAG : TEAM_STATUS::MINE_DEFEND);
    // Comes after the guard is added, so that what is told includes him.
    tellPlace(world, place);
}

void leave(World& world, Player& player, const std::string& place, std::int64_t team) {
    // Asks only whether this team is in the garrison and not who holds the place, so a team can
    // still leave if the place has changed hands.
    if (garrisonOf(world, place).has(player.id, team))
        removeGuard(world, player, static_cast<int>(team), place);
}

}  // namespace

Answer api::list_block_building(World& world, Player& player, const Value& args) {
    const std::string block = args.text("block_id");
    if (!isOnMap(block)) return wrongArguments();
    const Value& place = worldMap(world).at(block);
    Value record = strongholdRecord(world, player, block);
    // The upper limit isn't taken from the record but worked out from the holding alliance and the
    // kind of building, then added for this answer.
    record.set("durability_max",
               mostDurability(world, place.integer("guild_id"), place.integer("is_fort") == 1));
    return record;
}

std::string refusalOfPlace(World& world, Player& player, const Value& args) {
    const std::string place = args.text("block_id");
    // Every action other than building is treated as joining a garrison, so the caller has to sort
    // out unknown ones beforehand.
    if (args.text("action") == "block_building")
        return refusalToBuild(world, player, place, args.integer("is_fort") == 1);
    return refusalToJoin(world, player, place);
}

void push::wild_block_building(World& world, Player& player, const Value& body) {
    const std::string block = body.text("block_id");
    const bool fort = body.integer("is_fort") == 1;
    std::string refusal = refusalToBuild(world, player, block, fort);
    // As in join(), the place is judged before the team, and the first reason found is the one
    // sent.
    if (refusal.empty() && !idleTeam(player, body.integer("team_index"))) refusal = "队伍不可用";
    if (!refusal.empty()) return pushError(world, player, "4030", refusal);
    startStronghold(world, player, body.integer("team_index"), block, fort);
}

void push::wild_tear_down_block_building(World& world, Player& player, const Value& body) {
    const std::string block = body.text("block_id");
    // The rank alone isn't enough: the leader's alliance must be the one that holds this block.
    if (!holds(world, player, block) || officeOf(player).level != OFFICIAL_LEVEL::LEADER)
        return pushError(world, player, "4031", "只有掌门可以拆除");
    loseStronghold(world, block);
}

void push::wild_start_repair_building(World& world, Player& player, const Value& body) {
    const std::string block = body.text("block_id");
    const bool byAlliance = body.boolean("is_officer");
    // Just a burning building of the player's own alliance can be repaired; other requests end
    // here without a message.
    if (!holds(world, player, block) || worldMap(world).at(block).integer("status") != BUILD_STATUS::Burning)
        return;
    // The rank matters only when the repair is asked for as an officer. A member repairing in his
    // own name passes this line.
    if (byAlliance && officeOf(player).level < OFFICIAL_LEVEL::OFFICIAL)
        return pushError(world, player, "4032", "权限不足");
    // The cell holds entries separated by commas but without the outer brackets, which are added
    // to make it one JSON list: [1,2,3],[4,5,6] becomes a list of two prices.
    const Value prices = *eng::parseJson(
        "[" + world.table("guild_common")[app::rules::GUILD_COMMON::REPAIR_COSTS].text("common") + "]");
    // The first price is for a repair as an officer, the second for one as a member.
    const Value price = Value::list({prices[byAlliance ? 0 : 1]});
    // Nothing is recorded or repaired until the payment has gone through.
    if (!pay(world, player, price)) return pushError(world, player, "4032", "资源不足");
    recordSpending(world, player, price, "修复了",
                   worldMap(world).at(block).integer("is_fort") == 1 ? "堡垒" : "界碑");
    repairStronghold(world, block);
    tellStatus(world, player);
}

void push::wild_join_building(World& world, Player& player, const Value& body) {
    join(world, player, body.text("block_id"), body.integer("team_index"));
}
void push::wild_leave_building(World& world, Player& player, const Value& body) {
    leave(world, player, body.text("block_id"), body.integer("team_index"));
}
// Temples share the garrison rules of strongholds; the request merely names the place under
// temple_id instead of block_id.
void push::wild_join_temple(World& world, Player& player, const Value& body) {
    join(world, player, body.text("temple_id"), body.integer("team_index"));
}
void push::wild_leave_temple(World& world, Player& player, const Value& body) {
    leave(world, player, body.text("temple_id"), body.integer("team_index"));
}

// The head of the garrison and the alliance's officials wish for races.
void push::wild_suggest_country(World& world, Player& player, const Value& body) {
    const std::string place = body.text("block_id");
    Garrison& garrison = garrisonOf(world, place);
    // The guard who stands first in the list is the head, so an empty garrison has none and the
    // wish is left to officials.
    const bool heads = !garrison.guards.empty() && garrison.guards.front().player == player.id;
    if (!holds(world, player, place) || (!heads && officeOf(player).level < OFFICIAL_LEVEL::OFFICIAL)) return;
    // Keeps at most four bytes of the text. A shorter one is stored whole, and an empty one clears
    // the wish.
    garrison.suggested = body.text("suggest_cnt").substr(0, 4);
    tellPlace(world, place);
}

}  // namespace dev
