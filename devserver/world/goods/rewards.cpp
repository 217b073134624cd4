/*
 * Hands out rewards first, so that the status pushed to a connected player is read afterwards.
 */
#include "devserver/world/goods/rewards.h"

#include "devserver/world/goods/goods.h"
#include "devserver/world/players/status.h"
#include "engine/codec/json.h"

namespace dev {

void sendRewards(World& world, Player& player, const Value& rewards) {
    give(world, player, rewards);
    if (!world.isPlayed(player)) return;  // his next answer tells him
    // The exchange empties `player.unsent`, so that these cache changes do not go out a second
    // time.
    const Value news = Value::map(
        {{"user_status", statusOf(world, player)},
         {"data", Value::map({{"_client_cache_update", std::exchange(player.unsent, Value::map())}})},
         {"rewards", rewards}});
    world.push(player, "Reward__sync_data__s2c", Value::map({{"reward", eng::writeJson(news)}}));
}

}  // namespace dev
