#pragma once

#include "app/rules/game_day.h"
#include "devserver/world/world.h"

namespace dev {

using app::rules::nextDay;

// The `user_status` of an answer: the stored one with the time, the recovered stamina and the combat power of
// this moment.
Value statusOf(World& world, Player& player);

// Only the stamina, in the stored one.
void recoverStamina(World& world, Player& player);

// A player as chat, rallies and lists show one.
Value userOf(World& world, const Player& player);

}  // namespace dev
