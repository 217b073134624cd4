#pragma once

#include "devserver/world/world.h"

namespace dev {

// Gives the player the character at level 1 and one star. Owned already: its fragments instead.
void addCharacter(World& world, Player& player, const std::string& id);

// Works out attributes and combat power of an owned character again and marks it for the next answer: call it
// after every change of its level, stars, skills or equipment.
void refreshCharacter(World& world, Player& player, const std::string& id);

// A card as teams, rallies and reports show it.
Value cardOf(const Player& player, const std::string& id);

}  // namespace dev
