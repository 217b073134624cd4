// The treasure mines in the hall of an alliance.
#include "devserver/world/alliance/treasure.h"

#include "devserver/handlers/push.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/goods/goods.h"

namespace dev {

namespace {

using namespace app::rules;

// The push handlers return no answer, so a refusal goes out as an error push. Returning this void
// call lets them refuse and stop in one statement.
void refuseTreasure(World& world, const Player& player, std::string_view text) {
    pushError(world, player, "5007", text);
}

// Each member has one team at the mine.
void join(World& world, Player& player, std::int64_t number, bool mines) {
    if (player.alliance() == 0) return refuseTreasure(world, player, "尚未加入仙门");
    const Treasure& treasure = treasureOf(world, player.alliance());
    // mines tells which request came: false to help build, true to mine. It must match whether the
    // treasure stands, so a request to build that arrives after completion is refused.
    if (treasure.id == 0 || treasure.stands != mines) return refuseTreasure(world, player, "宝藏状态已变化");
    const Team* team = idleTeam(player, number);
    // The search by player id is what holds a member to one team.
    if (!team || treasure.find(player.id)) return refuseTreasure(world, player, "队伍不可用");
    // Room is limited only while building. team has been checked above, so it can be dereferenced
    // here.
    if (!mines && !hasRoomFor(world, treasure, *team)) return refuseTreasure(world, player, "建造队伍已满");
    joinTreasure(world, player, static_cast<int>(number));
}

// An empty text means that the treasure may be started. Membership is tested first because the
// later checks look things up by alliance.
std::string refusalToStart(World& world, Player& player, std::int64_t id, std::int64_t team) {
    if (player.alliance() == 0 || officeOf(player).level < OFFICIAL_LEVEL::OFFICIAL) return "权限不足";
    if (!world.table("guild_mine")[id].isMap()) return "宝藏不存在";
    if (treasureOf(world, player.alliance()).id != 0) return "已有进行中的宝藏";
    if (!canBuildTreasure(world, player.alliance(), id)) return "建造条件不足";
    return idleTeam(player, team) ? "" : "队伍不可用";
}

void leave(World& world, Player& player) {
    // Without an alliance there is nothing to leave, and the request is dropped without an error.
    if (player.alliance() != 0) leaveTreasure(world, player);
}

}  // namespace

void push::guildmine_enter_guild_mine(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return refuseTreasure(world, player, "尚未加入仙门");
    player.part<TreasureVisit>().looks = true;
    world.push(player, "GuildMine__map_data__s2c",
               Value::map({{"guild_mine_data", treasureRecords(world, player.alliance())}}));
}

void push::guildmine_leave_guild_mine(World&, Player& player, const Value&) {
    // Doesn't ask for an alliance, so the flag is also cleared for a player who has left theirs
    // while looking.
    player.part<TreasureVisit>().looks = false;
}

void push::guildmine_start_building_guild_mine(World& world, Player& player, const Value& body) {
    const std::int64_t id = body.integer("config_id"), team = body.integer("team_index");
    if (const std::string refusal = refusalToStart(world, player, id, team); !refusal.empty())
        return refuseTreasure(world, player, refusal);
    // Payment is the last condition, after refusalToStart has passed, so a refused start never
    // costs anything.
    if (!pay(world, player, world.table("guild_mine")[id]["cost"]))
        return refuseTreasure(world, player, "仙门积分不足");
    startTreasure(world, player, static_cast<int>(team), static_cast<int>(id));
}

void push::guildmine_join_guild_mine_building(World& world, Player& player, const Value& body) {
    join(world, player, body.integer("team_index"), false);
}
void push::guildmine_join_mining(World& world, Player& player, const Value& body) {
    join(world, player, body.integer("team_index"), true);
}
void push::guildmine_leave_guild_mine_building(World& world, Player& player, const Value&) {
    leave(world, player);
}
void push::guildmine_leave_mining(World& world, Player& player, const Value&) { leave(world, player); }

void push::guildmine_tear_down_guild_mine(World& world, Player& player, const Value& body) {
    // Demands exactly the leader's level, where starting a treasure takes any level from official
    // upwards.
    if (player.alliance() == 0 || officeOf(player).level != OFFICIAL_LEVEL::LEADER)
        return refuseTreasure(world, player, "只有掌门可以拆除");
    const Treasure& treasure = treasureOf(world, player.alliance());
    // The id must name the present treasure, so a late request can't end a different one. The test
    // for 0 keeps a request with id 0 from matching when there is none. A mismatch is ignored
    // silently.
    if (treasure.id != 0 && treasure.id == body.integer("config_id")) endTreasure(world, player.alliance());
}

}  // namespace dev
