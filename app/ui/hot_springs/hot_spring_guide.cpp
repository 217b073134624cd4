/*
 * Moves and shows the tutorial steps of team 39, and does nothing while the guide is closed or at
 * another step.
 */
#include "app/ui/hot_springs/hot_spring_guide.h"

#include "app/services/game_guide_controller.h"
#include "app/ui/guide_target.h"

namespace app::ui::hot_springs::guide {

namespace {

constexpr int TEAM = 39;

bool isWithin(int first, int last) {
    const int step = game_guide_controller->getGuideId();
    return getGuideOpen() && step >= first && step <= last;
}

}  // namespace

void goOn(int from, int to) { goOn(from, from, to); }

void goOn(int first, int last, int to) {
    // Outside the range the step stays as it is, so an event that comes late or twice can't throw
    // the guide back.
    if (isWithin(first, last)) game_guide_controller->setGuideId(TEAM, to);
}

void pointAt(const controlBase& screen, const Pointer& pointer) {
    if (!isWithin(pointer.step, pointer.step) || !pointer.target) return;
    Value params = guideTarget(pointer.target);
    params.merge(pointer.params);
    // Set after the merge, so the callback of tapped is the one that counts.
    if (pointer.tapped) params.set("callback"_k, screen.callbackOf(pointer.tapped));
    game_guide_controller->gameGuide(GameGuideController::Step::Show, TEAM, pointer.saves, params,
                                     pointer.step);
}

}  // namespace app::ui::hot_springs::guide
