#pragma once

#include "app/config_utils/table.h"
#include "app/game_context.h"

namespace app {

// The player's copy of the shared world map: a record for each block, temple and gate, by its block id
// ("12-40": column and row). Records are the server's; those of temples also hold `config`, their row of
// design data. Changes tell the world map which blocks to draw anew.
class WildData {
  public:
    void initialize();  // puts the temples in

    void updateWildData(const Value& answer);     // the whole map or some rooms: replaces records
    void syncWildBlockData(const Value& update);  // one record: changes the fields that the update has
    void syncWildBlockSuggestCountry(const Value& blockId, const Value& flags);

    const Value& getMineData() const { return world_map_res; }
    const Value& getMineDataById(const Value& blockId) const { return world_map_res[blockId.text()]; }
    static const Table& getTempleConfig();

    int getMyArea() const;
    const Value& getBornBlock() const { return block; }  // the player's home, none before the first answer
    void updateMyArea(int area) { this->area = area; }
    void updateBornBlock(const Value& blockId) { block = blockId; }

  private:
    Value getBlockData(const Value& blockId);  // a new record where there is none

    Value world_map_res = Value::map();
    Value area;
    Value block;
};

}  // namespace app
