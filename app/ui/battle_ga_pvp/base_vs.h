#pragma once

#include "app/ui/battle/bullet.h"
#include "app/ui/battle_ga_pvp/control.h"

namespace app::ui::battle_ga_pvp {

using rules::RoleModel;

// Plays the rounds of one stage. After its opening, and after every round that it was given, it calls
// getLogOnce of the control once.
class BaseVS {
  public:
    explicit BaseVS(BattleMPVPControl& control) : m_battleControl(control) {}
    virtual ~BaseVS() = default;

    virtual void start() = 0;
    virtual void handleLog(const Value& log) = 0;
    virtual void onAnchor(const eng::SkeletonEvent& event, const RolePtr& role) {}
    virtual void onActionEnd(const std::string& action, const RolePtr& role) {}

  protected:
    // A callback that is dropped once another stage has begun.
    std::function<void()> mine(std::function<void()> call) const { return m_life.bind(std::move(call)); }
    void after(double seconds, std::function<void()> call) const {
        m_battleControl.after(seconds, mine(std::move(call)));
    }
    Field& field() const { return m_battleControl.view().field(); }
    RoleAnimation* figureOf(const RolePtr& role) const { return field().getRoleAnimation(role); }

    void setAnimationVisible(const RolePtr& role) const;
    // Shows what a fighter took in a round, and leaves it as the round says. Gives the change of its vigour.
    double applyEntry(const RolePtr& role, const Value& entry) const;
    void addEffects(const std::string& ids, const RolePtr& target) const;  // ids are parted by commas
    void removeRole(const RolePtr& role) const;
    void jump(const RolePtr& role, eng::Vec2 to, float seconds, float height) const;

    // False when nothing flies.
    bool shoot(const std::string& effect, const RolePtr& from, const RolePtr& to, battle::Flight flight,
               std::function<void()> landed) const;

    BattleMPVPControl& m_battleControl;

  private:
    eng::Life m_life;
};

}  // namespace app::ui::battle_ga_pvp
