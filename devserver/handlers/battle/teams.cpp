// The player's teams: asked for, recalled and disbanded.
#include "devserver/world/battle/teams.h"

#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"

namespace dev {

// Shows and changes the player's numbered teams, which count from 1 to MOST_TEAMS. Requests to
// create or delete touch only idle teams, and a recall is refused during a fight. Creating and
// deleting end by pushing the new team list to the client.
Answer api::team_list(World& world, Player& player, const Value&) { return teamList(world, player); }

Answer api::team_list_detail_info(World&, Player& player, const Value&) {
    Value teams = Value::list();
    for (int number = 1; number <= MOST_TEAMS; ++number) {
        // A team without a target still gets an entry, with an empty map, so that positions in the
        // list match team numbers.
        const Value& target = teamOf(player, number)->target;
        teams.push(Value::map({{"target", target.isMap() ? target : Value::map()}}));
    }
    return teams;
}

// `arr` has the teams that differ from what the server knows: {team: its slots, team_li: the leader's,
// index}.
Answer api::team_create(World& world, Player& player, const Value& args) {
    const std::int64_t allowed = teamList(world, player).integer("maxnum");
    std::vector<Team> teams;
    // The wishes are applied to copies, so a refusal halfway leaves the real teams as they were.
    for (int number = 1; number <= MOST_TEAMS; ++number) teams.push_back(*teamOf(player, number));
    for (const Value& wish : args["arr"].items()) {
        const std::int64_t number = wish.integer("index");
        const std::optional<Team> wished = wishedTeam(player, wish["team"], wish.integer("team_li"));
        if (!wished || number < 1 || number > allowed) return wrongArguments();
        Team& team = teams[number - 1];
        if (team.status != TEAM_STATUS::IDLE) return refuse(301, "队伍正在执行任务");
        team = *wished;
    }
    // Checked only after all wishes are applied, so one request may swap a card between teams 1
    // and 2, though the card would be in both after the first wish.
    if (sharesCards(teams)) return refuse(302, "道灵已在其他队伍中");
    for (int number = 1; number <= MOST_TEAMS; ++number) *teamOf(player, number) = teams[number - 1];
    pushTeamList(world, player);
    return teamList(world, player);
}

void push::team_list(World& world, Player& player, const Value&) { pushTeamList(world, player); }

void push::team_cancel_action(World& world, Player& player, const Value& body) {
    Team* team = teamOf(player, body.integer("team_index"));
    if (team && team->status == TEAM_STATUS::FIGHT)
        return pushError(world, player, "2202", "战斗中的队伍无法召回");
    // A number without a team is passed over silently.
    if (team) callBackTeam(world, player, *team);
}

void push::team_delete(World& world, Player& player, const Value& body) {
    Team* team = teamOf(player, body.integer("team_index"));
    if (!team || team->status != TEAM_STATUS::IDLE)
        return pushError(world, player, "2203", "队伍正在执行任务");
    *team = {};
    pushTeamList(world, player);
}

}  // namespace dev
