#pragma once

#include "devserver/world/world.h"

namespace dev {

// The `user_status` of an answer: the stored one with the time, the recovered stamina and the combat power of
// this moment.
Value statusOf(World& world, Player& player);

// A player as chat, rallies and lists show one.
Value userOf(World& world, const Player& player);

}  // namespace dev
