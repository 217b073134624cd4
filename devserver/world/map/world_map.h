#pragma once

#include <set>
#include <string>
#include <vector>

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
// What a layer of the client's map file has there, 0 for nothing. Blocks have "ground", land has an "area".
std::int64_t tileOn(World& world, std::string_view layer, std::string_view block);
std::int64_t areaOf(World& world, std::string_view block);  // 1 to 10, 0 for the sea

// Changes fields of a record, which is made where there is none, and tells the players who look there.
void changeBlock(World& world, const std::string& id, const Value& fields);

// The fields that name a block's or temple's holder; 0 is nobody.
Value heldBy(World& world, std::int64_t alliance);
std::int64_t holderOf(const Value& record);                              // an alliance, 0 for nobody
std::vector<std::string> placesOf(World& world, std::int64_t alliance);  // blocks and temples, by id
std::int64_t countBlocksOf(World& world, std::int64_t alliance);  // with a flag: forts are no part of it

// The rooms of the map that a player looks at. He hears of changes there.
struct MapVisit {
    std::set<std::int64_t> rooms;
    bool sees(std::string_view block) const;
};

Value seenBy(const Player& player, const Value& record);

}  // namespace dev
