/*
 * Keeps the alliances and the ways into and out of them. The records and the applicants lie in one
 * part of the world, but who belongs to an alliance is told by each player's own status, so that
 * members are found and counted by going through the players. Joining and leaving both reset the
 * player's office and bring the warnings on the client into line; founding and dissolving build
 * upon them.
 */
#include "devserver/world/alliance/alliances.h"

#include <algorithm>
#include <array>

#include "devserver/world/battle/teams.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/map/warnings.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/red_dots.h"

namespace dev {

namespace {

using namespace app::rules;

struct Alliances {
    Value byId;
    std::map<std::int64_t, std::map<std::int64_t, double>> applicants;
};

Value& records(World& world) {
    Value& alliances = world.part<Alliances>().byId;
    // None means not filled yet. An empty map, as after the last alliance is dissolved, is not
    // filled from the seed again.
    if (alliances.isNone()) {
        alliances = Value::map();
        const Value seeds = world.seed("alliances");
        for (const Value& alliance : seeds.items()) alliances.set(alliance.integer("id"), alliance);
    }
    return alliances;
}

// Who leaves the alliance takes such teams along, but none out of a battle.
bool servesAlliance(int status) {
    using namespace TEAM_STATUS;
    return std::ranges::count(
               std::array{BUILD_FLAG, MINE_DEFEND, BUILD_GUILD_RES, PICK_GUILD_RES, GA_JOIN, GA_HEJI},
               status) > 0;
}

}  // namespace

Value allianceOf(World& world, std::int64_t id) { return records(world)[id]; }

// Gives a list of its own, so that a caller can found or dissolve alliances while going through
// it.
std::vector<Value> alliances(World& world) {
    std::vector<Value> all;
    for (const auto& [id, alliance] : records(world).entries()) all.push_back(alliance);
    return all;
}

std::int64_t foundAlliance(World& world, Player& leader, Value record) {
    const std::int64_t id = world.newId();
    record.set("id", id);
    records(world).set(id, record);
    joinAlliance(world, leader, id);
    // Has to follow joining, which resets the office to that of a plain member.
    officeOf(leader).level = OFFICIAL_LEVEL::LEADER;
    return id;
}

bool mayDo(World& world, Player& member, Right right) {
    // For Right::Build and an office of level 4, this reads `level_4` in row 14.
    const std::string level = "level_" + std::to_string(officeOf(member).level);
    return member.alliance() != 0 &&
           world.table("guild_member_power")[static_cast<int>(right)].boolean(level);
}

std::vector<Player*> membersOf(const World& world, std::int64_t alliance) {
    std::vector<Player*> members;
    // Players without an alliance have 0 as theirs, so id 0 must be ruled out or it would gather
    // all of them.
    for (const auto& [id, player] : world.players())
        if (alliance != 0 && player->alliance() == alliance) members.push_back(player.get());
    return members;
}

bool isFull(const World& world, const Value& alliance) {
    return static_cast<std::int64_t>(membersOf(world, alliance.integer("id")).size()) >=
           alliance.integer("max_num");
}

Player* leaderOf(const World& world, std::int64_t alliance) {
    const auto members = membersOf(world, alliance);
    const auto leads = [](Player* member) { return officeOf(*member).level == OFFICIAL_LEVEL::LEADER; };
    const auto leader = std::ranges::find_if(members, leads);
    return leader == members.end() ? nullptr : *leader;
}

// Makes an empty entry for an alliance that has none yet. The reference holds until the alliance
// is dissolved.
std::map<std::int64_t, double>& applicantsOf(World& world, std::int64_t alliance) {
    return world.part<Alliances>().applicants[alliance];
}

void joinAlliance(World& world, Player& player, std::int64_t alliance) {
    for (auto& [id, applicants] : world.part<Alliances>().applicants) applicants.erase(player.id);
    officeOf(player) = {};
    player.status.set("guild_id", alliance);
    // Asked for once guild_id is set, so that the player already counts as a member of the new
    // alliance.
    const Value warnings = warningsFor(world, player);
    for (const Value& warning : warnings.items()) world.push(player, "Wild__guard_warning__s2c", warning);
}

void leaveAlliance(World& world, Player& player) {
    for (int number = 1; number <= MOST_TEAMS; ++number)
        if (Team& team = *teamOf(player, number); servesAlliance(team.status))
            callBackTeam(world, player, team);
    // Asked for while the player still belongs to the alliance; once guild_id is 0, it could no
    // longer be told which warnings to take back.
    const Value warnings = warningsFor(world, player);
    for (const Value& warning : warnings.items())
        world.push(player, "Wild__cancel_guard_warning__s2c",
                   Value::map({{"warning_id", Value::list({warning["warning_id"]})}}));
    // Has to come before guild_id becomes 0, or `former` would lose the alliance. Level and title
    // fall back to their defaults.
    officeOf(player) = {.former = player.alliance()};
    player.status.set("guild_id", 0);
    for (const char* redDot : {"guild_ga", "guild_donate", "guild_gift", "guild_super_gift",
                               "guild_mine_mining", "guild_mine_unlock"})
        setRedDot(world, player, redDot, 0);
}

void dissolveAlliance(World& world, std::int64_t alliance) {
    // The places go first, while the alliance still has its record and members. One found among
    // `others` is freed as a temple, any other is lost as a stronghold.
    for (const std::string& place : placesOf(world, alliance))
        worldMap(world).others.has(place) ? freeTemple(world, place) : loseStronghold(world, place);
    // The list was made before the first member leaves, so leaving does not disturb the loop.
    for (Player* member : membersOf(world, alliance)) {
        leaveAlliance(world, *member);
        tellStatus(world, *member);
    }
    world.part<Alliances>().applicants.erase(alliance);
    records(world).erase(alliance);
}

void tellStatus(World& world, const Player& player) {
    world.push(player, "Command__sync_data__s2c", Value::map({{"cmd", "check_main_town_badge"}}));
}

}  // namespace dev
