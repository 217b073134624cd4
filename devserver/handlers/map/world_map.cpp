// The world map as every player sees it: who holds which block, temple and gate.
#include "devserver/world/map/world_map.h"
#include "devserver/handlers/push.h"

namespace dev {

namespace {

// `test` gets the id of a block or other place as text and decides whether it is sent; the same
// test sifts both maps. What passes goes through seenBy, so the records are made for this player.
template <class Test>
void pushMap(World& world, const Player& player, Test test) {
    const auto chosen = [&](const Value& records) {
        Value chosen = Value::map();
        for (const auto& [id, record] : records.entries())
            if (test(id.toText())) chosen.set(id, seenBy(player, record));
        return chosen;
    };
    const WorldMap& map = worldMap(world);
    world.push(player, "Wild__map_world__s2c",
               Value::map({{"area", player.status["area"]},
                           {"block", player.status["block"]},
                           {"map_res_block", chosen(map.blocks)},
                           {"map_res_other", chosen(map.others)}}));
}

}  // namespace

void push::wild_map_world(World& world, Player& player, const Value&) {
    // The whole map goes out, and the rooms remembered in MapVisit stay as they are.
    pushMap(world, player, [](const std::string&) { return true; });
}

void push::wild_map_world_area(World& world, Player& player, const Value& body) {
    MapVisit& visit = player.part<MapVisit>();
    // The new rooms replace the old ones instead of joining them. An entry that is no integer is
    // kept as -1. The rooms have to be in place before pushMap runs, because its test asks this
    // same visit.
    visit.rooms.clear();
    for (const Value& room : body["area"].items()) visit.rooms.insert(room.integerOr(-1));
    pushMap(world, player, [&](const std::string& block) { return visit.sees(block); });
}

void push::wild_leave_map(World&, Player& player, const Value&) { player.part<MapVisit>().rooms.clear(); }

}  // namespace dev
