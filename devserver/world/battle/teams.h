#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/rules/team_status.h"
#include "devserver/world/world.h"
#include "engine/base/life.h"

namespace dev {

namespace TEAM_STATUS = app::rules::TEAM_STATUS;
namespace TEAM_EVENT = app::rules::TEAM_EVENT;
using app::rules::MOST_TEAMS;

struct Team {
    std::vector<std::string> cards;  // by slot, "" for an empty one; no slots: no team
    int leader = 0;                  // slot from 1
    int status = TEAM_STATUS::IDLE;
    int event = 0;      // of TEAM_EVENT
    std::string block;  // where it stands on the world map
    int area = 0;
    Value target;  // what it is after, as "team_list_detail_info" tells it; a rally's record, for one
    std::function<void()> calledBack;  // settles what it was doing when the player calls it back
    eng::Life errand;  // ends with what it is doing, and so does each clock that is bound to it
};

// By team number from 1 to MOST_TEAMS; none for any other number.
Team* teamOf(Player& player, std::int64_t number);
Value teamCards(Player& player, std::int64_t number);  // the cards of its filled slots
Team* idleTeam(Player& player, std::int64_t number);   // none where it cannot be sent out

// A team as a client asks for it: owned characters in the slots that its leader's stars open, nobody twice.
// None for any other wish; a team of nobody has no slots.
std::optional<Team> wishedTeam(const Player& player, const Value& slots, std::int64_t leader);
bool sharesCards(const std::vector<Team>& teams);  // somebody is in two of them

// Changes what a team does and tells the player.
void sendTeam(World& world, Player& player, Team& team, int status, int event, const std::string& block = {},
              Value target = {}, std::function<void()> calledBack = {});
void recallTeam(World& world, Player& player, Team& team);  // it is done and goes home
// The player calls it back: whatever it was doing ends first, as sendTeam's `calledBack` says.
void callBackTeam(World& world, Player& player, Team& team);

Value slotsOf(const Team& team);               // 0 for a team of nobody
Value teamList(World& world, Player& player);  // the form of "team_list"
void pushTeamList(World& world, Player& player);

}  // namespace dev
