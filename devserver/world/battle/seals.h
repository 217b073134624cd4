#pragma once

#include <array>
#include <string>

#include "devserver/world/battle/teams.h"

namespace dev {

// The monsters near a player's town, on five places.
struct Seals {
    std::array<std::string, 5> places;  // keys of "seal", "" for an empty one
    double level = 0;                   // of its last filling
};

// The stamina that a fight against a seal costs a team.
double sealCost(World& world, Player& player, const Team& team, const std::string& seal);

// The fight begins: it takes the stamina, or what is left of it.
void payForSeal(World& world, Player& player, const Team& team, const std::string& seal);

void removeSeal(Player& player, const std::string& seal);  // it has been beaten

}  // namespace dev
