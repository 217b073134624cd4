#pragma once

#include "devserver/world/world.h"

namespace dev {

// Points of their own for members who build for the alliance, on the map and at its treasure mines: one a
// second, up to what one may earn in a day.
double earnedByBuilding(World& world, Player& player, double since);  // and not paid yet
double payForBuilding(World& world, Player& player, double since);    // counts them, and gives how many
double paidForBuilding(const World& world, Player& player);           // today

}  // namespace dev
