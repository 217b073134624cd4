#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/rules/team_status.h"

namespace app {

// One of the player's teams.
struct Team {
    static constexpr const char* CLOSED_SLOT = "-1";

    int index = 0;                   // its number, from 1
    std::vector<std::string> queue;  // character ids by slot, "" where one is free; empty: there is no team
    int leader = 0;                  // the leader's slot, from 1; 0: none
    int status = 0;                  // what screens show, one of TEAM_STATUS 0 to 5
    int _status = 0;                 // what the server says, one of TEAM_STATUS
    Value event_info;  // what it was sent for: event_type, map_id (the block it stands on), district_id

    bool exists() const { return !queue.empty(); }
    std::string cpt() const;  // the leader's character id, "" without one
};

// The player's teams as the server last reported them.
struct TeamInfo {
    std::vector<Team> teams;  // numbers 1 to maxnum, also those without a team
    int maxnum = 0;           // the most teams the player may have

    static TeamInfo read(const Value& info);
    std::vector<Team> existing() const;
};

// The pictures of what teams and scouts do are numbered together; those of the teams come first.
constexpr int scoutPicture(int status) {
    return status == rules::SCOUT_STATUS::IDLE ? 0 : rules::TEAM_STATUS::BUILD_FLAG + status;
}

}  // namespace app
