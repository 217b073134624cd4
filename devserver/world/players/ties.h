#pragma once

#include <map>
#include <set>

#include "devserver/world/world.h"

namespace dev {

// What a player has to do with others, by their ids.
struct Ties {
    std::set<std::int64_t> friends, blocked, muted;
    std::map<std::int64_t, std::int64_t> requests;  // who asks to be a friend, and since when

    bool hears(std::int64_t other) const { return !blocked.contains(other) && !muted.contains(other); }
};
Ties& tiesOf(World& world, Player& player);

}  // namespace dev
