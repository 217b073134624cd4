#pragma once

#include <array>

#include "devserver/world/world.h"

namespace dev {

// The player's builders. Each building under construction holds one until it is done. The second one is hired
// for a while, unless the player owns it.
struct Builders {
    int owned = 1;
    double hiredUntil = 0;
    std::array<std::int64_t, 2> buildings{};  // ids of the records they work on; 0: idle

    bool hasSecond(double now) const { return owned > 1 || hiredUntil > now; }
};

// With what they work on now.
Builders& buildersOf(World& world, Player& player);
bool hasFreeBuilder(World& world, Player& player);

}  // namespace dev
