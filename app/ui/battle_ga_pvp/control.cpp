/*
 * Feeds the logged rounds of a rally's battle to the current stage, one at a time. Synced logs are
 * cached in the model; tick fetches the next round, sets m_locked and hands it to m_skillObj,
 * which calls getLogOnce when it has been shown. A log with a stage ends the current one instead,
 * and the closing animation leads to startStage. The lock stays on once the battle is over and the
 * settlement has opened.
 */
#include "app/ui/battle_ga_pvp/control.h"

#include "app/services/push/proto_mgr.h"
#include "app/ui/battle/battle_utils.h"
#include "app/ui/battle_ga_pvp/lvl.h"
#include "app/ui/battle_ga_pvp/m1v1.h"
#include "app/ui/battle_ga_pvp/mv1.h"
#include "app/utils/event_mgr.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;
using namespace ui_const;

namespace {

// Seconds for a queue to close up, and the pause before the second stage begins.
constexpr double QUEUE_MOVES = 1.5, BREATH = 0.3;

}  // namespace

// Both are defined here because the header only declares BaseVS, and the unique_ptr needs the full
// type to delete it.
BattleMPVPControl::BattleMPVPControl() = default;
BattleMPVPControl::~BattleMPVPControl() = default;

void BattleMPVPControl::onCreate() {
    on(MSG_GA::BATTLE_LOG_SYNC, [this](const Value& message) { model().cacheSyncLog(message); });
    on(MSG_GA::GA_Battle_Cancel, [this](const Value& cancel) {
        // Cancellations of other rallies arrive here too and must not close this battle.
        if (cancel.text("ga_id"_k) == model().rally().ga_id) openView("mainscene");
    });
    on(MSG_CLOSE, [this] { openView("mainscene"); });
    on("ShowRank"_k, &BattleMPVPControl::showRank);
    on("OpenChat"_k, [this] { openView("chat"); });
    on(UI_EVENT::WS_CONNECT_SUCCESS, &BattleMPVPControl::watchAnew);
    // Only sends the request; the screen isn't left here.
    on("ga_battle_cancel"_k, [this] {
        model().sendToServer(proto::battle_cancel, Value::map({{"battle_id", model().rally().battle_id}}));
    });
}

// The rounds that were missed don't come any more. While the battle still runs, it opens as it stands now.
void BattleMPVPControl::watchAnew() {
    constexpr double ANSWERED_BY_THEN = 6;
    // Once the settlement is open, a new connection must not bring the battle back.
    if (m_over) return;
    openView(name(), model().params());
    after(ANSWERED_BY_THEN, [this] { openView("mainscene"); });
}

void BattleMPVPControl::onEnter() {
    // Comes first, as the queues and teams used below don't exist before it.
    createCamps();
    setTimer(0, [this](double) { tick(); });
    const int stage = model().getCurStage();
    // Zero means that the first stage has no known winner; the default then stays.
    if (model().getS1WinCamp() != 0) m_s1WinCamp = model().getS1WinCamp();
    view().setStage(stage);
    auto lineUp = [&](int camp) {
        // In stage 1 both camps have a leader in front, in stage 2 only the winner of the first,
        // in stage 3 neither.
        const bool led = stage == 1 || (stage == 2 && camp == m_s1WinCamp);
        const Team& team = campTeam(camp);
        queue(camp).lineUp(team, led);
        return BattleMPVPView::Camp{&team, queue(camp).end().x, led};
    };
    view().showCamps(lineUp(CAMP1), lineUp(CAMP2), stage, [this, stage] { startStage(stage); });
}

void BattleMPVPControl::handleRoleAnimationEvent(const RolePtr& role, const eng::SkeletonEvent& event) const {
    if (m_skillObj) m_skillObj->onAnchor(event, role);
}

void BattleMPVPControl::handleRoleAnimationComplete(const RolePtr& role, const std::string& action) const {
    if (m_skillObj) m_skillObj->onActionEnd(action, role);
}

void BattleMPVPControl::createCamps() {
    const eng::Size screen = eng::context().director->size();
    const eng::Vec2 centre{screen.width / 2, screen.height / 2};
    m_queue1.emplace(CAMP1, centre);
    m_queue2.emplace(CAMP2, centre);
    // The queues must exist by now, since their places decide where the team members stand.
    for (int camp : {CAMP1, CAMP2})
        campTeam(camp) = battle::BattleUtils::create_pvp_team_by_server(model().getBattleRoles(camp),
                                                                        {{camp, queue(camp).places()}});
}

// --- rounds

void BattleMPVPControl::tick() {
    view().field().tick();
    // The field goes on ticking while rounds wait for the lock or for the first stage.
    if (m_locked || !m_skillObj) return;
    const BattleMPVPModel::Round* next = model().getNextLog();
    if (!next) return;
    // Copied, because the calls below change the model that next points into.
    const BattleMPVPModel::Round round = *next;
    m_locked = true;
    if (round.win != rules::NO_RESULT) model().setBattleWinTag(round.win);
    // A round without a map has nothing to show and releases the lock at once.
    round.log.isMap() ? playLog(round.log) : getLogOnce();
}

void BattleMPVPControl::playLog(const Value& log) {
    if (log.has("atk_fatigue"_k) || log.has("def_fatigue"_k))
        view().changeYuanQiVal(log["atk_fatigue"_k], log["def_fatigue"_k]);
    if (log.has("stage"_k))
        changeStage(log.integer("stage"_k), log.integer("win_camp"_k));
    else
        m_skillObj->handleLog(log);
}

