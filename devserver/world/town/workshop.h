#pragma once

#include "devserver/world/world.h"

namespace dev {

// The workshop makes one thing after the other; its building record tells of it as `material`: the queue
// `seq`, whose head is running until `endtime`, and what is `done` and waits to be collected.
void produce(World& world, Player& player, const std::string& item, int num, double seconds);
// The queue as the workshop's screen shows it. A batch is cancelled by its id.
Value productionOf(World& world, Player& player);
bool cancelProduction(World& world, Player& player, const Value& id);
Value collectProducts(World& world, Player& player);  // gives them to the player, and the list of them

}  // namespace dev
