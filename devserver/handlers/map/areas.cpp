// The ten areas of the world map: looking for blocks in them, and moving the home to another one.
#include <algorithm>
#include <cmath>

#include "app/rules/goods.h"
#include "app/rules/world_map.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/prices.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/town/research.h"

namespace dev {

using app::rules::Block;

namespace {

// Answers where a player may move his home and moves it for a price, and finds blocks on the map
// by alliance or by mine. areasBeyond() is the one rule for reachable areas, used both for the
// offered list and for the check before a move. The move pays first and then writes the new area
// and block into the player's status. Both searches measure distance from the home block in that
// same status and give an empty id when nothing fits.
constexpr const char* MOVING_ITEM = "2907";

// The free gates and those of the player's alliance lead on from the area.
std::set<std::int64_t> areasBeyond(World& world, const Player& player) {
    // Gates are matched by the areas they join: from area 3 a gate with the sides 3 and 5 leads to
    // 5, while one between 4 and 6 is passed over.
    const std::int64_t here = player.status.integer("area");
    std::set<std::int64_t> areas;
    for (const auto& [id, record] : worldMap(world).others.entries()) {
        // A holder of 0 means a free gate, so a player without an alliance passes through those
        // alone.
        const std::int64_t holder = record.integer("own");
        if (record.text("type") != "door" || (holder != 0 && holder != player.alliance())) continue;
        const auto sides = world.table("temple")[id.toText()]["goto_area"].items();
        if (std::ranges::any_of(sides, [&](const Value& side) { return side.integer() == here; }))
            for (const Value& side : sides) areas.insert(side.integer());
    }
    // The sides were added together with the player's own area. Taking it out again is what makes
    // change_area() refuse a move to where he already lives.
    areas.erase(here);
    return areas;
}

// A block of the area that nobody holds.
std::string freeHome(World& world, std::int64_t area) {
    std::vector<std::string> free;
    // Goes over the whole grid and keeps blocks that have ground, lie in the area and have no
    // record on the world map.
    for (int row = 0; row < app::rules::MAP_ROWS; ++row)
        for (int column = 0; column < app::rules::MAP_COLUMNS; ++column)
            if (const std::string id = Block{column, row}.id(); tileOn(world, "ground", id) != 0 &&
                                                                areaOf(world, id) == area &&
                                                                worldMap(world).at(id).isNone())
                free.push_back(id);
    return free[world.random.range(0, std::ssize(free) - 1)];
}

// Measured between the middles of the two blocks. When either id can't be read the way is
// infinite, so such a block doesn't displace one already found.
float wayFrom(const Player& player, const std::string& id) {
    const auto home = Block::read(player.status.text("block")), block = Block::read(id);
    return home && block ? (block->middle() - home->middle()).length() : INFINITY;
}

// Of an alliance's blocks a fort, else the one next to the player's home; empty without any.
std::string blockOfAlliance(World& world, const Player& player, const std::string& name) {
    std::string found;
    // Points into the world map's own blocks, so the map must not change during the search.
    const Value* best = nullptr;
    for (const auto& [key, block] : worldMap(world).blocks.entries()) {
        // An empty name is turned away here, or it would match blocks whose names are empty.
        if (name.empty() || (block.text("guild_name") != name && block.text("guild_short_name") != name))
            continue;
        const std::string id = key.toText();
        // A fort beats a flag at whatever distance, and among equals the nearer one wins. With
        // flags 3 and 2 away and a fort 9 away the fort is found, and a flag 1 away that comes
        // later doesn't replace it.
        const bool fort = block.integer("is_fort") > (best ? best->integer("is_fort") : 0);
        const bool near =
            best && block["is_fort"] == (*best)["is_fort"] && wayFrom(player, id) < wayFrom(player, found);
        if (best && !fort && !near) continue;
        found = id;
        best = &block;
    }
    return found;
}

// The nearest block that the player has explored with such a mine; empty without any.
std::string blockWithMine(World& world, Player& player, std::int64_t resource, std::int64_t level) {
    std::string found;
    for (const std::string& block : player.part<Scouts>().blocks) {
        // The distance is compared first, so the mines are looked up just for blocks that could
        // still win. At equal distance the earlier one stays.
        const bool farther = !found.empty() && wayFrom(player, block) >= wayFrom(player, found);
        // Places listed among the map's others are left out of the search for mines.
        if (farther || worldMap(world).others.has(block)) continue;
        const bool fits = std::ranges::any_of(minesOf(world, block), [&](const auto& entry) {
            const Value& mine = world.table("mine")[entry.second.id];
            return mine.integer("resource") == resource && mine.integer("level") == level;
        });
        if (fits) found = block;
    }
    return found;
}

}  // namespace

Answer api::get_area_to_go(World& world, Player& player, const Value&) {
    Value areas = Value::list();
    for (const std::int64_t area : areasBeyond(world, player)) areas.push(std::to_string(area));
    return Value::map({{"area", player.status["area"]}, {"area_to_go", areas}});
}

Answer api::change_area(World& world, Player& player, const Value& args) {
    const std::int64_t area = args.integer("area");
    // Checked before anything is paid, and against the same set that get_area_to_go() offers.
    if (!areasBeyond(world, player).contains(area)) return refuse(402, "尚无关卡可通往该区域");
    const Value item = listOf(Goods::Item, MOVING_ITEM, 1);
    // The moving item is used when the player has one, otherwise its shop price is taken in
    // crystal. If that fails too, the player stays where he is.
    if (!pay(world, player, affordable(world, player, item) ? item : crystal(shopPrice(world, MOVING_ITEM))))
        return tooPoor();
    player.status.set("area", area);
    // The new home is drawn at random from the free blocks of the area, and settle() follows once
    // both fields are written.
    player.status.set("block", freeHome(world, area));
    settle(world, player);
    return Value::map({{"role_area", area}, {"block", player.status["block"]}});
}

// Kinds of mines that the player can't gather from yet, with the technology that is missing.
Answer api::get_search_block_options(World& world, Player& player, const Value&) {
    Value locked = Value::map();
    // Pairs of a mine's kind and the technology it needs. With 101 researched and 113 not, the
    // answer holds just "6" with the name from the first row of technology 113.
    for (const auto& [kind, technology] : {std::pair{"5", "101"}, {"6", "113"}})
        if (player.part<Research>().levels[technology] == 0)
            locked.set(kind, technologyRow(world, technology, 1)["name"]);
    return locked;
}

void push::wild_search_block(World& world, Player& player, const Value& body) {
    // The mere presence of guild_name selects the search by alliance. The answer goes out even
    // when nothing was found, with an empty block_id.
    const std::string found = body.has("guild_name") ? blockOfAlliance(world, player, body.text("guild_name"))
                                                     : blockWithMine(world, player, body.integer("resource"),
                                                                     body.integer("mine_lv"));
    world.push(player, "Wild__search_block_data__s2c", Value::map({{"block_id", found}}));
}

}  // namespace dev
