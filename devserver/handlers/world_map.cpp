// The world map as every player sees it: who holds which block, temple and gate.
#include "devserver/handlers/push.h"
#include "devserver/world/alliances.h"
#include "engine/base/text.h"

namespace dev {

namespace {

// Without a known owner a temple waits for its first conqueror. Gates are temples that lead on to another
// area.
Value templeRecord(const std::string& id, const Value& row) {
    const std::int64_t type = row.integer("type");
    // Types 3, 5 and 7 come out as "door", any other as "temple": type 4, for one, is a temple.
    const bool gate = type == 3 || type == 5 || type == 7;
    return Value::map(
        {{"id", id}, {"tid", id}, {"type", gate ? "door" : "temple"}, {"own", 0}, {"status", 5}});
}

// Kept as a part of the World and reached through mapOf(), which fills it before it is read.
struct WorldMap {
    Value blocks = Value::map(), others = Value::map();  // temples and gates
};

void hold(World& world, Value record, std::int64_t alliance) {
    const Value holder = allianceOf(world, alliance);
    record.set("guild_id", alliance);
    record.set("guild_name", holder["name"]);
    record.set("guild_short_name", holder["short_name"]);
    record.set("guild_icon", holder["icon"]);
}

// The first call that finds both halves empty fills them, and later ones return the map as it
// stands. One filled half is enough to count as filled, so both must be built in the same call.
WorldMap& mapOf(World& world) {
    WorldMap& map = world.part<WorldMap>();
    if (!map.others.empty() || !map.blocks.empty()) return map;
    for (const std::string& id : world.table("temple").keys())
        map.others.set(id, templeRecord(id, world.table("temple")[id]));
    const Value seeds = world.seed("world_map");
    for (const Value& seed : seeds.items()) {
        // hold() writes into the record it is given, so it gets a clone and not the seed.
        Value record = seed.clone();
        hold(world, record, seed.integer("guild_id"));
        map.blocks.set(seed.text("id"), record);
    }
    return map;
}

// The map is cut into nine rooms, numbered down its three columns.
std::int64_t roomOf(const std::string& block) {
    const std::vector<std::string_view> place = eng::split(block, "-");
    // An id that doesn't have exactly two parts lies in none of the rooms 0 to 8.
    if (place.size() != 2) return -1;
    constexpr std::int64_t kColumns = 43, kRows = 107, kRoomsAside = 3;
    const std::int64_t column = Value(place[0]).integer(), row = Value(place[1]).integer();
    // Whole-number division finds the third, so the order of the steps matters: 3 / 43 first would
    // give 0. Block "20-50" has 20 * 3 / 43 = 1 and 50 * 3 / 107 = 1, which makes room 1 * 3 + 1 =
    // 4. The first third ends with column 14 and row 35.
    return column * kRoomsAside / kColumns * kRoomsAside + row * kRoomsAside / kRows;
}

// Collects into a new map, so the world's own map keeps the records that the test turns down.
template <class Test>
Value chosen(const Value& records, Test test) {
    Value chosen = Value::map();
    for (const auto& [id, record] : records.entries())
        if (test(id.toText())) chosen.set(id, record);
    return chosen;
}

template <class Test>
void pushMap(World& world, const Player& player, Test test) {
    const WorldMap& map = mapOf(world);
    world.push(player, "Wild__map_world__s2c",
               Value::map({{"area", player.status["area"]},
                           {"block", player.status["block"]},
                           {"map_res_block", chosen(map.blocks, test)},
                           {"map_res_other", chosen(map.others, test)}}));
}

}  // namespace

void push::wild_map_world(World& world, Player& player, const Value&) {
    pushMap(world, player, [](const std::string&) { return true; });
}

void push::wild_map_world_area(World& world, Player& player, const Value& body) {
    const auto rooms = body["area"].items();
    pushMap(world, player, [rooms](const std::string& block) {
        const std::int64_t room = roomOf(block);
        // An entry that is no number matches no room. Where no rooms are asked for, nothing
        // passes, and the push still goes out with two empty maps.
        return std::ranges::any_of(
            rooms, [room](const Value& asked) { return asked.isNumber() && asked.integer() == room; });
    });
}

}  // namespace dev
