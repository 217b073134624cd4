/*
 * Fixes the nine building kinds that the town's model holds; the panorama's table places the same
 * nine, and the view asks this model for the entry of each.
 */
#pragma once

#include "app/rules/building_kinds.h"
#include "app/ui/building/building_model.h"

namespace app::ui::mainscene {

// The town's nine function buildings, by their places.
class Model : public building::BuildingModel {
  public:
    Model()
        : BuildingModel({buildings::KIND_MAIN, buildings::KIND_SUMMON, buildings::KIND_SEALS,
                         buildings::KIND_HISTORY, buildings::KIND_ARENA, buildings::KIND_SHOP,
                         buildings::KIND_WORKSHOP, buildings::KIND_MAP, buildings::KIND_ALLIANCE}) {}
};

}  // namespace app::ui::mainscene