// Opens the way for the next round unless the battle has ended, in which case the lock stays for
// good.
void BattleMPVPControl::getLogOnce() { m_locked = checkBattleEnd(); }

bool BattleMPVPControl::checkBattleEnd() {
    // After the end it goes on answering true, without opening the settlement again.
    if (m_over || !model().hasBattleResult()) return m_over;
    m_over = true;
    openView("battle.settle",
             Value::map({{"win", model().getBattleResult()},
                         {"aim_info", model().rally().aim_info},
                         {"leader_id", model().getBattleRoles(model().getMyCamp())[0]["cid"_k]}}));
    return true;
}

// --- stages

void BattleMPVPControl::changeStage(int stage, int winCamp) {
    // Happens when the log announces a stage that is already on, such as stage 2 after entering in
    // stage 2. The round must still be released.
    if (stage == model().getCurStage()) return getLogOnce();
    model().setCurStage(stage);
    view().setStage(stage);
    stage == 2 ? section1BattleEnd(winCamp) : section2BattleEnd(winCamp);
}

void BattleMPVPControl::startStage(int stage) {
    if (m_attackers.empty() || m_defenders.empty()) {  // the others have won
        model().setBattleWinTag(m_attackers.empty() ? 1 : 0);
        return getLogOnce();
    }
    if (stage == 1) return startLVL();
    stage == 2 ? startMV1() : start1V1();
}

void BattleMPVPControl::startLVL() {
    m_skillObj = std::make_unique<LVL>(*this);
    m_skillObj->start();
}

void BattleMPVPControl::section1BattleEnd(int winCamp) {
    m_s1WinCamp = winCamp;
    // Relies on the two camps being each other's negatives. A leader with 70 left of 100 shows
    // -30.
    for (int camp : {winCamp, -winCamp})
        view().showYuanqiChange(campTeam(camp).front()->fatigue - view().getLeaderMaxFatigue(camp), camp);
    view().leaders().removeDuiKang(campTeam(-winCamp), [this] { startStage(2); });
}

void BattleMPVPControl::startMV1() {
    // When the battle opens in this stage, nothing has set the lock yet. Without it, tick would
    // hand rounds to the new stage before its start.
    m_locked = true;
    // Replaces the former stage object, whose bound callbacks are dropped with it.
    m_skillObj = std::make_unique<MV1>(*this, campTeam(m_s1WinCamp).front());
    // The start comes after 1.5 + 0.3 = 1.8 seconds.
    sbtNullPos(-m_s1WinCamp, [this] { after(BREATH, [this] { m_skillObj->start(); }); });
}

void BattleMPVPControl::section2BattleEnd(int winCamp) {
    // The first winner has beaten the whole other camp, so no third stage follows.
    if (winCamp == m_s1WinCamp) return getLogOnce();  // that was the battle
    view().leaders().breakLeader(campTeam(m_s1WinCamp), [this] { startStage(3); });
}

void BattleMPVPControl::start1V1() {
    m_locked = true;
    m_skillObj = std::make_unique<M1V1>(*this);
    // Both queues move at the same time, but only the second call carries the start; otherwise the
    // stage would start twice.
    sbtNullPos(CAMP1, [] {});
    sbtNullPos(CAMP2, [this] { m_skillObj->start(); });
}

// --- the queues

void BattleMPVPControl::takeRoleToFight(const Team& roles, int camp) {
    // All leave before the queue closes up once, so nobody runs to a place that is about to
    // change. An empty team just closes the gaps.
    for (const RolePtr& role : roles) queue(camp).leave(*role);
    for (const RolePtr& role : queue(camp).closeUp()) view().field().runToPlace(role);
}

void BattleMPVPControl::sbtNullPos(int camp, std::function<void()> then) {
    takeRoleToFight({}, camp);
    after(QUEUE_MOVES, std::move(then));
}

void BattleMPVPControl::addDeadBenchs(const Team& benchs, int camp) {
    for (const RolePtr& role : benchs) {
        // Spots count from 1, and 0 means that none is free. The role then still gets a figure and
        // joins the team, only without a place.
        if (const int spot = queue(camp).firstFree()) queue(camp).put(role, spot);
        view().createRole(role);
        campTeam(camp).push_back(role);
    }
}

// --- who has done what

void BattleMPVPControl::roleDefeated(const rules::RoleModel& loser, const RolePtr& by) {
    // A fall without a known victor, or by one's own camp, earns nothing.
    if (!by || loser.camp == by->camp) return;
    // Keyed by owner, so the wins of one player's several fighters add up.
    BattleMPVPView::Score& score = m_scores[by->owner_name];
    score.name = by->owner_name;
    score.camp = by->camp;
    ++score.defeated;
}

void BattleMPVPControl::showRank() {
    std::vector<BattleMPVPView::Score> ranking;
    for (const auto& [name, score] : m_scores) ranking.push_back(score);
    // Equal scores keep the map's order by name: A 2, B 3, C 2 becomes B, A, C.
    std::ranges::stable_sort(ranking, std::ranges::greater(), &BattleMPVPView::Score::defeated);
    view().showScoreRank(std::move(ranking));
}

}  // namespace app::ui::battle_ga_pvp
