#pragma once

#include "devserver/world/world.h"

namespace dev {

// All that makes a player's town: goods, characters, buildings, and how far the player has come; as data that
// outlasts a change of rules and tables. Who is on the way somewhere isn't told.
Value belongingsOf(Player& player);

// Makes them the player's again where they have come out otherwise, and tells whether they have.
bool giveBack(World& world, Player& player, const Value& belongings);

}  // namespace dev
