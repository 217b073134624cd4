#pragma once

#include "app/ui/building/building_entry.h"

namespace app::ui::building {

// The pop-up for a tapped building of the town or the home: its menu, or while it is not built its unlock or
// the speed-up of a running one. `tap` says where the menu stands and what waits for it.
void openBuildingPop(const BuildingEntry& entry, const Value& tap);

}  // namespace app::ui::building
