#pragma once

#include "app/ui/building/building_model.h"

namespace app::ui::mainscene {

// The town's nine function buildings, by their places.
class Model : public building::BuildingModel {
  public:
    Model() : BuildingModel({1, 14, 23, 15, 21, 16, 17, 20, 22}) {}
};

}  // namespace app::ui::mainscene
