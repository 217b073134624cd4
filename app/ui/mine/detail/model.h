#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "app/config_utils/table.h"
#include "app/services/data_base.h"

namespace app::ui::mine::detail {

enum class Miner { None = 0, Ally = 1, Other = 2, Player = 3 };  // also pages and numbers of pictures

// A mine for teams.
struct MineEntry {
    Row config;
    Value data;                  // the server's record
    std::string guildShortName;  // of the block's owner
    bool blockEnabled = false;   // the block is linked to its owner's territory
    double finish = 0;           // when its miner is through, a moment of the server's time

    int position() const { return data.integer("position"_k); }
    double amount() const { return data.num("amount"_k); }
    double totalTime() const { return data.num("total_time"_k); }
    Miner minerType() const;
    std::string leader() const;    // the character who leads the miner's team, "" without one
    double remainTime() const;     // seconds
    double currentAmount() const;  // what he has gathered so far
};

// A mine that belongs to the block's owner.
struct GuildMine {
    Row config;
    int mine_index = 1;  // from the left
    std::string guild, guildShortName;
    Value guildId;
    bool blockEnabled = false;
};

// The area of a block, by its row of the table "temple" or its tile on the map's layer of areas.
int areaOf(const std::string& blockId, const Value& groundGID);

class Model : public dataBase {
  public:
    Model() { m_duress = true; }  // the server tells of blocks that somebody has entered

    const std::string& blockId() const { return m_blockId; }
    int getCurrentArea() const { return areaOf(m_blockId, params()["groundGID"_k]); }

    // News of the block and of what stands in its middle. That of another block, which comes late, is
    // dropped.
    void updateMineData(const Value& block);
    void updateMineDataByBuildingData(const Value& building);
    const Value& block() const { return m_block; }  // none before the first data
    std::vector<MineEntry>& getMineDataList() { return m_mines; }
    const std::vector<MineEntry>& getMineDataList() const { return m_mines; }
    const MineEntry* mineAt(int position) const;
    std::vector<GuildMine> getGuildMineList() const;

    // Where the mine is that the player has searched for on the map. Asked once: the search is over then.
    std::optional<int> takeSearchResult();

    Value getSharePositionInfo() const;
    void blockActionCheck(std::string_view action, int position, std::function<void()> allowed);

  private:
    void onCreate() override;
    void onEnter() override { updateMineData(data()["wild_block_data"_k]); }

    std::string m_blockId;
    Value m_block;
    std::vector<MineEntry> m_mines;
};

}  // namespace app::ui::mine::detail
