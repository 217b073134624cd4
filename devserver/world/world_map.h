#pragma once

#include <set>

#include "devserver/world/world.h"

namespace dev {

// The map that all players share: a record for every temple and gate and for each block that is more than
// untouched land, by block id ("12-40": column and row). Records have the fields of the client's; `builder`
// is the server's own: the alliance whose flag is being built.
struct WorldMap {
    Value blocks = Value::map(), others = Value::map();  // others: temples and gates

    const Value& at(std::string_view id) const { return others.has(id) ? others[id] : blocks[id]; }
};
WorldMap& worldMap(World& world);

bool isOnMap(std::string_view block);

// Changes fields of a record, which is made where there is none, and tells the players who look there.
void changeBlock(World& world, const std::string& id, const Value& fields);

// The fields that name a block's or temple's holder; 0 is nobody.
Value heldBy(World& world, std::int64_t alliance);
std::int64_t countBlocksOf(World& world, std::int64_t alliance);

// The map is cut into nine rooms, numbered down its three columns. A player hears of changes in those he
// looks at.
std::int64_t roomOf(std::string_view block);
struct MapVisit {
    std::set<std::int64_t> rooms;
};

Value seenBy(const Player& player, const Value& record);

}  // namespace dev
