/*
 * Translates what a screen wants of the tutorial into calls of the guide controller, which holds
 * the progress. A step's number carries its team in the hundreds, so 704 belongs to team 7.
 * Speaking, holding and pointing all end in show(), which keeps the step on display apart from the
 * one to save. The one-tap hints of explain() go by the controller's trigger guides instead, and
 * the last two functions pass the tutorial on to the HUD.
 */
#include "app/ui/guide_steps.h"

#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "engine/scene/node.h"

namespace app::guide {

namespace {

using Step = GameGuideController::Step;

const char* const HUD = "widget";

// The team comes from the step to save, not from the one displayed: say(704) shows 704, with 705
// and team 7 as the progress.
void show(int step, int saves, const Value& params) {
    game_guide_controller->gameGuide(Step::Show, saves / 100, saves, params, step);
}

}  // namespace

int present() { return getGuideOpen() ? game_guide_controller->getGuideId() : 0; }

bool isWithin(int first, int last) { return getGuideOpen() && present() >= first && present() <= last; }

void moveTo(int step) { game_guide_controller->setGuideId(step / 100, step); }

void moveTo(int first, int last, int step) {
    if (isWithin(first, last)) moveTo(step);
}

void reach(int step) { game_guide_controller->gameGuide(Step::Set, step / 100, step); }

void say(int step) { show(step, step + 1, Value::map({{"guide_remain_arrow", true}})); }

// The team's highest step is left out: if that is 705, step 704 is spoken and 705 gives false, so
// the caller has to deal with it.
bool speaks(std::span<const int> teams) {
    const int step = present(), team = step / 100;
    if (!rules::contains(teams, team) || step >= game_guide_controller->getMaxIdByTeam(team)) return false;
    say(step);
    return true;
}

void hold(int step) { show(step, step, Value::map({{"noFocus", true}})); }

bool pointAt(const controlBase& screen, const Pointer& pointer) {
    if (!pointer.target || !pointer.target->onStage()) return false;
    // What was pressed before the finger came would lie over the target.
    if (rules::contains(rootController->popStack(), screen.name())) rootController->makeFront(screen.name());
    Value params = Value::map({{"node_tar", Value::object(pointer.target)}, {"part", pointer.part}});
    // The flags are merged before the callback is set, so `tapped` wins over a callback among
    // them.
    params.merge(pointer.params);
    if (pointer.tapped) params.set("callback"_k, screen.callbackOf(pointer.tapped));
    show(pointer.step, pointer.saves, params);
    return true;
}

void pointAtAll(const controlBase& screen, int step, int saves, const Value& params) {
    pointAt(screen,
            {.step = step, .saves = saves, .target = screen.viewOf()->getRootView(), .params = params});
}

// Each hint's callback starts the next, so 1201 to 1203 makes three in a row, and the target is
// looked up only when its hint's turn comes. The callback holds a mere reference to the screen and
// is therefore bound to its life.
void explain(const controlBase& screen, int first, int last, const HintTarget& target) {
    const int team = first / 100;
    if (game_guide_controller->getTriggerGuide(team) == last) return;
    game_guide_controller->setTriggerGuide(team, first, target ? target(first) : Value(),
                                           screen.life().bind([&screen, first, last, target] {
                                               if (first < last) explain(screen, first + 1, last, target);
                                           }));
}

void handToHud(controlBase& screen) {
    withHud(screen, [&screen] {
        rootController->updateMsg("guide_talkend"_k, {}, HUD);
        screen.after(0.1, [] {
            rootController->updateWidgetState();
            rootController->updateMsg("execGuide"_k, {}, HUD);
        });
    });
}

void withHud(controlBase& screen, std::function<void()> act) {
    constexpr double HUD_OPENS = 0.3;
    if (rootController->hasChild(HUD))
        act();
    else
        screen.after(HUD_OPENS, std::move(act));
}

}  // namespace app::guide
