#pragma once

#include "devserver/world/battle/teams.h"

namespace dev {

// The teams that build or guard a place of the map. The first one heads them.
struct Guard {
    std::int64_t player = 0;
    int team = 0;
    double since = 0;
};

struct Garrison {
    std::vector<Guard> guards;
    std::string suggested = "0000";  // races that are wished for

    bool has(std::int64_t player, std::int64_t team) const {
        return std::ranges::any_of(
            guards, [&](const Guard& guard) { return guard.player == player && guard.team == team; });
    }
};
Garrison& garrisonOf(World& world, const std::string& place);

void addGuard(World& world, Player& player, int team, const std::string& place, int status);
void removeGuard(World& world, Player& player, int team, const std::string& place);
void dismissGuards(World& world, const std::string& place);  // all go home

Value guardRecords(World& world, const std::string& place);  // `member_data`

}  // namespace dev
