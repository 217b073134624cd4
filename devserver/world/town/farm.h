#pragma once

#include "devserver/world/world.h"

namespace dev {

// The homestead's fields: plots bear what was sown in them once it has grown, and the grove, the mine and the
// pool fill by themselves up to what they hold. `since`: that many seconds ago.
void sow(World& world, Value plot, const std::string& seed, double since = 0);
void startFilling(World& world, Value building, double since = 0);

// What can be harvested now, as goods; none before it is ripe, or from a building that bears nothing.
Value ripeCrop(World& world, Player& player, const Value& building);
// Whether the player owns as much of it as the store takes in. Only what the town itself brings forth waits
// then: what is won or gathered is always taken in.
bool storeIsFull(World& world, Player& player, const Value& crop);
void clearCrop(World& world, Value building);  // it was taken

bool awaitsFirstHarvest(Player& player);  // a newcomer

// Adds to a building's record how far its crop is.
void tellCrop(World& world, Player& player, const Value& building, Value told);

}  // namespace dev
