/*
 * Keeps and drives the tutorial's progress. gameGuide records a step locally, sends it to the
 * server, and then shows the overlay or plays a story; goOn and repeat work from the other end,
 * looking up which screen owns the current step and sending "execGuide". The current step is no
 * field of its own but is derived from the saved guide data and the teams, so init must have run
 * before. One-tap hints take a separate path with saved data of their own.
 */
#include "app/services/game_guide_controller.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/guide.h"
#include "app/config_utils/guide_owner.h"
#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"
#include "app/services/network_wrap.h"
#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"

namespace app {

namespace {

constexpr int FIRST_ID = 101;

const char* const OVERLAY = "guide_pop";
const char* const TOWN = "mainscene";

int firstStep(int team) { return team * 100 + 1; }

const config::Guide* row(int id) { return config_tables->find<config::Guide>(std::to_string(id)); }

std::string ownerOf(int step) {
    // Both ends of a range belong to it; where ranges overlap, the first row wins.
    for (const config::GuideOwner& owner : config_tables->all<config::GuideOwner>())
        if (step >= owner.from && step <= owner.to) return owner.screen;
    return "";
}

// Saves without the wait overlay; the player waits for it only where something is to happen once it is saved.
// The request holds the live record: sent again after a failure, it carries what has been reached by then.
void save(const char* api, const char* field, const Value& steps, std::function<void()> saved = {}) {
    auto request = std::make_shared<NetParams>(api, Value::map({{field, steps}}));
    request->setNoLoading();
    // Has to be set before the lambda below moves `saved` away.
    request->awaited = saved != nullptr;
    network_wrap->sendHttpRequest(NOBODY, request, [saved = std::move(saved)](const std::string&) {
        if (saved) saved();
    });
}

}  // namespace

bool getGuideOpen() { return !game_switches().GUIDE_SKIP; }

void GameGuideController::init() {
    teams.clear();
    for (Row row : getTableConfig("guide_team")) {
        Team team;
        team.teamid = Value(row.key().toText()).integer();
        team.force_off = row["force_off"_k].num() == 1;
        for (const config::Guide& step : config_tables->all<config::Guide>())
            if (step.team_id == team.teamid) team.ids.push_back(step.id);
        // getMaxIdByTeam takes the last element for the team's last step, so the ids must be in
        // order.
        std::sort(team.ids.begin(), team.ids.end());
        teams.push_back(std::move(team));
    }
    std::sort(teams.begin(), teams.end(), [](const Team& a, const Team& b) { return a.teamid < b.teamid; });
}

// Null for an unknown number. The pointer leads into `teams` and holds only until init runs again.
const GameGuideController::Team* GameGuideController::team(int number) const {
    auto found =
        std::find_if(teams.begin(), teams.end(), [&](const Team& team) { return team.teamid == number; });
    return found == teams.end() ? nullptr : &*found;
}

GameGuideController::TeamState GameGuideController::checkTeamOpen(int number) const {
    const Team* found = team(number);
    if (!found) return TeamState::None;
    return found->force_off ? TeamState::ForcedOff : TeamState::Open;
}

// The keys are compared as numbers, so team 10 ranks above team 9. With nothing saved yet the
// player is in team 1.
int GameGuideController::getGuideTeam() const {
    std::int64_t highest = 1;
    for (const auto& [team, id] : game_data->getGuideData().entries())
        highest = std::max<int>(highest, Value(team.toText()).integer());
    return static_cast<int>(highest);
}

// An open team gives its saved step. A forced-off one is passed over: with teams 5 and 6 off and 7
// open, a player in team 5 stands at 701. The walk ends at the first number that the table lacks,
// so team numbers must be consecutive. A team that isn't in the table gives its own first step: if
// the table ends at 43, a player saved in team 44 stands at 4401, and isOver holds.
int GameGuideController::getGuideId() const {
    int number = getGuideTeam();
    const TeamState state = checkTeamOpen(number);
    if (state == TeamState::Open)
        return game_data->getGuideData()[std::to_string(number)].integerOr(FIRST_ID);
    while (checkTeamOpen(number) == TeamState::ForcedOff && team(number + 1)) ++number;
    return firstStep(number);
}

void GameGuideController::setGuideId(int team, int id) { game_data->setGuideData(team, id); }

std::optional<int> GameGuideController::getTeamDefGuideid(int id) const {
    const config::Guide* step = row(id);
    return step ? std::optional(step->go_to) : std::nullopt;
}

// Also 0 for an unknown team, so passed() holds for it at once.
int GameGuideController::getMaxIdByTeam(int number) const {
    const Team* found = team(number);
    return found && !found->ids.empty() ? found->ids.back() : 0;
}

// A forced-off team is recorded and skipped: the same action runs again with the next team's first
// step, until an open team or a missing one ends the recursion. With team 3 off, a call for 305
// saves that step and goes on with 401. An unknown team saves nothing.
void GameGuideController::gameGuide(Step step, int number, int id, const Value& params, int showId) {
    if (!getGuideOpen()) return;
    switch (checkTeamOpen(number)) {
        case TeamState::None:
            return;
        case TeamState::ForcedOff:
            sendGuideData(number, id);
            if (team(number + 1)) gameGuide(step, number + 1, firstStep(number + 1), params, showId);
            return;
        case TeamState::Open:
            break;
    }
    sendGuideData(number, id);
    if (step == Step::Show) return showGuide(params, showId);
    // Send ends here with its step already saved, and so does Set for an id without a row.
    if (step != Step::Set || !row(id)) return;
    // A missing successor marks the end of a team, so its ids must have no gaps: if 105 is the
    // last, row 106 is absent and 201 is saved for team 2. That raises getGuideTeam, and with it
    // the current step.
    if (!row(id + 1)) sendGuideData(number + 1, firstStep(number + 1));
    playStory(showId ? showId : id);
}

void GameGuideController::playStory(int id) {
    const config::Guide* step = row(id);
    if (!step || step->story.empty()) return;
    rootController->closeView(OVERLAY);
    auto toTown = [](const Value&) {
        rootController->openView(TOWN);
        return Value();
    };
    rootController->openView("story",
                             Value::map({{"id", step->story}, {"callback", Value::Function(toTown)}}));
}

void GameGuideController::sendGuideData(int team, int id) {
    setGuideId(team, id);
    save("guide_step", "step", game_data->getGuideData());
}

void GameGuideController::showGuide(Value params, int showId) {
    if (!params.isMap()) params = Value::map();
    params.set("show_id"_k, showId);
    if (rootController->hasChild(OVERLAY))
        rootController->updateMsg("updateGuide"_k, params, OVERLAY);
    else
        rootController->openView(OVERLAY, params);
}

// Several calls before the next frame lead to one tellOwner, as m_goesOn stays up until then.
// repeat shares the flag, so goOn does nothing while repeat waits for its answer.
void GameGuideController::goOn() {
    if (!getGuideOpen() || std::exchange(m_goesOn, true)) return;
    eng::context().scheduler->after(
        0,
        [this] {
            // Lowered first, so that whatever tellOwner sets off may call goOn again.
            m_goesOn = false;
            tellOwner();
        },
        m_life.alive());
}

// In other scenes the player watches something; the town goes on when it is entered again.
void GameGuideController::tellOwner() {
    const auto scene = rootController->getRootControl();
    if (!scene || scene->name() != TOWN) return;
    if (isOver()) return rootController->updateMsg("execGuide"_k, {}, "parent");
    const std::string owner = ownerOf(getGuideId());
    // An open owner gets the message itself, with false. If it isn't open, everything above the
    // town closes and "parent" gets true instead.
    const bool open = owner == TOWN || rootController->hasChild(owner);
    rootController->closeAbove(open ? owner : TOWN);
    rootController->updateMsg("execGuide"_k, !open, !open || owner == TOWN ? "parent" : owner);
}

// What failed may have been done all the same, and only its answer lost.
void GameGuideController::repeat() {
    if (isOver() || std::exchange(m_goesOn, true)) return;
    rootController->updateMsg("rest"_k, {}, OVERLAY);  // until it is known where the player stands
    const auto begin = [this] {
        m_goesOn = false;
        beginAnew();
    };
    auto request = std::make_shared<NetParams>("card_open", Value(), [begin](const Value&) { begin(); });
    // Success and failure both end in begin; with the flag left up, goOn and repeat would do
    // nothing from then on.
    request->failed = begin;
    request->setNoLoading();
    sendRequest(m_life.alive(), request);
}

// A scene with steps of its own shows the present one again. Another one gives way to the town, unless the
// player is free to go on in it.
void GameGuideController::beginAnew() {
    const auto scene = rootController->getRootControl();
    // Asked before closeView takes the overlay away, since the last branch depends on it.
    const bool held = rootController->hasChild(OVERLAY);
    if (!scene) return;
    rootController->closeView(OVERLAY);
    if (scene->name() == TOWN) rootController->closeAbove(TOWN);
    if (scene->name() == TOWN || scene->name() == ownerOf(getGuideId()))
        rootController->updateMsg("execGuide"_k, true, "parent");
    else if (held)
        rootController->openView(TOWN);
}

std::optional<int> GameGuideController::getTriggerGuide(int team) const {
    const Value id = game_data->getTriggerGuideData(team);
    return id.num() > 0 ? std::optional<int>(id.integer()) : std::nullopt;
}

// The hint saves its step when the player taps it, closes with the answer, and only then the next one may
// come. A tap while the save is under way does nothing; after a dropped request the next tap saves again.
void GameGuideController::setTriggerGuide(int team, int id, const Value& target, std::function<void()> done) {
    // The function may be copied and its captures are const, so the weak pointer sits behind a
    // shared one: all copies then see the same save.
    auto sendcall = [team, id, done = std::move(done),
                     saving = std::make_shared<std::weak_ptr<void>>()](const Value& close) {
        if (!saving->expired()) return Value();
        auto underWay = std::make_shared<char>();  // lives as long as the request
        *saving = underWay;
        game_data->setTriggerGuideData(team, id);
        // underWay is captured only to be kept alive: it goes when this callback is destroyed,
        // `saving` expires, and a tap can save again.
        save("stage_guide_step", "stage_step", game_data->getTriggerGuideData(), [close, done, underWay] {
            close();
            if (done) done();
        });
        return Value();
    };
    rootController->openView("guide_trigger_pop",
                             Value::map({{"teamid", team},
                                         {"guideid", id},
                                         {"tar_data", target},
                                         {"sendcall", Value::Function(std::move(sendcall))}}));
}

}  // namespace app
