#pragma once

#include <functional>
#include <set>
#include <vector>

#include "app/ui/mine/tiles.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::mine {

// What the player has not explored, and the boxes that exploring has found.
class Fog {
  public:
    explicit Fog(eng::Ref<const Tiles> tiles) : m_tiles(std::move(tiles)) {}

    void setFogLayerVisible(bool visible);
    void updateFog(const std::set<Block>& explored);
    void updateFogCanExplore(std::set<Block> next);  // blocks where a scout may go
    bool canExplore(Block block) const { return canExploreData.contains(block); }
    void showExploreCompleteAnim(Block block);

    void showFogReward(const std::vector<Block>& blocks);
    void showOpenBoxAnimation(Block block, std::function<void()> opened);  // of one that isn't opening yet
    void closeBox(Block block);
    void removeBox(Block block);

  private:
    void clear(Block block);
    eng::Ref<eng::Skeleton> boxOn(Block block) const;

    eng::Ref<const Tiles> m_tiles;
    std::set<Block> canExploreData;
};

}  // namespace app::ui::mine
