/*
 * Leads the player through the tutorial's steps on the farm. run() asks for the present step, and
 * runStep() either points at a building, button or seed for it, or passes on to a later step and
 * runs again. The screen reports what has happened through planted(), grown(), harvested() and the
 * two building calls, which check the present step before they move it. The position in the
 * tutorial lives in the guide functions, so run() can be called again at any time to pick up where
 * the player is.
 */
#include "app/ui/field/field_guide.h"

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/building/building_panorama.h"
#include "app/ui/field/control.h"
#include "app/ui/guide_steps.h"

namespace app::ui::field {

namespace {

using Action = View::Action;

constexpr int TALKING_TEAMS[] = {10, 13, 16};

// Steps 1403 to 1406 stand for plots 1 to 4, and 1407 waits for the growth. The harvest steps 1501
// to 1504 count the plots in the same way.
constexpr int FIRST_SEED = 1403, LAST_SEED = 1406, GROWING = 1407;
constexpr int FIRST_HARVEST = 1501, LAST_HARVEST = 1504;

// Whole division drops the place within the team: 1403 gives 14.
constexpr int teamOf(int step) { return step / 100; }

}  // namespace

bool FieldGuide::plants() const { return guide::isWithin(FIRST_SEED, LAST_SEED); }
bool FieldGuide::harvests() const { return guide::isWithin(FIRST_HARVEST, LAST_HARVEST); }
bool FieldGuide::isBefore(int step) const { return getGuideOpen() && guide::present() < step; }
// At step 1404 the sum is 1404 - 1403 + 1, so only plot 2 is allowed; outside the planting steps
// any plot is.
bool FieldGuide::mayPlant(int plot) const { return !plants() || plot == guide::present() - FIRST_SEED + 1; }

void FieldGuide::run() {
    // Set before the tutorial is checked, since the marks also matter to players without one.
    m_farm.view().setGuideMarks(game_guide_controller->passed(building::MARKS_FROM_TEAM));
    if (!getGuideOpen()) return;
    if (isBefore(1202)) guide::withHud(m_farm, [] { rootController->updateMsg("hideall"_k, {}, "widget"); });
    runStep(guide::present());
}

void FieldGuide::runStep(int id) {
    if (guide::speaks(TALKING_TEAMS)) return;
    const bool last = id == game_guide_controller->getMaxIdByTeam(teamOf(id));
    // The last step of teams 10 and 13 is handled as the first step that follows. Only the local
    // id changes here; the stored step stays as it is, and plants() and harvests() below still ask
    // for that one. Team 16 really moves on, through next().
    if (last && teamOf(id) == 10) id = 1101;
    if (last && teamOf(id) == 13) id = 1401;
    if (last && teamOf(id) == 16) return next(1701);
    if (plants()) return pointAtPlanting(id);
    if (harvests()) return pointAtHarvest(id);

    View& view = m_farm.view();
    // Makes the action for a tap on a pointed-at building, so that the tap opens it through the
    // screen.
    auto opens = [this](int site) { return [this, site] { m_farm.openSite(site); }; };
    switch (id) {
        case 903:
            return next(1001);
        case 1101:
            view.reveal(SITE_BARRIER);
            return pointAt(view.farm().site(SITE_BARRIER).hitNode(), 1101, 1102);
        case 1102:
        case 1202:  // the new building decides which touches count
            return guide::pointAtAll(m_farm, id, id);
        case GROWING:
            return guide::hold(id);
        case 1103:
            return guide::pointAtAll(m_farm, 1103, 1104);
        case 1104:
            return pointAt(view.farm().site(SITE_BARRIER).hitNode(), 1104, 1105, opens(SITE_BARRIER));
        case 1105:
            return pointAt(view.menuButton(Action::LevelUp), 1105, 1106);
        // Both are shown as step 1201, so a player who comes back at 1108 joins the same path.
        case 1108:
        case 1201:
            view.reveal(SITE_CRANE);
            return pointAt(view.farm().site(SITE_CRANE).hitNode(), 1201, 1202);
        case 1203:
            return guide::pointAtAll(m_farm, 1203, 1301);
        case 1401:
            return pointAt(view.farm().site(FIRST_PLOT).hitNode(), 1401, 1402, opens(FIRST_PLOT));
        case 1402:
            return pointAt(view.menuButton(Action::Seeds), 1402, 1403);
        case 1505:
            return next(1601);
        case 1701:
            return leaveHome();
        // Steps without a case point at nothing; 1107, for one, waits here until
        // buildingFinished() moves it.
        default:
            return;
    }
}

// run() comes back here for steps that only pass on, so such a step must lead to a different one,
// or the two would call each other without end.
void FieldGuide::next(int id) {
    guide::moveTo(id);
    run();
}

void FieldGuide::pointAt(const eng::Ref<eng::Node>& target, int step, int saves,
                         std::function<void()> tapped) {
    guide::pointAt(m_farm, {.step = step, .saves = saves, .target = target, .tapped = std::move(tapped)});
}

// The hand drags the first seed to the next plot.
void FieldGuide::pointAtPlanting(int id) {
    // Step 1404 gives 31 + 1404 - 1403, which is site 32.
    const int site = FIRST_PLOT + id - FIRST_SEED;
    // goOn() runs the next step at once, so several sown plots are skipped in a row; after the
    // fourth the step is 1407, which is no longer a planting step.
    if (!m_farm.model().cropAt(site).seed.empty()) return goOn(id + 1);  // before the line broke off
    const eng::Vec2 bed = m_farm.view().farm().site(site).cropInWorld();
    guide::pointAt(m_farm, {.step = id,
                            .saves = id,
                            .target = m_farm.view().firstSeed(),
                            .params = Value::map({{"posx2", bed.x},
                                                  {"posy2", bed.y},
                                                  {"guide_remain_arrow", true},
                                                  {"noFocus", true},
                                                  {"scale", 0.5}})});
}

void FieldGuide::pointAtHarvest(int id) {
    // Step 1502 is the first one after a harvest, and the HUD's widgets are brought up to date
    // there.
    if (id == FIRST_HARVEST + 1) guide::withHud(m_farm, [] { rootController->updateWidgetState(); });
    const int site = FIRST_PLOT + id - FIRST_HARVEST;
    if (m_farm.model().cropAt(site).seed.empty()) return goOn(id + 1);  // harvested, as above
    const auto& button = m_farm.view().farm().site(site).harvestButton();
    // grown() runs the step again, and the button is then pointed at if it shows.
    if (!button->visible()) return guide::hold(id);  // sown last, it still grows
    pointAt(button, id, id, [this, site] { m_farm.harvest(site); });
}

// The HUD leads back to the town.
void FieldGuide::leaveHome() {
    m_farm.setHud({"lb", "rt"});
    guide::withHud(m_farm, [this] {
        rootController->updateMsg("guide_talkend"_k, {}, "widget");
        // The home view is closed a moment after the message, and the tutorial is started again
        // only after that. The inner function captures nothing, so it needs nothing of the screen
        // it closes.
        m_farm.after(0.1, [] {
            rootController->closeView("home");
            rootController->updateWidgetState();
            rootController->updateMsg("execGuide"_k, {}, "widget");
        });
    });
}

// --- what the steps wait for

void FieldGuide::buildingPresented() {
    if (guide::present() == 1102) next(1103);
    if (guide::present() == 1202) next(1203);
}

void FieldGuide::buildingFinished(int site) {
    // Other buildings may finish during the tutorial; only the barrier at step 1107 moves it.
    if (site == SITE_BARRIER && guide::present() == 1107) goOn(1201);
}

void FieldGuide::planted() {
    if (plants()) goOn(guide::present() + 1);
}

void FieldGuide::grown() {
    if (guide::present() == GROWING) guide::reach(FIRST_HARVEST);
    // Runs at any step, because a harvest step may be on hold for this very crop.
    run();
}

void FieldGuide::harvested() {
    if (harvests()) goOn(guide::present() + 1);
}

void FieldGuide::goOn(int id) {
    guide::reach(id);
    run();
}

void FieldGuide::explainTreasury() {
    if (getGuideOpen()) guide::explain(m_farm, 501, 502);
}

}  // namespace app::ui::field
