// The player's teams: asked for, recalled and disbanded.
#include "devserver/world/teams.h"

#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"

namespace dev {

// Passes the client's team requests on to the shared team functions. Recalling ignores a number
// that names no team, while disbanding answers with an error unless the team is idle, then empties
// it and pushes the new list.
Answer api::team_list(World& world, Player& player, const Value&) { return teamList(world, player); }

Answer api::team_list_detail_info(World&, Player& player, const Value&) {
    Value teams = Value::list();
    for (int number = 1; number <= kMostTeams; ++number) {
        // The pointer is used unchecked, so teamOf has to know each number from 1 to kMostTeams.
        const Value& target = teamOf(player, number)->target;
        // A team without a target still gets an entry, so that the place in the list gives the
        // team's number.
        teams.push(Value::map({{"target", target.isMap() ? target : Value::map()}}));
    }
    return teams;
}

void push::team_list(World& world, Player& player, const Value&) { pushTeamList(world, player); }

void push::team_cancel_action(World& world, Player& player, const Value& body) {
    if (Team* team = teamOf(player, body.integer("team_index"))) callBackTeam(world, player, *team);
}

void push::team_delete(World& world, Player& player, const Value& body) {
    Team* team = teamOf(player, body.integer("team_index"));
    // Emptying a team that is out would wipe its status and target in the middle of its task.
    if (!team || team->status != TeamStatus::Idle)
        return pushError(world, player, "2203", "队伍正在执行任务");
    *team = {};
    pushTeamList(world, player);
}

}  // namespace dev
