/*
 * startOnceBattle clears what the last battle left and has the fighters created; once they have
 * come, start gives the reader either the model's record or the list that simulate is still
 * filling. From then on tick drives the playback, and m_state is the gate: steps are read only in
 * STATE_START, so loading, a pause and the end all hold them back.
 */
#include "app/ui/battle/control.h"

#include "app/config_utils/config_tables.h"
#include "app/rules/battle/skill_book.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/game_tips.h"
#include "app/utils/game_const.h"
#include "app/utils/game_sound.h"
#include "app/utils/log.h"
#include "app/utils/rich_text.h"
#include "engine/base/context.h"

namespace app::ui::battle {

using namespace BATTLE_CONST;

namespace {

constexpr double BETWEEN_TURNS = 0.1;

// The steps of the tutorial in which the player watches a battle to its end.
struct GuidedBattle {
    // `step` is compared with the current guide id, and the other two are handed to the guide when
    // the battle ends: at 2206 it is set to team 22, step 2207.
    int step, team, next;
};
constexpr GuidedBattle GUIDED[] = {{2206, 22, 2207}, {3609, 36, 3610}};

const GuidedBattle* guidedBattle() {
    auto found = std::ranges::find(GUIDED, game_guide_controller->getGuideId(), &GuidedBattle::step);
    return found == std::end(GUIDED) ? nullptr : found;
}

// A copy of a fighter with its skills, for a battle that is fought here.
RolePtr armed(const RoleModel& role) {
    // The simulation fights with the copy, since it runs ahead of the playback; the fighters on
    // screen change only as their steps are played.
    RolePtr copy = role.clone();
    std::vector<rules::KnownSkill> skills;
    const Value known = BattleUtils::getRoleSkillInfoList(role.conf);
    for (const Value& skill : known.items())
        skills.push_back({.id = skill.text("id"_k), .place = static_cast<int>(skill.integer("index"_k))});
    rules::arm(*copy, skills, [](const std::string& key) {
        Row row = getTableConfig("skill_detail")[key];
        return row ? row.clone() : Value();
    });
    return copy;
}

}  // namespace

battleControl::battleControl() = default;
battleControl::~battleControl() = default;

void battleControl::onCreate() {
    on("back"_k, &battleControl::askToLeave);
    on(MSG_CLOSE, [] {});  // a battle is only left by its button
    on("SkipBattle"_k, [this] { exitFight(model().battle_info().boolean("win"_k)); });
    // In any other state, such as loading or over, the message changes nothing.
    on("PauseChangeBattle"_k, [this] {
        if (m_state == STATE_START)
            m_state = STATE_PAUSE;
        else if (m_state == STATE_PAUSE)
            m_state = STATE_START;
    });
}

void battleControl::onEnter() {
    game_sound->playBgmByKey("battle");
    startOnceBattle();
}

void battleControl::onDestroy() {
    // Set first, so that a late start or exitFight finds the battle ended and returns.
    m_state = STATE_END;
    m_skills.clear();
    m_simBattle.reset();
}

void battleControl::askToLeave() {
    if (guidedBattle()) return;
    openGameTips({.content = richText("battle_exit_confirm"), .callback = life().bind([this](bool confirmed) {
                      if (confirmed) openView("mainscene");
                  })});
}

// --- the road of a battle

void battleControl::startOnceBattle() {
    // The ticking timer is made once and survives a restart. The simulation's timer must go before
    // m_simBattle is reset, because its callback uses that pointer.
    if (m_timer == 0) m_timer = setTimer(0, [this](double seconds) { tick(seconds); });
    removeTimer(std::exchange(m_simTimer, 0));
    m_state = 0;
    m_decided = false;
    m_skills.clear();
    m_queues.clear();
    m_effects.clear();
    m_simBattle.reset();
    m_roles = BattleUtils::create_mission_team_by_server(model().getBattleRoles(), BattleField::slots());
    view().createRoles(m_roles, life().bind([this] { start(); }));
}

void battleControl::start() {
    if (m_state == STATE_END) return;
    m_state = STATE_START;
    if (model().getBattleLog().isNone())
        simulate();
    else
        m_reader.start(model().getBattleLog());
}

void battleControl::tick(double seconds) {
    m_timeDelta += seconds;
    if (m_timeDelta < game_switches().global_frame_rate) return;
    // What is left over is dropped, not carried on: with a rate of 0.033 and frames of 0.016,
    // every third frame gets through.
    m_timeDelta = 0;
    view().field().tick();
    // Runs over a copy, because a skill that ends may be taken out of m_skills during its own
    // tick. Skills go on during a pause; only new steps wait.
    for (const auto& [caster, skill] : std::map(m_skills)) skill->tick();
    if (m_state != STATE_START) return;
    battleDataStepByStep();
    // A look that has ended or left its action no longer counts for busy().
    std::erase_if(m_effects, [](const EffectPtr& effect) {
        return effect->actionEnd || effect->state != effect->action;
    });
}

void battleControl::simulate() {
    Value steps = Value::list();
    // The reader gets the list while it is empty and sees later steps only because copies of the
    // Value share one list.
    m_reader.start(steps);
    std::vector<RolePtr> fighters;
    for (const auto& [index, role] : m_roles) fighters.push_back(armed(*role));
    m_simBattle =
        std::make_unique<rules::SimBattle>(fighters, round_max, *eng::context().random,
                                           [steps](std::string_view flag, const Value& params) mutable {
                                               steps.push(Value::map({{"flag", flag}, {"params", params}}));
                                               // The step that names the winner completes the
                                               // record, so it is kept then and not earlier.
                                               if (flag == "winer") battleModel::keepSteps(steps);
                                           });
    m_simBattle->start();
    // The turns are spread over time, so playback can begin before the fight is decided.
    m_simTimer = setTimer(BETWEEN_TURNS, [this](double) { m_simBattle->turnNext(); });
}

void battleControl::exitFight(bool win) {
    // The skip button and the end of the record can both lead here; the second call finds
    // STATE_OVER and opens no second settlement.
    if (m_state == STATE_END || m_state == STATE_OVER) return;
    m_state = STATE_OVER;
    if (const GuidedBattle* guided = guidedBattle())
        game_guide_controller->gameGuide(GameGuideController::Step::Set, guided->team, guided->next);
    openView("battle.settle", Value::map({{"rewards", model().battle_info()["rewards"_k]},
                                          {"win", win},
                                          {"leader_id", model().getLeaderId()},
                                          {"team_event", model().team_event()}}));
}

}  // namespace app::ui::battle
