// Gifts for all members of an alliance, and its shared treasure.
#include <algorithm>

#include "devserver/handlers/api.h"
#include "devserver/world/alliance/gifts.h"

namespace dev {

namespace {

// The same goods of several gifts are one entry.
void addTo(Value& sum, const Value& rewards) {
    // The first two elements of an entry say which goods it is, the third how many. Adding [1, 5,
    // 3] to a sum with [1, 5, 10] leaves [1, 5, 13].
    for (const Value& goods : rewards.items()) {
        const auto same = std::ranges::find_if(
            sum.items(), [&](const Value& other) { return other[0] == goods[0] && other[1] == goods[1]; });
        // A new entry is cloned, so that later additions change the sum and not the reward it came
        // from. For a known one, the temporary copy shares its contents with the entry, so setting
        // its amount changes the sum.
        if (same == sum.items().end())
            sum.push(goods.clone());
        else
            Value(*same).set(2, (*same)[2].num() + goods[2].num());
    }
}

// The reward is an argument, so claiming is over before giftList() runs and the list shows the
// gifts as they are afterwards.
Value won(World& world, Player& player, const Value& reward) {
    return Value::map({{"reward", reward}, {"guild_gifts", giftList(world, player)}});
}

// A gift knows only its kind; its quality comes from the table.
bool isOf(World& world, const Gift& gift, const Value& args) {
    return world.table("guild_gift")[gift.kind].integer("quality") == args.integer("quality");
}

}  // namespace

Answer api::guild_gift_list(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    return giftList(world, player);
}

Answer api::guild_gift_sure(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    auto& gifts = giftsOf(player).gifts;
    const auto gift = std::ranges::find(gifts, args.integer("instance_id"), &Gift::id);
    // The test for the end must come first, since the iterator is dereferenced right after it.
    if (gift == gifts.end() || !gift->open(world.now())) return refuse(640, "礼物已领取或已过期");
    return won(world, player, claimGift(world, player, *gift));
}

Answer api::guild_gift_sure_all(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    Value reward = Value::list();
    // Gifts of the asked quality that are no longer open are passed over without an error, so the
    // reward may be empty.
    for (Gift& gift : giftsOf(player).gifts)
        if (isOf(world, gift, args) && gift.open(world.now())) addTo(reward, claimGift(world, player, gift));
    return won(world, player, reward);
}

Answer api::guild_gift_clear_all(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    // Only gifts that can't be claimed any more go; open ones of the same quality stay.
    std::erase_if(giftsOf(player).gifts,
                  [&](const Gift& gift) { return isOf(world, gift, args) && !gift.open(world.now()); });
    return giftList(world, player);
}

Answer api::guild_super_gift_sure(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    // At zero the request is refused before openTreasure() is reached.
    if (giftsOf(player).treasures == 0) return refuse(641, "钥匙点数尚未积满");
    return won(world, player, openTreasure(world, player));
}

}  // namespace dev
