/*
 * Chains the battles: when one is over the model is asked for the next, which starts once it has
 * arrived, and if there is none the fight is settled.
 */
#include "app/ui/mission/wave_control.h"

namespace app::ui::mission {

void WaveControl::onCreate() {
    on(MSG_CLOSE, &WaveControl::askToLeave);
    on("toBattle"_k, [this] { waveView().turnToBattlePosition(); });
}

void WaveControl::handleRoleAnimationEvent(const battle::RoleModel& role, const eng::SkeletonEvent& event) {
    if (event.name == "start")
        waveView().glide(role);
    else if (event.name != "end")
        battleControl::handleRoleAnimationEvent(role, event);
}

void WaveControl::exitFight(bool win) {
    // A fight that has reached its end state neither fetches another battle nor settles.
    if (state() == BATTLE_CONST::STATE_END) return;
    setState(BATTLE_CONST::STATE_OVER);
    if (!waveModel().next([this] { startOnceBattle(); })) settle(win);
}

}  // namespace app::ui::mission
