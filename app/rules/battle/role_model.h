#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/rules/battle/animation_model.h"
#include "app/rules/battle/buffer_model.h"
#include "app/rules/battle/skill_item.h"
#include "app/rules/bonus_kinds.h"

namespace app::rules {

// One fighter: who it is, where it stands, what it can do and what it holds. Its state is guarded: see
// changeState.
class RoleModel : public AnimationModel {
  public:
    explicit RoleModel(std::string index = {}, int type = BATTLE_CONST::ANIM_TYPE_ROLE);

    // --- who it is
    std::string index;  // names the fighter in records
    std::string c_id;   // a key of character_detail, of a monster one of enemy
    std::string name, owner_name;
    int level = 0;
    bool isBoss = false, isLeader = false;
    eng::Value conf;      // a copy of its row in the design tables: head and quality
    eng::Value raw_info;  // what it was built from

    // --- where it stands
    int camp = 0, pos = 0;  // side, and slot from 1
    int faceto = BATTLE_CONST::FACETO_RIGHT;
    float origin_x = 0, origin_y = 0;  // its home, to which it jumps back
    bool isAddWaterWave = false;
    eng::Vec2 getPosition() const { return {x, y}; }
    void setPosition(eng::Vec2 position) { x = position.x, y = position.y; }
    bool isAtOrigin() const { return x == origin_x && y == origin_y; }
    bool facesLeft() const { return faceto == BATTLE_CONST::FACETO_LEFT; }

    // --- what it does
    bool enable = true;  // takes part; without it every change of state is refused
    bool isDead = false;
    bool lockState = false;  // a stance has just refused a change
    // Refused: what it does already; being hit without hit points; whatever a frozen fighter or one in its
    // stance is asked for, but victory and death. These two thaw it, except in a preview.
    bool changeState(std::string_view state, std::optional<bool> isPersist, bool isPreview);
    bool changeState(std::string_view state, std::optional<bool> isPersist = {}) override {
        return changeState(state, isPersist, false);
    }
    bool canAttack() const { return state != BATTLE_CONST::DEAD; }

    // Counts what somebody still waits for.
    void lock() { ++m_lock; }
    void unlock() { m_lock = std::max(0, m_lock - 1); }
    int getLockNum() const { return m_lock; }
    bool isLocking() const { return m_lock > 0; }

    // --- strength
    double hp = 0, max_hp = 0;
    double fatigue = 1, max_fatigue = 0;
    bool hp_dirty = false;  // changed behind the view's back: it draws its bar anew
    void set_hp(double value);
    void set_max_hp(double value) { max_hp = value; }
    void adjustHpAfterChangeMaxHp(double beforeMaxHp);  // the same share of the new maximum

    // Any number of a fighter by the name that records and tables use, "hp" and "energy" too; 0 when never
    // set.
    double attr(std::string_view name) const;
    void setAttr(std::string_view name, double value);
    double get_atk() const { return withTalents(Measure::Attack, attr("atk")); }
    double get_def() const { return withTalents(Measure::Defence, attr("def")); }
    double get_speed() const { return attr("speed"); }
    double get_dodge() const { return attr("dodge"); }
    double get_crit() const { return attr("crit"); }
    double get_defcrit() const { return attr("defcrit"); }
    double get_exclu() const { return attr("exclu"); }
    double get_attr_base(std::string_view name) const { return raw_info[name].num(); }

    double getEnergy() const { return m_energy; }
    int getEnergyPercent() const { return static_cast<int>(m_energy / 10); }
    void setEnergy(double energy);  // 0 to 1000
    void addEnergy(double energy) { setEnergy(m_energy + energy); }
    void addEnergyOfRound() { addEnergy(40); }
    void costEnergy(double energy) { setEnergy(m_energy - energy); }
    void clearEnergy() { setEnergy(0); }

    // Bonuses that wait for moments of the battle, of which some last for a while: until the end of a round.
    eng::Value talents;
    void feel(Scope moment, int untilRound) { m_moments[moment] = untilRound; }
    void forget(int round);          // what has ended before
    Scope moments() const;           // what is now, by its hit points, too
    bool knows(Scope moment) const;  // has a talent for it
    double withTalents(Measure measure, double base, Scope moment = SCOPE::EVERYWHERE) const {
        return talents.empty() ? base : changed(measure, base, talents, moments() | moment);
    }

    void setSpecMark(const std::string& key, double value) { m_specMarks[key] = value; }
    double getSpecMark(std::string_view key) const;

    std::map<int, std::vector<SkillItem>> skillTypeList;  // by what sets them off, the preferred ones first
    SkillItem get_skill(int index) const;                 // of level 0 when the fighter lacks it

    // --- buffs
    using Buffers = std::vector<BufferPtr>;
    std::map<std::string, Buffers, std::less<>> buffers;  // by name, in the order in which they came

    struct Added {
        bool added = true;
        std::string reason;  // why not
    };
    Added addBuff(const BufferPtr& buff);
    bool isAntiBuff(const BufferModel& buff) const;
    void resetBufferEffect(const eng::Value& deltas);  // adds them to the attributes that they name

    // These take buffs off and give them back, the latest first. By name the whole list goes; otherwise an
    // empty one may stay behind.
    Buffers detachBuff(std::string_view name, std::string_view instId);
    Buffers clearBuff(const BufferModel& buff);  // as its stacking says
    Buffers clearBuffByName(std::string_view name);
    Buffers clearBuffByInstantID(std::string_view id);

    const Buffers* getBufferByName(std::string_view name) const;  // null without a list, which may be empty
    bool hasBufferByName(std::string_view name) const;
    Buffers getBufferByInstantID(std::string_view id) const;
    bool checkBufferOn(std::string_view id) const { return !getBufferByInstantID(id).empty(); }

    // For a battle that is fought apart from the one on screen. The buffs are copies too.
    std::shared_ptr<RoleModel> clone() const;

  private:
    Added stack(Buffers& held, const BufferPtr& buff);
    static double RoleModel::*memberOf(std::string_view name);

    int m_lock = 0;
    double m_energy = 0;
    std::map<std::string, double, std::less<>> m_attributes, m_specMarks;
    std::map<Scope, int> m_moments;
};

using RolePtr = std::shared_ptr<RoleModel>;

}  // namespace app::rules
