/*
 * Keeps the red dots of a player and pushes each change as it is made.
 */
#include "devserver/world/players/red_dots.h"

#include "engine/codec/json.h"

namespace dev {

Value noRedDots() {
    Value redDots = Value::map({{"unread_email", Value::map()}, {"builds", Value::list()}});
    for (const char* name :
         {"ms_task", "daily_task", "miss_daily_reward", "missions", "guild_ga", "guild_donate", "guild_gift",
          "guild_super_gift", "guild_mine_mining", "guild_mine_unlock", "friend"})
        redDots.set(name, 0);
    return redDots;
}

void setRedDot(World& world, Player& player, eng::Key redDot, const Value& value) {
    // An unchanged value sends nothing, so callers can work a dot out again as often as they like.
    if (player.redDots[redDot] == value) return;
    player.redDots.set(redDot, value);
    // The push carries just this one dot, as JSON text.
    const std::string changed = eng::writeJson(Value::map({{redDot, value}}));
    world.push(player, "Badge__sync__s2c", Value::map({{"badge", changed}}));
}

}  // namespace dev
