// The battle of a rally against a place that nobody owns.
#include "app/ui/battle_ga_pvp/control.h"

namespace app::ui::battle_ga_pvb {

namespace {

class BattleMPVBView : public battle_ga_pvp::BattleMPVPView {
    void onEnter() override { u_view->controller("c1").select(1); }
};

}  // namespace

Screen screen() {
    return screenOf<battle_ga_pvp::BattleMPVPModel, battle_ga_pvp::BattleMPVPControl, BattleMPVBView>(
        {.package = "BattleMPVP", .component = "Main", .alsoUses = {"BattleCommon"}});
}

}  // namespace app::ui::battle_ga_pvb
