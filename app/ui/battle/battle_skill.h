#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/ui/battle/role_animation.h"
#include "engine/base/life.h"

namespace app::ui::battle {

class battleControl;

// Plays one step in which a fighter uses a skill or a buff acts: the caster's action, what it does to the
// targets in time with the events of the caster's skeleton, effects, bullets, jumps and camera. Once all that
// it has started is over, the caster goes home and the control hears skillOver, which ends the playback.
class BattleSkill {
  public:
    BattleSkill(battleControl& control, RolePtr caster, const Value& step);

    void playSkill();
    void playBuff(const std::string& name, const std::string& instId);
    void tick();                                     // in every slot of the battle's clock
    void onAnchor(const eng::SkeletonEvent& event);  // of the caster's skeleton
    bool onActionEnd(const std::string& action);     // whether it was this step's action

  private:
    struct Target {
        RolePtr role;
        double hurt;  // still to be shown; less than 0 heals
        int type;
        double share = 0;  // what one blow of several shows
    };
    void readTargets(const Value& step);

    // Every piece of work that is waited for is opened and closed once; then the caster goes home.
    void open() { ++m_open; }
    void close();
    void finish();
    void startAction();

    // --- blows
    void split(int blows);
    void blood();
    void landAll();  // whatever is still to be shown
    void showPart(Target& target);
    void showChange(RoleModel& role, double value, int type);
    void setEnergies();

    // --- what the skeleton asks for
    void addEffects(const std::string& ids, const std::vector<RolePtr>& roles);
    void addEffect(const std::string& id, const std::vector<RolePtr>& roles);
    void waitFor(const EffectPtr& effect);
    void jump(std::int64_t where);  // 0: to the first target, 1: between all of them
    void jumpBack();
    void standAgain();
    void throwBullet(const eng::SkeletonEvent& event);
    void shake();

    RoleAnimation* view() const;  // of the caster; null once it is gone
    void after(double seconds, void (BattleSkill::*next)());
    std::vector<RolePtr> roles() const;
    std::vector<std::string> involved() const;  // caster and targets

    battleControl& m_control;
    RolePtr m_caster;
    std::vector<Target> m_targets;
    Value m_energies;
    std::int64_t m_skillIndex;
    std::string m_action;  // that is being played
    int m_blows = 0, m_blowsLeft = 0;
    int m_open = 0;
    bool m_focusing = false;           // the action waits for the camera
    std::vector<EffectPtr> m_effects;  // whose end is awaited
    eng::Life m_life;
};

}  // namespace app::ui::battle
