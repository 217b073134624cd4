#pragma once

#include "devserver/world/world.h"

namespace dev {

// What all members of an alliance get when one of them buys a pack or defeats a king of the seal monsters. A
// gift that is claimed brings goods to its member and points to the alliance: gift points raise the level of
// its gifts, and once the key points are full, every member may open a treasure.
struct Gift {
    std::int64_t id = 0;
    std::string kind;  // a row of "guild_gift"
    double created = 0, end = 0;
    Value rewards = Value::list();  // what was in it, once it is claimed
    bool claimed() const { return !rewards.empty(); }
    bool open(double now) const { return !claimed() && end > now; }
};
struct GiftBox {
    std::int64_t alliance = 0;  // a member who leaves leaves them behind
    std::vector<Gift> gifts;
    int treasures = 0;  // that wait to be opened
};
GiftBox& giftsOf(Player& member);

// To everybody in the player's alliance, the player too. `relation` says what for, as in "guild_gift":
// "box_3" for a pack, "2" for a king of that level.
void presentGifts(World& world, const Player& member, std::string_view relation);

// A row of "guild_gift", to all of them.
void presentGift(World& world, const Player& member, const std::string& kind);
// Key and gift points, as goods of the alliance.
void addAlliancePoints(World& world, std::int64_t alliance, const Value& points);

// Both give what the player has won.
Value claimGift(World& world, Player& member, Gift& gift);
Value openTreasure(World& world, Player& member);

void updateGiftRedDots(World& world, Player& member);

// What a seeded player has: {"treasures": 1, "gifts": [{"kind": "203", "age": 3600, "claimed": true}]}.
void addGifts(World& world, Player& player, const Value& seed);

// The list as the client shows it.
Value giftList(World& world, Player& member);

}  // namespace dev
