#pragma once

#include <optional>
#include <string>
#include <vector>

#include "devserver/world/world.h"

namespace dev {

// What a team is doing, and what it was sent for, by the numbers of the client.
enum class TeamStatus {
    Idle = 0,
    Fighting = 1,
    Picking = 2,
    Guarding = 3,
    Rally = 4,
    Building = 5,
    GuardingBuilding = 6,
    BuildingTreasure = 7,
    MiningTreasure = 8,
    GatheringRune = 9,
    JoinedRally = 10,
    GatheringRally = 11
};

struct Team {
    std::vector<std::string> cards;  // by slot, "" for an empty one; no slots: no team
    int leader = 0;                  // slot from 1
    TeamStatus status = TeamStatus::Idle;
    int event = 0;
    std::string block;  // where it stands on the world map
    int area = 0;
    Value target;  // what it is after, as "team_list_detail_info" tells it; a rally's record, for one
    std::function<void()> calledBack;  // settles what it was doing when the player calls it back
};

constexpr int MOST_TEAMS = 5;

// By team number from 1 to MOST_TEAMS; none for any other number.
Team* teamOf(Player& player, std::int64_t number);
Value teamCards(Player& player, std::int64_t number);  // the cards of its filled slots
Team* idleTeam(Player& player, std::int64_t number);   // none where it cannot be sent out

// A team as a client asks for it: owned characters in the slots that its leader's stars open, nobody twice.
// None for any other wish; a team of nobody has no slots.
std::optional<Team> wishedTeam(const Player& player, const Value& slots, std::int64_t leader);
bool sharesCards(const std::vector<Team>& teams);  // somebody is in two of them

// Changes what a team does and tells the player.
void sendTeam(World& world, Player& player, Team& team, TeamStatus status, int event,
              const std::string& block = {}, Value target = {}, std::function<void()> calledBack = {});
void recallTeam(World& world, Player& player, Team& team);  // it is done and goes home
// The player calls it back: whatever it was doing ends first, as sendTeam's `calledBack` says.
void callBackTeam(World& world, Player& player, Team& team);

Value slotsOf(const Team& team);               // 0 for a team of nobody
Value teamList(World& world, Player& player);  // the form of "team_list"
void pushTeamList(World& world, Player& player);

}  // namespace dev
