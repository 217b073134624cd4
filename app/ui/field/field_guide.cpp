#include "app/ui/field/field_guide.h"

#include "app/frame/root_controller.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/field/control.h"
#include "app/ui/guide_target.h"
#include "app/ui/mainscene/building_panorama.h"
#include "app/ui/mainscene/town_guide.h"

namespace app::ui::field {

namespace {

using Step = GameGuideController::Step;
using Action = View::Action;

// Dialogues from a team's first step to the one before its last.
constexpr int TALKING_TEAMS[] = {10, 13, 16};

constexpr int FIRST_SEED = 1403, LAST_SEED = 1406, GROWING = 1407;
constexpr int FIRST_HARVEST = 1501, LAST_HARVEST = 1504;

constexpr int teamOf(int step) { return step / 100; }
constexpr bool within(int id, int first, int last) { return id >= first && id <= last; }

int current() { return game_guide_controller->getGuideId(); }

}  // namespace

bool FieldGuide::plants() const { return getGuideOpen() && within(current(), FIRST_SEED, LAST_SEED); }
bool FieldGuide::harvests() const { return getGuideOpen() && within(current(), FIRST_HARVEST, LAST_HARVEST); }
bool FieldGuide::isBefore(int step) const { return getGuideOpen() && current() < step; }
bool FieldGuide::mayPlant(int plot) const { return !plants() || plot == current() - FIRST_SEED + 1; }

void FieldGuide::run() {
    m_farm.view().setGuideMarks(game_guide_controller->passed(mainscene::MARKS_FROM_TEAM));
    if (!getGuideOpen()) return;
    if (isBefore(1202))
        mainscene::withHud(m_farm, [] { rootController->updateMsg("hideall"_k, {}, "widget"); });
    runStep(current());
}

void FieldGuide::runStep(int id) {
    const bool last = id == game_guide_controller->getMaxIdByTeam(teamOf(id));
    if (rules::contains(TALKING_TEAMS, teamOf(id)) && !last)
        return show(id, id + 1, Value::map({{"guide_remain_arrow", true}}));
    if (last && teamOf(id) == 10) id = 1101;
    if (last && teamOf(id) == 13) id = 1401;
    if (last && teamOf(id) == 16) return next(1701);
    if (within(id, FIRST_SEED, LAST_SEED)) return pointAtPlanting(id);
    if (within(id, FIRST_HARVEST, LAST_HARVEST)) return pointAtHarvest(id);

    View& view = m_farm.view();
    const Value silent = Value::map({{"noFocus", true}});
    auto opens = [this](int site) { return [this, site] { m_farm.openSite(site); }; };
    switch (id) {
        case 903:
            return next(1001);
        case 1101:
            view.reveal(SITE_BARRIER);
            return pointAt(view.farm().site(SITE_BARRIER).hitNode(), 1101, 1102);
        case 1102:
        case 1202:
        case GROWING:
            return show(id, id, silent);
        case 1103:
            return pointAtAll(1103, 1104);
        case 1104:
            return pointAt(view.farm().site(SITE_BARRIER).hitNode(), 1104, 1105, opens(SITE_BARRIER));
        case 1105:
            return pointAt(view.menuButton(Action::LevelUp), 1105, 1106);
        case 1108:
        case 1201:
            view.reveal(SITE_CRANE);
            return pointAt(view.farm().site(SITE_CRANE).hitNode(), 1201, 1202);
        case 1203:
            return pointAtAll(1203, 1301);
        case 1401:
            return pointAt(view.farm().site(FIRST_PLOT).hitNode(), 1401, 1402, opens(FIRST_PLOT));
        case 1402:
            return pointAt(view.menuButton(Action::Seeds), 1402, 1403);
        case 1505:
            return next(1601);
        case 1701:
            return leaveHome();
        default:
            return;
    }
}

// Goes on at once, on this device only.
void FieldGuide::next(int id) {
    game_guide_controller->setGuideId(teamOf(id), id);
    run();
}

void FieldGuide::show(int row, int saves, const Value& params) {
    game_guide_controller->gameGuide(Step::Show, teamOf(saves), saves, params, row);
}

// A step whose button is not there waits for the next run.
void FieldGuide::pointAt(const std::shared_ptr<eng::Node>& target, int row, int saves,
                         std::function<void()> tapped) {
    if (!target) return;
    Value params = guideTarget(target);
    if (tapped) params.set("callback"_k, m_farm.callbackOf(std::move(tapped)));
    show(row, saves, params);
}

void FieldGuide::pointAtAll(int row, int saves) {
    Value params = guideTarget(m_farm.view().getRootView());
    params.set("noFocus"_k, true);
    show(row, saves, params);
}

// The hand drags the first seed to the next plot.
void FieldGuide::pointAtPlanting(int id) {
    const auto seed = m_farm.view().firstSeed();
    if (!seed) return;
    const eng::Vec2 bed = m_farm.view().farm().site(FIRST_PLOT + id - FIRST_SEED).cropInWorld();
    Value params = guideTarget(seed);
    for (const auto& [key, value] : {std::pair<Key, Value>{"posx2"_k, bed.x},
                                     {"posy2"_k, bed.y},
                                     {"guide_remain_arrow"_k, true},
                                     {"noFocus"_k, true},
                                     {"scale"_k, 0.5}})
        params.set(key, value);
    show(id, id, params);
}

void FieldGuide::pointAtHarvest(int id) {
    if (id == FIRST_HARVEST + 1) mainscene::withHud(m_farm, [] { rootController->updateWidgetState(); });
    const int site = FIRST_PLOT + id - FIRST_HARVEST;
    pointAt(m_farm.view().farm().site(site).harvestButton(), id, id, [this, site] { m_farm.harvest(site); });
}

// The HUD leads back to the town.
void FieldGuide::leaveHome() {
    m_farm.setHud({"lb", "rt"});
    mainscene::withHud(m_farm, [this] {
        rootController->updateMsg("guide_talkend"_k, {}, "widget");
        m_farm.after(0.1, [] {
            rootController->closeView("home");
            rootController->updateWidgetState();
            rootController->updateMsg("execGuide"_k, {}, "widget");
        });
    });
}

// --- what the steps wait for

void FieldGuide::buildingPresented() {
    if (current() == 1102) next(1103);
    if (current() == 1202) next(1203);
}

void FieldGuide::buildingFinished(int site) {
    if (site != SITE_BARRIER || current() != 1107) return;
    game_guide_controller->gameGuide(Step::Set, 12, 1201);
    run();
}

void FieldGuide::planted() {
    if (!plants()) return;
    game_guide_controller->gameGuide(Step::Set, 14, current() + 1);
    run();
}

void FieldGuide::grown() {
    if (getGuideOpen() && current() == GROWING)
        game_guide_controller->gameGuide(Step::Set, 15, FIRST_HARVEST);
    run();
}

void FieldGuide::harvested() {
    if (!harvests()) return;
    game_guide_controller->gameGuide(Step::Set, 15, current() + 1);
    run();
}

void FieldGuide::runTrigger(bool anew) {
    constexpr int TEAM = 5, FIRST = 501, LAST = 502;
    const auto seen = game_guide_controller->getTriggerGuide(TEAM);
    if (!getGuideOpen() || seen == LAST) return;
    game_guide_controller->setTriggerGuide(TEAM, anew || !seen ? FIRST : LAST, Value::map(),
                                           [this, alive = m_farm.life().alive()] {
                                               if (alive) runTrigger(false);
                                           });
}

}  // namespace app::ui::field
