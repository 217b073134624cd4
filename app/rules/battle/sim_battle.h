#pragma once

#include <functional>
#include <string>

#include "app/rules/battle/skill_utils.h"

namespace app::rules {

// Fights a battle out by the fighters' own strength and writes it down as a record of steps, the same that
// the server's battles come with and the replay plays. One call of turnNext writes one turn.
//
// Steps stand in groups: "lck" opens one and "rls" closes it, one after the other. What a skill leaves behind
// (buffs, deaths, answers of those it has hit) waits for the end of the turn and is written in a group of its
// own.
class SimBattle : private BattleEvents {
  public:
    static constexpr int MOST_ROUNDS = 30;

    // A step's parameters may still be filled until the call that writes it returns.
    using Recorder = std::function<void(std::string_view flag, const eng::Value& params)>;

    // The fighters are the simulation's own: see RoleModel::clone.
    SimBattle(Roles roles, int round_max, eng::Random& chance, Recorder recorder);

    void start();     // writes the first round and its first turn
    void turnNext();  // nothing once it is over
    bool over() const { return m_over; }

    BSkillFunc& toolkit() { return m_toolkit; }

  private:
    enum class When { Now, Deferred };

    // --- rounds and turns
    void roundStart();
    void beforeBattleAction();
    void takeTurn(const RolePtr& role, bool canAct);
    bool casterAction(const RolePtr& caster);  // whether it was the normal attack
    void cast(const RolePtr& caster, SkillItem& skill);
    void lockCasterActionSkill(const RolePtr& caster, SkillItem& skill);
    void actionSkillForOther(const RolePtr& role, int kind, const RolePtr& trigger = nullptr);
    static bool isHeld(const RoleModel& role);  // faint or frozen
    bool checkDead(const RolePtr& role);
    bool anyLeft(int camp) const;
    bool checkEnd();
    void end();

    // --- hits
    struct Entry {  // of a "skl" step
        RolePtr role;
        double hurt;
        int type;
    };
    void attacking(const RolePtr& caster, SkillItem& skill, const RolePtr& trigger, When when, bool isAnswer);
    static void appendFurtherHits(std::vector<SkillHit>& hits);
    void adjust(std::vector<SkillHit>& hits, const RolePtr& attacker, bool isSkill, When when);
    bool applyHit(SkillHit& hit, const RolePtr& caster, bool isAnswer, std::vector<Entry>& extra);
    double shareHurtsByChain(const SkillHit& hit, std::vector<Entry>& extra);
    static double fanshang(const RoleModel& role, double total);
    double makeHurt2Role(const RolePtr& role, double amount);
    double absorb(const RolePtr& role, std::string_view shield, double amount);

    // --- buffs
    int round() const override { return m_round; }
    void buffAdded(const RolePtr& role, const BufferPtr& buff) override;
    void buffReplaced(const RolePtr& role, const BufferPtr& former) override;
    void removeBuffsByName(const Roles& roles, std::string_view name) override;
    void removeBuffsByInstance(const Roles& roles, std::string_view instId) override;
    void energyChanged(const RolePtr& role) override;
    void addRecordAddBuff(const RolePtr& role, const BufferPtr& buff);
    void changeAttr(const RolePtr& role, const std::string& name, double amount);
    void removeEnded(const RolePtr& role, const std::function<bool(const BufferModel&)>& test, bool grouped);
    void actionStatusBuffer(const RolePtr& role);
    void removeBuffer(const RolePtr& role, const BufferPtr& buff);
    void explode(const RolePtr& role, const BufferModel& shield, const eng::Value& removal);
    static eng::Value removalOf(const RoleModel& role, const BufferModel& buff);

    // --- artifacts
    void artifactAtStart(RoleModel& role);
    void artifactBeforeRound(const RolePtr& role);
    void artifactAtTurn(const RolePtr& role);
    static double artifactRoundEnergy(const RoleModel& role);
    void artifactAttacked(const SkillHit& hit, const RolePtr& attacker, When when);
    void artifactAttacking(const SkillHit& hit, const RolePtr& attacker);
    void artifactAfterSkill1(const RolePtr& role);
    void artifactAtDeath(const RolePtr& role);

    // --- talents
    void talentsAtStart(const RolePtr& role);
    void talentsAfterAction(const RolePtr& role, bool isSkill, bool killed);
    void healByTalent(const RolePtr& role, const Roles& friends, Scope moment);

    // --- the record
    void addRecord(std::string_view flag, const eng::Value& params = eng::Value::map());
    void lock(std::string_view src) { addRecord("lck", eng::Value::map({{"src", src}})); }
    void unlock(std::string_view src) { addRecord("rls", eng::Value::map({{"src", src}})); }
    void insertRecord(std::string_view flag, const eng::Value& params);  // in a group of its own
    void addRecordEnergy(const RoleModel& role);
    void defer(std::function<void()> write) { m_deferred.push_back(std::move(write)); }
    void write(When when, std::string_view flag, const eng::Value& params);
    void resolveUntilReleaseRecord();

    const Sides& sidesOf(const RoleModel& role) const {
        return m_sides[role.camp == BATTLE_CONST::CAMP1 ? 0 : 1];
    }

    Roles m_roles;
    int m_roundMax, m_round = 0;
    Recorder m_recorder;
    BSkillFunc m_toolkit;
    SkillUtils m_skills;
    OrderControl m_order;
    std::array<Sides, 2> m_sides;
    RolePtr m_caster;  // whose action is being written
    std::vector<std::function<void()>> m_deferred;
    bool m_locked = false, m_over = false;
};

}  // namespace app::rules
