/*
 * Describes the battle screen: its model, control and view, and its packages.
 */
#include "app/ui/battle/control.h"

namespace app::ui::battle {

Screen screen() {
    return screenOf<battleModel, battleControl, battleView>(
        {.package = "Battle", .component = "Main", .alsoUses = {"BattleCommon"}});
}

}  // namespace app::ui::battle
