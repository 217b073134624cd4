#pragma once

#include "devserver/world/world.h"

namespace dev {

// A player as devserver/seed/players/<name>.json describes one. What it leaves out is as in new.json.
Player& addPlayerLike(World& world, const std::string& name);

// Still with the name that everybody begins with.
bool isNameless(World& world, const Player& player);

// The other players of the world, from devserver/seed/neighbours.json. Nobody plays them.
void addNeighbours(World& world);

}  // namespace dev
