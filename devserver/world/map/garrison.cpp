/*
 * Keeps the list of teams at each place of the map and sends them there and home again. addGuard
 * enters a team and gives sendTeam a callback to removeGuard; dismissGuards clears a whole place.
 * Both ways out end in sendHome, which pays for building time and recalls the team. The lists live
 * in the world's Garrisons part.
 */
#include "devserver/world/map/garrison.h"

#include "app/rules/currencies.h"
#include "devserver/world/alliance/building_points.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/rewards.h"

namespace dev {

namespace {

struct Garrisons {
    std::map<std::string, Garrison> byPlace;
};

// Who has built is paid for that time, also who leaves before the end.
void sendHome(World& world, const Guard& guard) {
    Player* player = world.player(guard.player);
    if (!player) return;
    Team& team = *teamOf(*player, guard.team);
    // Status and pay are read before recallTeam, which ends the errand that they depend on.
    const double earned =
        team.status == TEAM_STATUS::BUILD_FLAG ? payForBuilding(world, *player, guard.since) : 0;
    recallTeam(world, *player, team);
    if (earned > 0) sendRewards(world, *player, listOf(Goods::Currency, app::rules::PERSONAL_POINTS, earned));
}

}  // namespace

Garrison& garrisonOf(World& world, const std::string& place) {
    // The first question about a place creates an empty garrison for it.
    return world.part<Garrisons>().byPlace[place];
}

void addGuard(World& world, Player& player, int team, const std::string& place, int status) {
    // Teams are added at the end, so the list stays in order of arrival and its first one remains
    // the head.
    garrisonOf(world, place).guards.push_back({player.id, team, world.now()});
    sendTeam(world, player, *teamOf(player, team), status, TEAM_EVENT::MINE_BUILD_DEFEND, place, {},
             [&world, &player, team, place] { removeGuard(world, player, team, place); });
}

void removeGuard(World& world, Player& player, int team, const std::string& place) {
    auto& guards = garrisonOf(world, place).guards;
    const auto found = std::ranges::find_if(
        guards, [&](const Guard& guard) { return guard.player == player.id && guard.team == team; });
    if (found == guards.end()) return;
    // A copy, because erasing the entry would leave `found` pointing at nothing usable. The team
    // is off the list before it is sent home.
    const Guard guard = *found;
    guards.erase(found);
    sendHome(world, guard);
    tellPlace(world, place);
}

void dismissGuards(World& world, const std::string& place) {
    // The list is emptied before the first team leaves, so the loop runs over its own copy and a
    // removeGuard called meanwhile finds nothing.
    for (const Guard& guard : std::exchange(garrisonOf(world, place).guards, {})) sendHome(world, guard);
}

Value guardRecords(World& world, const std::string& place) {
    Value records = Value::list();
    for (const Guard& guard : garrisonOf(world, place).guards) {
        Player* player = world.player(guard.player);
        if (!player) continue;
        const Value cards = teamCards(*player, guard.team);
        double combat = 0;
        for (const Value& card : cards.items()) combat += card.num("combat");
        // `join_time` is the time spent here, not a moment: a team that came at 100 shows 60 at
        // 160.9.
        records.push(Value::map({{"role_id", player->id},
                                 {"role_name", player->status["nickname"]},
                                 {"index", guard.team},
                                 {"team_fight", combat},
                                 {"queue", cards},
                                 {"join_time", static_cast<std::int64_t>(world.now() - guard.since)}}));
    }
    return records;
}

}  // namespace dev
