#pragma once

#include "engine/base/value.h"

namespace dev {

// A player's two scouting birds, in the form of "get_explore_teams". `status`: 0 at home, 1 exploring, 2
// scouting.
struct Scouts {
    eng::Value birds = eng::Value::list({atHome(1), atHome(2)});
    std::int64_t explored = 0;  // blocks

    static eng::Value atHome(int id) {
        return eng::Value::map(
            {{"id", id}, {"status", 0}, {"target_id", ""}, {"start_time", 0}, {"complete_time", 0}});
    }
};

}  // namespace dev
