#include "app/ui/home/home_guide.h"

#include "app/frame/root_controller.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/guide_target.h"
#include "app/ui/home/control.h"
#include "app/ui/mainscene/town_guide.h"

namespace app::ui::home {

namespace {

using Step = GameGuideController::Step;

// Dialogues from a team's first step to the one before its last.
constexpr int TALKING_TEAMS[] = {3, 6, 8, 26, 28};
// The last step of these teams is as good as the first of the next one.
constexpr int TEAMS_THAT_LEAD_ON[] = {3, 6, 8, 26, 28, 29, 39};

constexpr int KIND_SCOUTS = 5, KIND_HOT_SPRING = 6, KIND_COSTUMES = 19, KIND_FIELD = 24;
constexpr int HUD_FROM_TEAM = 10, HUD_AS_USUAL_FROM_TEAM = 40;

constexpr int teamOf(int step) { return step / 100; }
constexpr int firstStep(int team) { return team * 100 + 1; }

Value remaining() { return Value::map({{"guide_remain_arrow", true}}); }

}  // namespace

void HomeGuide::run() {
    const int id = game_guide_controller->getGuideId();
    m_home.view().panorama().setDraggable(game_guide_controller->isOver());
    m_home.view().setGuideMarks(game_guide_controller->passed(mainscene::MARKS_FROM_TEAM));
    if (!getGuideOpen()) return;
    tellHud(id);
    runStep(id);
}

void HomeGuide::tellHud(int id) {
    if (game_guide_controller->passed(HUD_AS_USUAL_FROM_TEAM)) return;
    mainscene::withHud(m_home, [hide = id < firstStep(HUD_FROM_TEAM)] {
        if (hide)
            rootController->updateMsg("hideall"_k, {}, "widget");
        else
            rootController->updateWidgetState();
    });
}

void HomeGuide::runStep(int id) {
    const int team = teamOf(id);
    const bool last = id == game_guide_controller->getMaxIdByTeam(team);
    if (last && rules::contains(TEAMS_THAT_LEAD_ON, team))
        id = firstStep(team + 1);
    else if (last && (team == 7 || team == 27))
        return next(team + 1);
    else if (rules::contains(TALKING_TEAMS, team) && !last)
        return say(id);

    switch (id) {
        case 401:
            m_home.view().showFinger(KIND_COSTUMES);
            return pointAt(KIND_COSTUMES, 401, 402, true, false);
        case 402:
            return show(402, 402, Value::map({{"noFocus", true}}));
        case 403:
            return pointAtAll(403, Value::map({{"noFocus", true}}));
        case 404:
        case 501:
            return pointAt(KIND_COSTUMES, 501, 502, true, true);
        case 701:
            return pointAtAll(701, Value::map({{"guide_remain_arrow", true}, {"doNext", true}}));
        case 702:
        case 704:
            return say(id);
        case 703:
            return pointAtAll(703, Value::map({{"noFocus", true},
                                               {"doNext", true},
                                               {"guide_delay", 0.2},
                                               {"guide_remain_arrow", true}}));
        case 901:
            show(901, 901, Value::map({{"notClose", true}, {"noFocus", true}}));
            return m_home.view().playMainScene([this] {
                game_guide_controller->gameGuide(Step::Send, 9, 902);
                run();
            });
        case 902:
            return pointAt(KIND_FIELD, 902, 903, true, true);
        case 2701:
        case 2901:
            game_guide_controller->setGuideId(teamOf(id), id);
            return mainscene::handGuideToHud(m_home, true);
        case 2704:
            return pointAt(KIND_SCOUTS, 2704, 2705, false, true);
        case 3001:
            game_guide_controller->setGuideId(teamOf(id), id);
            return mainscene::handGuideToHud(m_home, false);
        case 3003:
            return mainscene::handGuideToHud(m_home, false);
        case 3904:
            return pointAt(KIND_HOT_SPRING, 3904, 3905, false, true);
        case 4001:
            game_guide_controller->setGuideId(teamOf(id), id);
            if (m_home.soakIsOver()) return m_home.completeSoak();
            return mainscene::handGuideToHud(m_home, false);
        default:
            return;
    }
}

void HomeGuide::next(int team) {
    game_guide_controller->setGuideId(team, firstStep(team));
    run();
}

void HomeGuide::show(int row, int saves, const Value& params) {
    game_guide_controller->gameGuide(Step::Show, teamOf(saves), saves, params, row);
}

void HomeGuide::say(int id) { show(id, id + 1, remaining()); }

// A tap on the pointer opens the building, unless the step only shows it.
void HomeGuide::pointAt(int kind, int row, int saves, bool shifted, bool opens) {
    Value params = guideTarget(m_home.view().panorama().building(kind)->hitNode());
    if (shifted) {
        params.set("posx"_k, params.num("posx"_k) - 45);
        params.set("posy"_k, params.num("posy"_k) - 10);
    }
    if (opens)
        params.set("callback"_k, m_home.callbackOf([this, kind] { m_home.view().lockViewPort(kind); }));
    show(row, saves, params);
}

// A tap anywhere goes on.
void HomeGuide::pointAtAll(int row, Value params) {
    const Value screen =
        guideTarget(std::static_pointer_cast<eng::Node>(m_home.view().panorama().shared_from_this()));
    for (const auto& [key, value] : screen.entries()) params.set(key, value);
    show(row, row + 1, params);
}

void HomeGuide::buildingPresented() {
    if (game_guide_controller->getGuideId() != 402) return;
    game_guide_controller->setGuideId(4, 403);
    run();
}

void HomeGuide::buildingFinished(int kind) {
    if (kind != KIND_SCOUTS || game_guide_controller->getGuideId() != 2706) return;
    game_guide_controller->gameGuide(Step::Set, 28, 2801);
    run();
}

}  // namespace app::ui::home
