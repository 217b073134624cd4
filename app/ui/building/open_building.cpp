/*
 * Picks the pop-up for a tapped building: level 1 and above opens the menu, while below that a
 * lefttime of 30 leads to "speedup" and one of 0 to "build_unlock".
 */
#include "app/ui/building/open_building.h"

#include "app/frame/root_controller.h"

namespace app::ui::building {

void openBuildingPop(const BuildingEntry& entry, const Value& tap) {
    Value params = Value::map({{"id", entry.id}, {"callback", tap["callback"_k]}});
    if (entry.level < 1)
        return rootController->openView(entry.lefttime > 0 ? "speedup" : "build_unlock", params);
    for (Key key : {"x"_k, "y"_k, "task_id"_k}) params.set(key, tap[key]);
    rootController->openView("mainscene.function_pop", params);
}

}  // namespace app::ui::building
