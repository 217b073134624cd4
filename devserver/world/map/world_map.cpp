/*
 * Builds the shared map on first use from the temple table and the seed, and answers what lies on
 * a block and which alliance holds it. Later changes go through changeBlock, which merges fields
 * into the stored record and pushes the result to the players whose rooms lie around that block.
 * Terrain comes from the client's map file and is kept apart from these records.
 */
#include "devserver/world/map/world_map.h"

#include <algorithm>

#include "app/rules/place_status.h"
#include "app/rules/world_map.h"
#include "devserver/world/alliance/alliances.h"

namespace dev {

using app::rules::Block;
using app::rules::roomsInView;

namespace {

// Without a known owner a temple waits for its first conqueror. Gates are temples that lead on to another
// area.
Value templeRecord(const std::string& id, const Value& row) {
    const std::int64_t type = row.integer("type");
    // The type in the table alone decides between gate and temple; both are kept in `others`.
    const bool gate = app::rules::IDOL_TYPE::isCheckPoint(type);
    return Value::map(
        {{"id", id}, {"tid", id}, {"type", gate ? "door" : "temple"}, {"own", 0}, {"status", 5}});
}

}  // namespace

// The temple records double as the mark that the map is built, so they are filled in first. Seeds
// are laid over them.
WorldMap& worldMap(World& world) {
    WorldMap& map = world.part<WorldMap>();
    if (!map.others.empty()) return map;
    for (const std::string& id : world.table("temple").keys())
        map.others.set(id, templeRecord(id, world.table("temple")[id]));
    const Value seeds = world.seed("world_map");
    for (const Value& seed : seeds.items()) {
        const std::string id = seed.text("id");
        const bool other = map.others.has(id);
        Value record = other ? map.others[id].clone() : Value::map();
        // Later merges win: the seed over the table's record, and the holder's present names over
        // the seed's. heldBy sets `guild_id` but not `own`, by which a temple's holder is found,
        // so the seed of a held temple has to bring `own` itself.
        record.merge(seed);
        record.merge(heldBy(world, seed.integer("guild_id")));
        (other ? map.others : map.blocks).set(id, record);
    }
    return map;
}

bool isOnMap(std::string_view block) { return Block::read(block).has_value(); }

// The file is read at the first call and its layers stay with the world by name. An unreadable
// block id or an unknown layer gives 0.
std::int64_t tileOn(World& world, std::string_view layer, std::string_view block) {
    struct MapFile {
        std::map<std::string, Value, std::less<>> layers;
    };
    auto& layers = world.part<MapFile>().layers;
    if (layers.empty()) {
        const Value file = world.readJson("res/map/test4.tmx");
        for (const Value& read : file["layers"].items()) layers[read.text("name")] = read["tiles"];
    }
    const auto place = Block::read(block);
    const auto tiles = layers.find(layer);
    // Rows come first in the tiles, though the column comes first in an id: "12-40" is read at
    // [40][12].
    return place && tiles != layers.end() ? tiles->second[place->row][place->column].integer() : 0;
}

// Tile 7 of the layer, for example, is looked up as "area7", and the first number of that row's
// value is the area.
std::int64_t areaOf(World& world, std::string_view block) {
    return world.table("tiled")["area" + std::to_string(tileOn(world, "area", block))]["value"][0].integer();
}

void changeBlock(World& world, const std::string& id, const Value& fields) {
    WorldMap& map = worldMap(world);
    const bool other = map.others.has(id);
    // This shares its contents with the stored record, so the merge below reaches the map without
    // another set.
    Value record = map.at(id);
    if (record.isNone()) {
        // The type has to be there from the start, as holderOf reads `guild_id` for blocks and
        // `own` for everything else.
        record = Value::map({{"id", id}, {"type", "block"}, {"status", 0}});
        map.blocks.set(id, record);
    }
    record.merge(fields);
    for (const auto& [playerId, player] : world.players())
        if (player->part<MapVisit>().sees(id))
            world.push(*player, "Wild__map_world_map_data__s2c",
                       Value::map({{other ? "map_res_other" : "map_res_block", seenBy(*player, record)}}));
}

// The names are copied into the record; when an alliance changes them, these fields have to be
// merged again.
Value heldBy(World& world, std::int64_t alliance) {
    const Value holder = allianceOf(world, alliance);
    return Value::map({{"guild_id", alliance},
                       {"guild_name", holder.text("name")},
                       {"guild_short_name", holder.text("short_name")},
                       {"guild_icon", holder.text("icon")}});
}

std::int64_t holderOf(const Value& record) {
    return record.integer(record.text("type") == "block" ? "guild_id" : "own");
}

// Blocks come before temples and gates. Alliance 0 would list what nobody holds.
std::vector<std::string> placesOf(World& world, std::int64_t alliance) {
    std::vector<std::string> places;
    for (const Value* records : {&worldMap(world).blocks, &worldMap(world).others})
        for (const auto& [id, record] : records->entries())
            if (holderOf(record) == alliance) places.push_back(id.toText());
    return places;
}

std::int64_t countBlocksOf(World& world, std::int64_t alliance) {
    std::int64_t count = 0;
    for (const auto& [id, block] : worldMap(world).blocks.entries())
        count += block.integer("guild_id") == alliance && block.integer("is_fort") != 1;
    return count;
}

bool MapVisit::sees(std::string_view block) const {
    const auto place = Block::read(block);
    if (!place) return false;
    // The view is shrunk to one point, the middle of the block; one room in common with the
    // player's is enough.
    const std::vector<int> around = roomsInView(place->middle(), place->middle());
    return std::ranges::any_of(around, [this](int room) { return rooms.contains(room); });
}

Value seenBy(const Player& player, const Value& record) {
    if (!record.has("builder")) return record;
    // The clone keeps `builder` in the shared map: erasing it from the record itself would lose it
    // for the next player. A record without it is returned uncloned.
    Value seen = record.clone();
    seen.set("is_guild_building", record.integer("builder") == player.alliance() ? 1 : 0);
    seen.erase("builder");
    return seen;
}

}  // namespace dev
