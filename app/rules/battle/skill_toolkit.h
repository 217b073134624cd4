#pragma once

#include "app/rules/battle/skill_script.h"

namespace app::rules {

// Hears what skills do to buffs and energy, to write it down.
class BattleEvents {
  public:
    virtual ~BattleEvents() = default;
    virtual int round() const = 0;
    virtual void buffAdded(const RolePtr& role, const BufferPtr& buff) = 0;
    virtual void buffReplaced(const RolePtr& role, const BufferPtr& former) = 0;  // by one of another name
    virtual void removeBuffsByName(const Roles& roles, std::string_view name) = 0;
    virtual void removeBuffsByInstance(const Roles& roles, std::string_view instId) = 0;
    virtual void energyChanged(const RolePtr& role) = 0;
};

// What skill scripts and artifacts work with.
class BSkillFunc {
  public:
    BSkillFunc(BattleEvents& events, eng::Random& chance) : m_events(events), m_random(chance) {}

    // Whether a blow lands, and how many times its force it has: more than 1 when it is critical.
    struct Roll {
        bool lands;
        double times;
        bool critical() const { return times > 1; }
    };
    Roll hit_and_crit_times(const RoleModel& attacker, const RoleModel& defender);
    // Before everything that makes it more or less. Against too strong a defence a scratch remains.
    double hurt_cal(const RoleModel& attacker, const RoleModel& defender, const SkillItem& skill,
                    double defenceRatio = 1);

    void costEnergy(const RolePtr& role, double energy) { addEnergy(role, -energy); }
    void addEnergy(const RolePtr& role, double energy);

    // A buff by its name in BATTLE_CONST. `params`: the amount of each round, what a shield takes, what
    // BUFFER_ANTI refuses (name, instance or a list of them), a map of attribute to amount for
    // BUFFER_CHANGE_ATTR, or the numbers that the others reckon with.
    struct Buff {
        std::string name, instId;
        int rounds = 1;
        std::string effectId = {};
        eng::Value params = {};
        int additionType = BufferModel::Apart;
    };
    void addBuff(const RolePtr& caster, const Roles& targets, const Buff& buff);
    void remove_buffer_by_name(std::string_view name, const Roles& targets) {
        m_events.removeBuffsByName(targets, name);
    }
    void remove_buffer_by_instantID(std::string_view instId, const Roles& targets) {
        m_events.removeBuffsByInstance(targets, instId);
    }

    eng::Random& random() { return m_random; }

  private:
    BattleEvents& m_events;
    eng::Random& m_random;
};

}  // namespace app::rules
