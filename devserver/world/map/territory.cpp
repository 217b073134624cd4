/*
 * Decides which blocks of an alliance count as linked. It gathers the finished land from the map,
 * splits it into connected pieces and keeps those with a fort, or the largest if there is no fort.
 * Only blocks whose mark differs are written and told to visitors.
 */
#include "devserver/world/map/territory.h"

#include <set>

#include "app/rules/place_status.h"
#include "app/rules/world_map.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/world_map.h"

namespace dev {

namespace {

using app::rules::Block;

// Blocks still being built don't connect anything yet.
std::set<Block> landOf(World& world, std::int64_t alliance) {
    std::set<Block> land;
    for (const auto& [id, record] : worldMap(world).blocks.entries())
        if (holderOf(record) == alliance && record.integer("status") >= app::rules::BUILD_STATUS::Guild)
            land.insert(*Block::read(id.toText()));
    return land;
}

// Takes out of the land all that hangs together with its first block.
std::set<Block> takePiece(std::set<Block>& land) {
    std::set<Block> piece;
    std::vector<Block> next{*land.begin()};
    while (!next.empty()) {
        const Block block = next.back();
        next.pop_back();
        // Erasing is the test and the mark in one: a neighbour outside the land or already visited
        // gives 0, so the loop comes to an end.
        if (land.erase(block) == 0) continue;
        piece.insert(block);
        for (const Block& near : block.neighbours()) next.push_back(near);
    }
    return piece;
}

std::set<Block> territoryIn(World& world, std::set<Block> land) {
    std::set<Block> withForts, largest;
    while (!land.empty()) {
        std::set<Block> piece = takePiece(land);
        const bool fort = std::ranges::any_of(piece, [&](const Block& block) {
            return worldMap(world).at(block.id()).integer("is_fort") == 1;
        });
        // Of pieces of equal size the first found stays.
        if (fort)
            withForts.merge(piece);
        else if (piece.size() > largest.size())
            largest = piece;
    }
    return withForts.empty() ? largest : withForts;
}

}  // namespace

void linkTerritory(World& world, std::int64_t alliance) {
    // Blocks without a holder form no territory. A block just lost isn't in the land any more;
    // loseStronghold clears its mark.
    if (alliance == 0) return;
    const std::set<Block> land = landOf(world, alliance), territory = territoryIn(world, land);
    for (const Block& block : land) {
        const std::string id = block.id();
        const int linked = territory.contains(block) ? 1 : 0;
        if (worldMap(world).at(id).integer("is_linked") == linked) continue;
        changeBlock(world, id, Value::map({{"is_linked", linked}}));
        tellVisitors(world, id);
        tellStrongholdVisitors(world, id);
    }
}

}  // namespace dev
