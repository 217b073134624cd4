#pragma once

#include "devserver/world/world.h"

namespace dev {

// One side of a fight: up to three fighters as a battle's `team` tells them, by `index` (slot 1 to 3). Their
// `hp` is what they have left, so a side can go from one fight into the next.
using Fighters = std::vector<Value>;

Fighters fightersOf(const Player& player, const std::vector<std::string>& cards);  // by slot, "" for none
Fighters enemyFighters(World& world, const Value& enemies);                        // their ids, by slot
bool anyAlive(const Fighters& side);

// Fights it out and gives what the client replays: `team`, `log`, `win`. The attackers are the player's side.
Value fight(World& world, Fighters& attackers, Fighters& defenders);

}  // namespace dev
