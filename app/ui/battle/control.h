#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/frame/control_base.h"
#include "app/rules/battle/sim_battle.h"
#include "app/rules/battle/step_reader.h"
#include "app/ui/battle/battle_skill.h"
#include "app/ui/battle/battle_utils.h"
#include "app/ui/battle/model.h"
#include "app/ui/battle/view.h"

namespace app::ui::battle {

// Replays a battle: builds its fighters, plays the record step by step at the speed that the player has
// chosen, and opens the settlement. A battle that comes without a record is fought out here.
//
// A battle of several records derives from it, answers exitFight by handing the next record to the model and
// calling startOnceBattle again, and settles after the last one.
class battleControl : public controlBase {
  public:
    battleControl();
    ~battleControl() override;

    battleModel& model() const { return static_cast<battleModel&>(*modelBase()); }
    battleView& view() const { return static_cast<battleView&>(*viewOf()); }
    RolePtr getRoleModelByIndex(std::string_view index) const;  // null for nobody

    // --- what a fighter's view tells
    // Whether something follows from it; else the fighter stands again.
    bool handleRoleAnimationComplete(const RoleModel& role, const std::string& action);
    void handleRoleAnimationEnd(const RoleModel& role, const std::string& action);
    virtual void handleRoleAnimationEvent(const RoleModel& role, const eng::SkeletonEvent& event);

    // --- for the playback of a step
    void _setEnergy(const std::string& index, double value);
    void buffActs(const RolePtr& role, const std::string& name, const std::string& instId);
    void skillOver(const std::string& caster);  // ends its playback

  protected:
    static constexpr int round_max = rules::SimBattle::MOST_ROUNDS;

    void onCreate() override;
    void onEnter() override;
    void onDestroy() override;

    void startOnceBattle();  // with the record that the model holds now
    // The record is over and the winners cheer.
    virtual void exitFight(bool win);
    int state() const { return m_state; }
    void setState(int state) { m_state = state; }
    // Asks whether the player wants to leave for the town.
    void askToLeave();

  private:
    using Step = void (battleControl::*)(const Value& params);
    static const std::map<std::string_view, Step> flagFuncs;

    void start();
    void simulate();
    void tick(double seconds);
    void battleDataStepByStep();
    bool busy() const { return !m_skills.empty() || !m_effects.empty(); }

    // --- steps
    void _startAttack(const Value& step);  // a skill, or a buff that acts
    void _addBuff(const Value& params);
    void _clearBuff(const Value& params);
    void _dead(const Value& params);
    void _energy(const Value& params) { _setEnergy(params.text("src"_k), params.num("value"_k)); }
    void _roundChange(const Value& params);
    void _attrSync(const Value& params);
    void _condChanged(const Value& params) { view().refreshConditionStar(params); }
    void _fightEnd(const Value& params);

    void skillCreate(const RolePtr& caster, const Value& step);
    RolePtr roleOf(const Value& index) const;  // tells when there is nobody
    void takeBuffOff(RoleModel& role, const std::string& name, const std::string& instId);
    // The look of a buff, which is waited for if it plays once; null when it can't be shown. `stays`: the
    // fighter holds the buff.
    EffectPtr playBuffEffect(const std::string& effectID, const RoleModel& role, bool stays = true);

    BattleUtils::Roles m_roles;
    rules::StepReader m_reader;
    rules::CasterQueues m_queues;
    std::map<std::string, std::shared_ptr<BattleSkill>, std::less<>> m_skills;  // by caster
    std::vector<EffectPtr> m_effects;  // looks of buffs that play once: their end is awaited
    std::unique_ptr<rules::SimBattle> m_simBattle;
    int m_state = 0;  // of BATTLE_CONST; 0 until the fighters have come
    int m_timer = 0, m_simTimer = 0;
    double m_timeDelta = 0;
    bool m_decided = false;
};

}  // namespace app::ui::battle
