// What the player's privilege level brings: a reward every day, and a gift of each level.
#include <algorithm>

#include "app/rules/currencies.h"
#include "devserver/handlers/api.h"
#include "devserver/world/alliance/gifts.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/privileges.h"
#include "devserver/world/players/status.h"

namespace dev {

namespace {

// The rows are keyed by the level as text, hence text() and not integer().
const Value& currentLevel(World& world, const Player& player) {
    return world.table("vip")[player.status["vip"]["level"].text()];
}

}  // namespace

Answer api::get_vip_daily_reward(World& world, Player& player, const Value&) {
    Value vip = player.status["vip"];
    if (vip.integer("own_daily_reward") == 1) return refuse(110, "今日奖励已经领取");
    const Value reward = currentLevel(world, player)["free_reward"];
    vip.set("own_daily_reward", 1);
    // Taking the reward schedules its own return for the next day. The callback keeps references,
    // so the world and the player must still exist then, and it renews the red dot because the
    // reward is open again.
    world.time.at(nextDay(world.second()), [&world, &player] {
        Value(player.status["vip"]).set("own_daily_reward", 0);
        updatePrivilegeRedDot(world, player);
    });
    updatePrivilegeRedDot(world, player);
    give(world, player, reward);
    return Value::map({{"reward", reward}});
}

Answer api::own_vip_gift(World& world, Player& player, const Value& args) {
    // A missing level becomes -1, which would pass the comparison with the player's level below,
    // so the test for a row has to catch it.
    const std::int64_t level = args.integer("level", -1);
    const Value& row = world.table("vip")[std::to_string(level)];
    if (!row.isMap()) return wrongArguments();
    if (level > player.status["vip"].integer("level")) return refuse(111, "特权等级不足");
    if (ownsPrivilegeGift(player, level)) return refuse(112, "该等级的礼包已经购买");
    // Payment is the last test, so a purchase refused for its level or for being owned already
    // costs nothing.
    if (!pay(world, player, listOf(Goods::Currency, app::rules::CRYSTAL, row["vip_buy_price"].num())))
        return tooPoor();
    keepPrivilegeGift(player, level);
    updatePrivilegeRedDot(world, player);
    give(world, player, row["vip_buy_reward"]);
    // Every three levels raise the box by one, up to the sixth: levels 0 to 2 give box_1, 3 to 5
    // give box_2, and 15 and above give box_6.
    presentGifts(world, player, "box_" + std::to_string(std::min<std::int64_t>(6, 1 + level / 3)));
    return Value::map({{"reward", row["vip_buy_reward"]}});
}

}  // namespace dev
