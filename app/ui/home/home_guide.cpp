/*
 * Drives the home's part of the tutorial from the step number that game_guide_controller holds.
 * Each call of run() reads that number afresh, sets what the view may do, tells the HUD whether to
 * hide and then lets one switch act on the step. Taps, the scrolling tour and news of buildings
 * come back later as callbacks, and several of these move the step and call run() again. A step
 * number is its team times 100 plus a place in the team, so 2704 belongs to team 27.
 */
#include "app/ui/home/home_guide.h"

#include "app/frame/root_controller.h"
#include "app/rules/building_kinds.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/guide_steps.h"
#include "app/ui/home/control.h"
#include "app/utils/res_utils.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace app::ui::home {

namespace {

using Step = GameGuideController::Step;

constexpr int TALKING_TEAMS[] = {3, 6, 8, 26, 28};
// The last step of these teams is as good as the first of the next one.
constexpr int TEAMS_THAT_LEAD_ON[] = {3, 6, 8, 26, 28, 29, 39};

constexpr int HUD_FROM_TEAM = 10, HUD_AS_USUAL_FROM_TEAM = 40;

const char* const BRUSH = "broken_brush";

constexpr int teamOf(int step) { return step / 100; }
constexpr int firstStep(int team) { return team * 100 + 1; }

}  // namespace

// The brush of an earlier run goes first, so that it can't appear twice or stay behind once step
// 701 is past. This and the two view settings come before the getGuideOpen() check because they
// must also be right while the guide is closed.
void HomeGuide::run() {
    const int id = game_guide_controller->getGuideId();
    m_home.view().panorama().setDraggable(game_guide_controller->isOver());
    m_home.view().setGuideMarks(game_guide_controller->passed(building::MARKS_FROM_TEAM));
    if (const auto brush = m_home.view().getRootView()->child(BRUSH)) brush->removeFromParent();
    if (!getGuideOpen()) return;
    tellHud(id);
    runStep(id);
}

void HomeGuide::tellHud(int id) {
    if (game_guide_controller->passed(HUD_AS_USUAL_FROM_TEAM)) return;
    // The limit is step 1001: step 902 sends "hideall", step 1001 updates the widget state
    // instead. The comparison is captured as a bool, so the lambda keeps this answer even if the
    // step moves before it runs.
    guide::withHud(m_home, [hide = id < firstStep(HUD_FROM_TEAM)] {
        if (hide)
            rootController->updateMsg("hideall"_k, {}, "widget");
        else
            rootController->updateWidgetState();
    });
}

void HomeGuide::runStep(int id) {
    if (guide::speaks(TALKING_TEAMS)) return;
    const int team = teamOf(id);
    const bool last = id == game_guide_controller->getMaxIdByTeam(team);
    // Changes the local id and not the stored step. On the last step of team 29 the id becomes
    // 3001, and that case moves the guide there itself.
    if (last && rules::contains(TEAMS_THAT_LEAD_ON, team)) id = firstStep(team + 1);
    // Unlike the line above, this stores the new step and starts a whole new run, so the marks and
    // the HUD are judged again. The last step of team 27 leads to 2801 this way.
    if (last && (team == 7 || team == 27)) return next(firstStep(team + 1));

    switch (id) {
        case 401:
            // showFinger() has to come first: it makes the costumes building stand, which
            // View::onCreate() leaves hidden below step 501 while the tutorial lasts.
            m_home.view().showFinger(buildings::KIND_COSTUMES);
            return pointAt(buildings::KIND_COSTUMES, 401, 402);
        case 402:  // the new building decides which touches count
            return guide::pointAtAll(m_home, 402, 402);
        case 403:
            return guide::pointAtAll(m_home, 403, 404);
        case 404:
        case 501:
            return open(buildings::KIND_COSTUMES, 501, 502);
        case 701:
            return findBrush();
        case 702:
        case 704:
            return guide::say(id);
        case 703:
            return guide::pointAtAll(m_home, 703, 704,
                                     Value::map({{"noFocus", true},
                                                 {"doNext", true},
                                                 {"guide_delay", 0.2},
                                                 {"guide_remain_arrow", true}}));
        case 901:
            return tour();
        case 902:
            return open(buildings::KIND_FIELD, 902, 903);
        case 2701:
        case 2901:
            guide::moveTo(id);
            return guide::handToHud(m_home);
        case 2704:
            return open(buildings::KIND_SCOUTS, 2704, 2705);
        case 3001:
            guide::moveTo(id);
            return guide::handToHud(m_home);
        case 3003:
            return guide::handToHud(m_home);
        case 3904:
            return open(buildings::KIND_HOT_SPRING, 3904, 3905);
        case 4001:
            guide::moveTo(id);
            // The step is already 4001 here, even if the id was borrowed from the end of team 39,
            // so completeSoak() works with the guide moved on.
            if (m_home.soakIsOver()) return m_home.completeSoak();
            return guide::handToHud(m_home);
        default:
            return;
    }
}

void HomeGuide::next(int step) {
    guide::moveTo(step);
    run();
}

void HomeGuide::tour() {
    game_guide_controller->gameGuide(Step::Show, 9, 901, Value::map({{"notClose", true}, {"noFocus", true}}),
                                     901);
    // No tap ends this step. When the scroll's time is up the callback sends 902, and run() then
    // points at the field building.
    m_home.view().playMainScene([this] {
        game_guide_controller->gameGuide(Step::Send, 9, 902);
        run();
    });
}

// The step only shows the building.
void HomeGuide::pointAt(int kind, int step, int saves, std::function<void()> tapped) {
    // The kind must have a building in the panorama. It is brought into view before its hit node
    // is handed over as the target.
    building::BuildingNode& building = *m_home.view().panorama().building(kind);
    m_home.view().panorama().bringIntoView(building);
    guide::pointAt(m_home,
                   {.step = step, .saves = saves, .target = building.hitNode(), .tapped = std::move(tapped)});
}

void HomeGuide::open(int kind, int step, int saves) {
    pointAt(kind, step, saves, [this, kind] { m_home.view().lockViewPort(kind); });
}

// Something glimmers on the ground before the player. No building hears the tap there.
void HomeGuide::findBrush() {
    constexpr float BELOW_MIDDLE = 230;
    const eng::Size screen = m_home.view().panorama().size();
    auto brush = eng::make<eng::Sprite>(res_utils::getIcon(BRUSH));
    brush->setName(BRUSH);
    // Positions count down from the top edge: on a screen 640 high the middle is at -320 and the
    // brush at -550.
    brush->setPosition(screen.width / 2, -BELOW_MIDDLE - screen.height / 2);
    brush->run(eng::forever([] { return eng::sequence(eng::fadeTo(0.8f, 0.5f), eng::fadeIn(0.8f)); }));
    m_home.view().getRootView()->add(brush);
    guide::pointAt(
        m_home,
        {.step = 701,
         .saves = 702,
         .target = brush,
         .params = Value::map({{"flag_swallow", true}, {"guide_remain_arrow", true}, {"doNext", true}})});
}

void HomeGuide::buildingPresented() {
    // A building presented at another step leaves the guide where it is.
    if (guide::isWithin(402, 402)) next(403);
}

void HomeGuide::buildingFinished(int kind) {
    // Steps 2704 to 2706 count as waiting for this building; from there the guide goes straight to
    // 2801.
    if (kind != buildings::KIND_SCOUTS || !guide::isWithin(2704, 2706)) return;
    guide::reach(2801);
    run();
}

}  // namespace app::ui::home
