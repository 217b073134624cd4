/*
 * Keeps the small marks that tell a player where something new waits. setBadge changes one in the
 * player's state and sends just that one to the client.
 */
#include "devserver/world/badges.h"

#include "engine/codec/json.h"

namespace dev {

Value noBadges() {
    Value badges = Value::map({{"unread_email", Value::map()}, {"builds", Value::list()}});
    for (const char* name :
         {"ms_task", "daily_task", "miss_daily_reward", "missions", "guild_ga", "guild_donate", "guild_gift",
          "guild_super_gift", "guild_mine_mining", "guild_mine_unlock", "friend"})
        badges.set(name, 0);
    return badges;
}

void setBadge(World& world, Player& player, eng::Key badge, const Value& value) {
    // An unchanged value sends nothing, so callers may set a badge as often as they like.
    if (player.badge[badge] == value) return;
    player.badge.set(badge, value);
    // The message carries the badge as JSON text within a field, not as a nested map.
    const std::string changed = eng::writeJson(Value::map({{badge, value}}));
    world.push(player, "Badge__sync__s2c", Value::map({{"badge", changed}}));
}

}  // namespace dev
