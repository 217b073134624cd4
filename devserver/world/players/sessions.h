#pragma once

#include "devserver/world/world.h"

namespace dev {

std::string newToken();  // 32 hexadecimal digits that nobody can guess

// The token that stands for a player in later requests and on the push channel. A new one ends the old one.
std::string openSession(World& world, const Player& player);
Player* playerOfSession(World& world, const std::string& token);

}  // namespace dev
