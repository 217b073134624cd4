/*
 * Hands building records and help marks straight to game_data and keeps no state itself.
 */
#include "app/upgrade_mng.h"

#include "app/vo/game_data.h"

namespace app {

void BuildingTimers::register_case(const Value& building) { game_data->setBuildingSimpData(building); }

void BuildingTimers::setHelpedByBid(const Value& buildingId) {
    game_data->setBuildingHelpedByBid(buildingId);
}

}  // namespace app
