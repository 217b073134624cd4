#pragma once

#include <cstdint>
#include <string>

#include "app/game_context.h"

namespace app {

// The countdown that the speed-up pop shortens; its parameters.
struct SpeedUpTarget {
    enum class Kind { Building = 1, Research = 2, HotSpring = 3 };
    Kind kind = Kind::Building;

    // Of the building's record, which itself is good as parameters, or of the character that bathes.
    Value id;

    // A research: the row of the level being researched, and its seconds.
    std::string tech_id = {};
    std::int64_t total_time = 0, left_time = 0;

    static SpeedUpTarget runningResearch();

    static SpeedUpTarget read(const Value& params);
    Value params() const;
};

}  // namespace app
