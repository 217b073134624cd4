#pragma once

#include <map>

#include "app/game_context.h"
#include "app/ui/mine/tiles.h"

namespace app::ui::mine {

// The player's teams on a block, a portrait each: a list of {leaderCId, status}.
void updateMyTeamStatusOnSlot(const Tiles& tiles, Block block, const Value& teams);

// The player's two scouts on the map. A scout that sets out comes as a bird and then stands on its block as a
// portrait, beside the time that is left.
class Scouts {
  public:
    explicit Scouts(eng::Ref<const Tiles> tiles) : m_tiles(std::move(tiles)) {}

    void createExploreQueue(const Value& scout, bool flies);
    void removeExploreQueue(int scout);
    void updateExploreBlock(Block block, std::int64_t seconds);

  private:
    void land(const Value& scout, Block block);

    eng::Ref<const Tiles> m_tiles;
    std::map<int, Block> birdPositions;  // where each scout is or flies to
};

}  // namespace app::ui::mine
