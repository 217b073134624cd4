/*
 * Records bought privilege gifts in the player's status and derives the red dot from their number.
 */
#include "devserver/world/players/privileges.h"

#include <algorithm>

#include "devserver/world/players/red_dots.h"

namespace dev {

bool ownsPrivilegeGift(const Player& player, std::int64_t level) {
    const auto bought = player.status["vip"]["own_vip_gift"].items();
    return std::ranges::find(bought, Value(level)) != bought.end();
}

void keepPrivilegeGift(Player& player, std::int64_t level) {
    Value vip = player.status["vip"];
    // The list may be missing until the first gift is bought.
    if (!vip["own_vip_gift"].isList()) vip.set("own_vip_gift", Value::list());
    Value(vip["own_vip_gift"]).push(level);
}

bool hasPrivilegeGift(const Player& player) {
    const Value& vip = player.status["vip"];
    // Levels count from 0, so level 3 has four gifts: with three bought one still waits, with four
    // none.
    return vip.integer("own_daily_reward") == 0 ||
           std::ssize(vip["own_vip_gift"].items()) <= vip.integer("level");
}

void updatePrivilegeRedDot(World& world, Player& player) {
    setRedDot(world, player, "vip", hasPrivilegeGift(player) ? 1 : 0);
}

}  // namespace dev
