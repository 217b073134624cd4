#pragma once

#include <optional>

#include "app/game_context.h"

namespace app {

// The player's buildings, by record id. A building's kind is its `config_id`, 1 to 25; several buildings of
// one kind are told apart by their `sort`. The store keeps copies of what it is given.
class BuildingRecords {
  public:
    void setBuildingData(const Value& records);     // a list or a map; buildings not among them stay
    void setBuildingSimpData(const Value& record);  // one
    const Value& getBuildingData() const { return buildingData; }
    const Value& getBuildingDataBybId(const Value& id) const { return buildingData[id.text()]; }

    Value getBuildingDataById(int kind,
                              std::optional<int> sort = {}) const;   // a copy; an empty map without one
    const Value& updateBuildingData(int kind, const Value& fields);  // the stored record, or none

    void setBuildingHelpedByBid(const Value& id);  // nothing is left to ask the alliance for

  private:
    const Value& find(int kind, std::optional<int> sort = {}) const;

    Value buildingData = Value::map();
};

}  // namespace app
