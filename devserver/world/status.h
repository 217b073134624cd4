#pragma once

#include "devserver/world/world.h"

namespace dev {

// When the server's day that holds this moment ends, in Unix time.
std::int64_t nextDay(std::int64_t now);

// The `user_status` of an answer: the stored one with the time, the recovered stamina and the combat power of
// this moment.
Value statusOf(World& world, Player& player);

// Only the stamina, in the stored one.
void recoverStamina(World& world, Player& player);

// A player as chat, rallies and lists show one.
Value userOf(World& world, const Player& player);

}  // namespace dev
