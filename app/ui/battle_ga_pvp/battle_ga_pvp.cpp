/*
 * Binds the model, control and view to the BattleMPVP layout as one screen.
 */
#include "app/ui/battle_ga_pvp/control.h"

namespace app::ui::battle_ga_pvp {

Screen screen() {
    return screenOf<BattleMPVPModel, BattleMPVPControl, BattleMPVPView>(
        {.package = "BattleMPVP", .component = "Main", .alsoUses = {"BattleCommon"}});
}

}  // namespace app::ui::battle_ga_pvp
