/*
 * Derives the badge `vip` from the daily reward and the gifts bought.
 */
#include "devserver/world/privileges.h"

#include "devserver/world/badges.h"

namespace dev {

bool hasPrivilegeGift(Player& player) {
    const Value& vip = player.status["vip"];
    const auto& bought = player.part<PrivilegeGifts>().bought;
    // At level 2, two gifts bought still leave one waiting; three do not.
    return vip.integer("own_daily_reward") == 0 || std::ssize(bought) <= vip.integer("level");
}

void updatePrivilegeBadge(World& world, Player& player) {
    setBadge(world, player, "vip", hasPrivilegeGift(player) ? 1 : 0);
}

}  // namespace dev
