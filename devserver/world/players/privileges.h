#pragma once

#include "devserver/world/world.h"

namespace dev {

// The levels whose gifts the player has bought: `own_vip_gift` of the privileges in the status.
bool ownsPrivilegeGift(const Player& player, std::int64_t level);
void keepPrivilegeGift(Player& player, std::int64_t level);

// Whether today's reward or the gift of a level that the player has reached still waits: the red dot `vip`.
bool hasPrivilegeGift(const Player& player);
void updatePrivilegeRedDot(World& world, Player& player);

}  // namespace dev
