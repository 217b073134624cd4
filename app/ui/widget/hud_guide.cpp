/*
 * Answers two questions from the tutorial's present step: which HUD panels may show, and which HUD
 * button the tutorial points at. tutorialAllows() compares the step with a table of gates, and
 * Panels asks it before it opens a panel. HudGuide::run() chooses a button and an action for the
 * step, and pointAt() turns them into a request to the guide. For a step that is not one of the
 * HUD's, run() does nothing.
 */
#include "app/ui/widget/hud_guide.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/go_to.h"
#include "app/ui/guide_steps.h"
#include "app/ui/widget/control.h"

namespace app::ui::widget {

namespace {

constexpr int TOUR_STEP = 1801;  // the town shows itself without the HUD

// A panel may show from a step on, or from the last step of a team.
struct Gate {
    std::string_view panel;
    // A `team` other than 0 decides alone; `step` counts only beside a team of 0. So "l" opens at
    // 2404, the first step that points at its task button.
    int step, team;
};
constexpr Gate GATES[] = {
    {"l", 2404, 0}, {"lt", 0, 18}, {"lb", 0, 16}, {"rt", 0, 14},
    {"rb", 0, 41},  {"r1", 0, 43}, {"r2", 0, 43}, {"r3", 0, 43},
};

constexpr int LEAVE_FIELD_STEP = 1701, STORY_STEP = 4301, LAST_TASK_STEP = 4303, TASK_TEAM = 39;
constexpr int HOME_STEPS[] = {2601, 3003, 3309, 3903};
constexpr int TASK_STEPS[] = {2404, 2501, 2701, 2901, 3001, 3501, 3601, 3801, 3901, 4001};

}  // namespace

bool tutorialAllows(std::string_view panel) {
    if (!getGuideOpen()) return true;
    const int id = game_guide_controller->getGuideId();
    const Gate* gate = std::ranges::find(GATES, panel, &Gate::panel);
    // While the tutorial is open, a panel without a gate stays shut, so a new panel needs a row in
    // GATES.
    if (gate == std::end(GATES) || id == TOUR_STEP) return false;
    return id >= (gate->team ? game_guide_controller->getMaxIdByTeam(gate->team) : gate->step);
}

void HudGuide::run() {
    const int id = game_guide_controller->getGuideId();
    const View& view = m_hud.view();
    auto openTasks = [] { rootController->openView("daily"); };
    if (id == LEAVE_FIELD_STEP)
        pointAt(view.homeButton(), true, [this] { leaveField(); });
    else if (rules::contains(HOME_STEPS, id))
        pointAt(view.homeButton(), false, [this] { m_hud.goHome(); });
    else if (rules::contains(TASK_STEPS, id) || id == game_guide_controller->getMaxIdByTeam(TASK_TEAM))
        pointAt(view.taskButton(), false, openTasks);
    else if (id == LAST_TASK_STEP)
        pointAt(view.taskButton(), true, openTasks);
    else if (id == STORY_STEP)
        pointAt(view.rightButtons().button(4), false, [] { game_guide_controller->goOn(); });
}

void HudGuide::pointAt(const eng::Ref<eng::Node>& target, bool closes, std::function<void()> tapped) {
    // What is saved is the step after the present one: 2404 saves 2405.
    const int id = guide::present();
    guide::pointAt(m_hud,
                   {.step = id,
                    .saves = id + 1,
                    .target = target,
                    .tapped = std::move(tapped),
                    .params = Value::map({{"needClose", closes}, {"flag_swallow", id == STORY_STEP}})});
}

void HudGuide::leaveField() {
    constexpr int TEAM = 17, NEXT = 1703, SHOWN = 1702;
    m_hud.closeView("field");
    game_guide_controller->gameGuide(GameGuideController::Step::Set, TEAM, NEXT, {}, SHOWN);
}

}  // namespace app::ui::widget
