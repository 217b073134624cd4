#pragma once

#include "devserver/world/world.h"

namespace dev {

// Crystal prices of the normal shop, as the client works them out.
double shopPrice(World& world, const std::string& item);  // 0: not on sale

// What it costs to do something at once: the packs that cover the missing goods, and the speed-ups for the
// time.
double instantPrice(World& world, const Value& missing, double seconds);

// The goods of a cost list that the player lacks, and those that can be paid.
struct Split {
    Value missing = Value::list(), there = Value::list();
};
Split splitCosts(World& world, const Player& player, const Value& costs);

// How many seconds a speed-up item takes off a countdown; also a box from which the player takes the fitting
// one of several, equally long.
double speedUpSeconds(World& world, const std::string& item);

}  // namespace dev
