#pragma once

#include <set>

#include "devserver/world/world.h"

namespace dev {

struct PrivilegeGifts {
    std::set<std::int64_t> bought;  // levels
};

// Whether today's reward or the gift of a level that the player has reached still waits: the badge `vip`.
bool hasPrivilegeGift(Player& player);
void updatePrivilegeBadge(World& world, Player& player);

}  // namespace dev
