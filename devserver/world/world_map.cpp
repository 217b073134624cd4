/*
 * Keeps the shared map as two tables of records, filled on first use from the temple table and the
 * seeds, and pushes each change to the players who look at its room. changeBlock takes the map
 * from worldMap, alters or makes one record and sends each watching player his own view of it,
 * made by seenBy. Block ids are read into a column and a row, on which the map's bounds and the
 * room numbers rest.
 */
#include "devserver/world/world_map.h"

#include "devserver/world/alliances.h"
#include "engine/base/text.h"

namespace dev {

namespace {

constexpr std::int64_t kColumns = 43, kRows = 107, kRoomsAside = 3;

// Without a known owner a temple waits for its first conqueror. Gates are temples that lead on to another
// area.
Value templeRecord(const std::string& id, const Value& row) {
    const std::int64_t type = row.integer("type");
    const bool gate = type == 3 || type == 5 || type == 7;
    return Value::map(
        {{"id", id}, {"tid", id}, {"type", gate ? "door" : "temple"}, {"own", 0}, {"status", 5}});
}

struct Tile {
    std::int64_t column = -1, row = -1;
};

Tile tileOf(std::string_view block) {
    const std::vector<std::string_view> place = eng::split(block, "-");
    if (place.size() != 2) return {};
    const Tile tile{Value(place[0]).integerOr(-1), Value(place[1]).integerOr(-1)};
    // The numbers must give the same text when written back, so "012-40" or "x-40" yields the
    // invalid tile and no tile has two ids.
    return std::to_string(tile.column) + "-" + std::to_string(tile.row) == block ? tile : Tile{};
}

}  // namespace

WorldMap& worldMap(World& world) {
    WorldMap& map = world.part<WorldMap>();
    // Filled temples are the sign that the map is set up; later calls return here and keep the
    // changes made since.
    if (!map.others.empty()) return map;
    for (const std::string& id : world.table("temple").keys())
        map.others.set(id, templeRecord(id, world.table("temple")[id]));
    const Value seeds = world.seed("world_map");
    for (const Value& seed : seeds.items()) {
        Value record = seed.clone();
        record.merge(heldBy(world, seed.integer("guild_id")));
        map.blocks.set(seed.text("id"), record);
    }
    return map;
}

bool isOnMap(std::string_view block) {
    const Tile tile = tileOf(block);
    return tile.column >= 0 && tile.column < kColumns && tile.row >= 0 && tile.row < kRows;
}

void changeBlock(World& world, const std::string& id, const Value& fields) {
    WorldMap& map = worldMap(world);
    const bool other = map.others.has(id);
    Value record = map.at(id);
    // An id that neither table knows becomes a block with status 0, so a caller need only give the
    // fields that differ.
    if (record.isNone()) {
        record = Value::map({{"id", id}, {"type", "block"}, {"status", 0}});
        map.blocks.set(id, record);
    }
    record.merge(fields);
    // The message carries the whole record, not just the changed fields.
    for (const auto& [playerId, player] : world.players())
        if (player->part<MapVisit>().rooms.contains(roomOf(id)))
            world.push(*player, "Wild__map_world_map_data__s2c",
                       Value::map({{other ? "map_res_other" : "map_res_block", seenBy(*player, record)}}));
}

Value heldBy(World& world, std::int64_t alliance) {
    const Value holder = allianceOf(world, alliance);
    return Value::map({{"guild_id", alliance},
                       {"guild_name", holder.text("name")},
                       {"guild_short_name", holder.text("short_name")},
                       {"guild_icon", holder.text("icon")}});
}

std::int64_t countBlocksOf(World& world, std::int64_t alliance) {
    std::int64_t count = 0;
    // Each comparison adds 1 or 0. Temples and gates are in the other table and don't count.
    for (const auto& [id, block] : worldMap(world).blocks.entries())
        count += block.integer("guild_id") == alliance;
    return count;
}

std::int64_t roomOf(std::string_view block) {
    if (!isOnMap(block)) return -1;
    const Tile tile = tileOf(block);
    // Multiplying before dividing keeps the whole numbers exact enough: "12-40" gives 36 / 43 = 0
    // and 120 / 107 = 1, so room 1; the last tile, "42-106", gives 2 * 3 + 2 = 8.
    return tile.column * kRoomsAside / kColumns * kRoomsAside + tile.row * kRoomsAside / kRows;
}

Value seenBy(const Player& player, const Value& record) {
    // The answer differs from player to player, so the fields are changed in a clone:
    // is_guild_building is 1 for the builder's own alliance, and the builder's number is left out.
    if (!record.has("builder")) return record;
    Value seen = record.clone();
    seen.set("is_guild_building", record.integer("builder") == player.alliance() ? 1 : 0);
    seen.erase("builder");
    return seen;
}

}  // namespace dev
