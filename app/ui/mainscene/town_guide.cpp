/*
 * Carries out the tutorial step that the player has reached, as far as it plays in the town. run()
 * finds the team that the step belongs to, runTeam() hands early teams to other screens or settles
 * which step to begin with, and runStep() looks that step up in a table and acts on it. Steps that
 * move the panorama wait on a timer, save the next step and call run() again. The progress itself
 * lies in game_guide_controller, so a new step must be saved there before run() is called.
 */
#include "app/ui/mainscene/town_guide.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/rules/building_kinds.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/guide_steps.h"
#include "app/ui/mainscene/control.h"

namespace app::ui::mainscene {

namespace {

using Step = GameGuideController::Step;

enum class Does {
    OpenHome,
    OpenField,
    NewFunction,  // announces an opened function
    Go,           // plays the step's story, if it has one, and goes on
    Point,        // at a building, with the step that is saved meanwhile
    PanLeft,      // shows the step and moves the panorama to its end
    PanRight,
    Hud,  // has the next steps
    Say,  // a dialogue with an arrow
};

struct TownStep {
    int id;
    Does does;
    int building = 0;  // kind
    int saves = 0;
};

// A step's id is its team times 100 plus its number, so 2406 is the sixth step of team 24. The
// rows are searched by id, and a step without a row does nothing here. A row that points saves the
// id after its own, as 2001 saves 2002.
constexpr TownStep STEPS[] = {
    {1701, Does::OpenField},
    {1702, Does::Go},
    {2001, Does::Point, buildings::KIND_SUMMON, 2002},
    {2201, Does::Point, buildings::KIND_SEALS, 2202},
    {2401, Does::NewFunction},
    {2404, Does::Hud},
    {2406, Does::Point, buildings::KIND_MAIN, 2407},
    {2501, Does::Hud},
    {2503, Does::Go},
    {2601, Does::Hud},
    {2701, Does::OpenHome},
    {2801, Does::OpenHome},
    {2901, Does::OpenHome},
    {3001, Does::OpenHome},
    {3004, Does::PanRight},
    {3005, Does::Point, buildings::KIND_MAP, 3006},
    {3201, Does::PanRight},
    {3202, Does::Point, buildings::KIND_MAP, 3203},
    {3301, Does::PanRight},
    {3302, Does::Point, buildings::KIND_MAP, 3303},
    {3501, Does::Hud},
    {3601, Does::Hud},
    {3603, Does::PanLeft},
    {3604, Does::Point, buildings::KIND_SEALS, 3605},
    {3801, Does::Hud},
    {3901, Does::Hud},
    {3903, Does::Hud},
    {4001, Does::OpenHome},
    {4101, Does::Go},
    {4301, Does::Hud},
    {4302, Does::Say},
    {4303, Does::Hud},
};

constexpr int FIRST_TEAM = 3;
constexpr int FIRST_FIELD_TEAM = 10;  // before it the home has the steps
constexpr int FIRST_TOWN_TEAM = 17;   // from here on the town has some itself
constexpr int TOUR_TEAM = 18;
constexpr int SKIPPED_TEAM = 31;

constexpr int TALKING_TEAMS[] = {19, 21, 23, 34, 37, 42};
// The panorama shows its right end when these teams begin.
constexpr int RIGHT_END_TEAMS[] = {34, 35, 36};

constexpr float PAN_SECONDS = 2;

// Team 17 begins with 1701.
constexpr int firstStep(int team) { return team * 100 + 1; }

}  // namespace

void TownGuide::run(bool resumes) {
    if (!getGuideOpen()) return;
    const int id = game_guide_controller->getGuideId();
    const bool over = game_guide_controller->isOver();
    m_town.view().setGuideMarks(over);
    // The player may drag the town only once the tutorial is over, since its steps scroll the
    // panorama themselves.
    m_town.view().setDraggable(over);
    if (!over) guide::withHud(m_town, [] { rootController->updateWidgetState(); });
    const auto resume = game_guide_controller->getTeamDefGuideid(id);
    if (!resume) return;
    // A team is due at its own first step and also at the last step of the team before it. A
    // player who finished team 27 but never began 28 thus gets team 28.
    for (int team = FIRST_TEAM; team <= GameGuideController::LAST_TEAM; ++team)
        if (*resume == firstStep(team) || *resume == game_guide_controller->getMaxIdByTeam(team - 1))
            return runTeam(team, resumes, *resume);
}

void TownGuide::runTeam(int team, bool resumes, int resume) {
    GameGuideController& guide = *game_guide_controller;
    // Teams 3 to 9 go on at home and 10 to 16 in the field. The first step is saved before the
    // other screen opens.
    if (team < FIRST_TOWN_TEAM) {
        guide.setGuideId(team, firstStep(team));
        return m_town.openView(team < FIRST_FIELD_TEAM ? "home" : "field");
    }
    // Team 31 has no part of its own here: the progress moves to 3201, and the new run reads it
    // from there.
    if (team == SKIPPED_TEAM) {
        guide.setGuideId(SKIPPED_TEAM + 1, firstStep(SKIPPED_TEAM + 1));
        return run(false);
    }
    if (team == FIRST_TOWN_TEAM || team == TOUR_TEAM) m_town.closeView("home");
    if (team == TOUR_TEAM) return tour();
    // A returning player starts the team anew, and so does one who stands at the end of the team
    // before. Otherwise the current step stays, which lets a later step such as 2406 have its
    // turn.
    if (resumes || resume != firstStep(team)) guide.setGuideId(team, firstStep(team));
    runStep(team, guide.getGuideId());
}

void TownGuide::runStep(int team, int id) {
    GameGuideController& guide = *game_guide_controller;
    // The jump has to come before the dialogue check, because team 34 is in both lists and the
    // return below would skip it.
    if (id == firstStep(team) && rules::contains(RIGHT_END_TEAMS, team)) jumpRight();
    if (guide::speaks(TALKING_TEAMS)) return;
    auto step = std::ranges::find(STEPS, id, &TownStep::id);
    if (step == std::end(STEPS)) return;
    switch (step->does) {
        case Does::OpenHome:
            return m_town.openView("home");
        case Does::OpenField:
            return m_town.openView("field");
        case Does::NewFunction:
            return m_town.openView("mainscene.function_new_open");
        case Does::Go:
            return guide.gameGuide(Step::Set, team, id + 1, {}, id);
        case Does::Point:
            return pointAt(id, step->saves, step->building);
        case Does::PanLeft:
            return pan(id, 0);
        case Does::PanRight:
            return pan(id, 100);
        case Does::Hud:
            return guide::handToHud(m_town);
        case Does::Say:
            return guide::say(id);
    }
}

// The building is scrolled into view before the pointer is set on it. A tap there takes the same
// way as an ordinary tap in the town, through lockViewPort.
void TownGuide::pointAt(int step, int saves, int kind) {
    building::BuildingPanorama& town = m_town.view().panorama();
    const auto building = town.building(kind);
    town.bringIntoView(*building);
    guide::pointAt(m_town, {.step = step,
                            .saves = saves,
                            .target = building->hitNode(),
                            .tapped = [this, name = building->name()] { m_town.view().lockViewPort(name); }});
}

void TownGuide::pan(int id, float percent) {
    // The whole division gives the team: 3603 / 100 is 36.
    game_guide_controller->gameGuide(Step::Show, id / 100, id,
                                     Value::map({{"notClose", true}, {"noFocus", true}}), id);
    m_town.view().panorama().scrollToPercent(percent, PAN_SECONDS, eng::ease::linear);
    // The extra tenth of a second lets the scrolling finish before the next step looks at the
    // panorama.
    m_town.after(PAN_SECONDS + 0.1, [this, id] {
        // If the tutorial has moved on in the meantime, this timer must not set it back to id + 1.
        if (guide::present() != id) return;
        guide::reach(id + 1);
        // With true the team would start again: after 3603 the player would be sent to 3601
        // instead of 3604.
        run(false);
    });
}

// From the right end of the town to its left one, with the dialogue of the tour's step.
void TownGuide::tour() {
    // The check comes a second after the scrolling has ended, so the left end stays in view for a
    // moment.
    constexpr double TOUR_SECONDS = 8, TOUR_ENDS = 9;
    const int id = firstStep(TOUR_TEAM);
    game_guide_controller->gameGuide(Step::Show, TOUR_TEAM, id, Value::map({{"noFocus", true}}), id);
    jumpRight();
    m_town.view().panorama().scrollToPercent(0, TOUR_SECONDS, eng::ease::linear);
    m_town.after(TOUR_ENDS, [this] {
        constexpr int id = firstStep(TOUR_TEAM);
        if (guide::present() != id) return;
        guide::reach(id + 1);
        run(false);
    });
}

// Percent 0 is the left end and 100 the right one; zero seconds means no visible movement.
void TownGuide::jumpRight() { m_town.view().panorama().scrollToPercent(100, 0); }

void TownGuide::runTrigger() {
    if (getGuideOpen()) guide::explain(m_town, 401, 401);
}

}  // namespace app::ui::mainscene
