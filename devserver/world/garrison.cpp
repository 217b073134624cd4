/*
 * Keeps the list of teams that guard each place and ties it to their journeys: a team is listed
 * when sent, and taken off again through removeGuard or dismissGuards, which also recall it. The
 * lists live in one part of the world, keyed by place.
 */
#include "devserver/world/garrison.h"

#include "devserver/world/sieges.h"

namespace dev {

namespace {

struct Garrisons {
    std::map<std::string, Garrison> byPlace;
};

}  // namespace

Garrison& garrisonOf(World& world, const std::string& place) {
    return world.part<Garrisons>().byPlace[place];
}

void addGuard(World& world, Player& player, int team, const std::string& place, int status) {
    garrisonOf(world, place).guards.push_back({player.id, team, world.now()});
    // The callback captures world and player by reference, so both must outlive the journey.
    sendTeam(world, player, *teamOf(player, team), status, TEAM_EVENT::MINE_BUILD_DEFEND, place, {},
             [&world, &player, team, place] { removeGuard(world, player, team, place); });
}

void removeGuard(World& world, Player& player, int team, const std::string& place) {
    const auto removed = std::erase_if(garrisonOf(world, place).guards, [&](const Guard& guard) {
        return guard.player == player.id && guard.team == team;
    });
    // A team no longer listed is not recalled again, so repeated calls are harmless.
    if (removed == 0) return;
    recallTeam(world, player, *teamOf(player, team));
    tellPlace(world, place);
}

void dismissGuards(World& world, const std::string& place) {
    // The list is emptied before the first recall: a removeGuard triggered by a recall finds
    // nothing, and the loop runs over its own copy.
    for (const Guard& guard : std::exchange(garrisonOf(world, place).guards, {}))
        if (Player* player = world.player(guard.player))
            recallTeam(world, *player, *teamOf(*player, guard.team));
}

Value guardRecords(World& world, const std::string& place) {
    Value records = Value::list();
    for (const Guard& guard : garrisonOf(world, place).guards) {
        Player* player = world.player(guard.player);
        if (!player) continue;
        const Value cards = teamCards(*player, guard.team);
        double combat = 0;
        for (const Value& card : cards.items()) combat += card.num("combat");
        // `join_time` is the time served, not a date: since 940 at time 1000 gives 60.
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
