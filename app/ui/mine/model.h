#pragma once

#include <optional>
#include <set>
#include <vector>

#include "app/rules/world_map.h"
#include "app/services/data_base.h"

namespace app::ui::mine {

using rules::Block;

// What the player has explored, for one visit of the map. Who holds the blocks is kept by WildData.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }  // boxes may have been opened since

    // Without fog every block counts as explored.
    bool hasFog() const { return m_hasFog; }
    bool isExplored(Block block) const { return !m_hasFog || m_explored.contains(block); }
    const std::set<Block>& exploredBlocks() const { return m_explored; }
    std::set<Block> getCanExploreBlocks() const;  // fogged ones beside them; empty without fog

    // Explored blocks on which a box still waits, in the order in which they were explored.
    const std::vector<Block>& exploredReward() const { return m_rewards; }
    void completeExplore(Block block);
    void getExploreReward(Block block, std::function<void(const Value& reward)> claimed,
                          std::function<void()> failed);
    void askWhatIsExplored(std::function<void()> done);

    // The player's scouts, as the push channel keeps them.
    const Value& exploringTeams() const;

    // The mine that the player searched for last; the inside of a block reads the very record.
    void setSearchData(const Value& level, const Value& resourceType);
    void resetSearchData() { setSearchData({}, {}); }
    const Value& getSearchData() const { return m_search; }

    // Whether these rooms are others than at the last call.
    bool isAreaChanged(const std::vector<int>& rooms);

    static int getDoorArea(const std::string& temple);

    std::optional<Block> to_map_id;  // the block to show first

  private:
    void onCreate() override { getData("get_role_explore_blocks"); }
    void onEnter() override;
    void readExplored(const Value& answer);

    bool m_hasFog = true;
    std::set<Block> m_explored;
    std::vector<Block> m_rewards;
    Value m_search = Value::map();
    std::optional<std::vector<int>> m_rooms;
};

}  // namespace app::ui::mine
