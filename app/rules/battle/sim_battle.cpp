/*
 * Plays a battle turn by turn and hands each step to the recorder. start leads into the first
 * turn; after that each call of turnNext plays at most one, opening a new round when the order is
 * used up, until end sets m_over. Steps are written in groups that open and close in strict
 * alternation. What must not break into a running group goes to m_deferred, and
 * resolveUntilReleaseRecord writes it later in a group under m_caster.
 */
#include "app/rules/battle/sim_battle.h"

#include <algorithm>

#include "engine/base/errors.h"

namespace app::rules {

using namespace BATTLE_CONST;
using eng::Value;

// m_order has to copy from m_roles, as roles has been moved from; the class must therefore declare
// m_roles before m_order.
SimBattle::SimBattle(Roles roles, int round_max, eng::Random& chance, Recorder recorder)
    : m_roles(std::move(roles)),
      m_roundMax(round_max),
      m_recorder(std::move(recorder)),
      m_toolkit(*this, chance),
      m_skills(m_toolkit),
      m_order(m_roles) {
    for (const RolePtr& role : m_roles) {
        const std::size_t slot = static_cast<std::size_t>(std::clamp(role->pos, 1, 5) - 1);
        const std::size_t own = role->camp == CAMP1 ? 0 : 1;
        m_sides[own].self_team[slot] = m_sides[1 - own].enemy_team[slot] = role;
    }
}

void SimBattle::start() {
    for (const RolePtr& role : m_roles) {
        artifactAtStart(*role);
        talentsAtStart(role);
    }
    roundStart();
}

// --- rounds and turns

void SimBattle::roundStart() {
    // With round_max 20, the 21st start ends the battle instead.
    if (++m_round > m_roundMax) return end();
    addRecord("rst", Value::map({{"no", m_round}}));
    beforeBattleAction();
    m_order.resetOrder();
    turnNext();
}

void SimBattle::beforeBattleAction() {
    Roles roles = m_roles;
    std::erase_if(roles, [](const RolePtr& role) { return !role->enable; });
    std::ranges::stable_sort(roles, std::ranges::greater(),
                             [](const RolePtr& role) { return role->get_speed(); });
    for (const RolePtr& role : roles) artifactBeforeRound(role);
    // A second pass, so that every artifact has acted before the first skill of the round.
    for (const RolePtr& role : roles) {
        if (checkDead(role) || isHeld(*role)) continue;
        SkillItem* skill = m_skills.pickSkill(role, SKILL_BEFORE_ROUND, m_round, sidesOf(*role));
        if (!skill) continue;
        m_caster = role;
        lockCasterActionSkill(role, *skill);
        resolveUntilReleaseRecord();
    }
}

void SimBattle::turnNext() {
    if (m_over || checkEnd()) return;
    const RolePtr role = m_order.next();
    if (!role) return roundStart();
    // Who is found dead here gets no turn, and its death is written with the next one's.
    if (!checkDead(role)) takeTurn(role, !isHeld(*role));
}

// canAct is settled before any buff runs out, so a faint that ends in this turn still costs the
// action. Artifacts, expiring buffs and deferred steps have their turn for a held fighter too.
void SimBattle::takeTurn(const RolePtr& role, bool canAct) {
    m_caster = role;
    role->forget(m_round);
    artifactAtTurn(role);
    removeEnded(
        role, [](const BufferModel& buff) { return buff.name == BUFFER_THORNS; }, true);
    if (canAct && casterAction(role)) {
        // Both gains come before the record, so one step shows the new total: 20 from the artifact
        // and 40 for the round add 60.
        role->addEnergy(artifactRoundEnergy(*role));
        role->addEnergyOfRound();
        addRecordEnergy(*role);
    }
    removeEnded(
        role, [](const BufferModel& buff) { return buff.actionType == BFAT_STATUS; }, false);
    resolveUntilReleaseRecord();
    SkillUtils::cdminus1(*role);
}

bool SimBattle::casterAction(const RolePtr& caster) {
    removeEnded(
        caster, [](const BufferModel& buff) { return buff.actionType == BFAT_CHANGE_ATTR; }, false);
    actionStatusBuffer(caster);
    const Sides& sides = sidesOf(*caster);
    if (SkillItem* skill = m_skills.pickSkill(caster, SKILL_ACTIVE_BEFORE_ATTACK, m_round, sides))
        cast(caster, *skill);
    SkillItem* active = m_skills.pickActiveSkill(caster, m_round, sides);
    if (!active) return false;
    // Index and enemy count are taken before the cast; a smaller count afterwards tells
    // talentsAfterAction that somebody fell.
    const int index = active->index;
    const std::size_t enemies = PickTarget::alive(sides.enemy_team).size();
    cast(caster, *active);

    lock(caster->index);
    actionSkillForOther(caster, SKILL_ACTIVE_AFTER_ATTACK);
    if (index == 1) artifactAfterSkill1(caster);
    talentsAfterAction(caster, index != SkillItem::NORMAL_ATTACK,
                       PickTarget::alive(sides.enemy_team).size() < enemies);
    unlock(caster->index);
    return index == SkillItem::NORMAL_ATTACK;
}

void SimBattle::cast(const RolePtr& caster, SkillItem& skill) {
    caster->costEnergy(skill.cost());
    addRecordEnergy(*caster);
    lockCasterActionSkill(caster, skill);
}

void SimBattle::lockCasterActionSkill(const RolePtr& caster, SkillItem& skill) {
    lock(caster->index);
    attacking(caster, skill, nullptr, When::Now, false);
    unlock(caster->index);
}

void SimBattle::actionSkillForOther(const RolePtr& role, int kind, const RolePtr& trigger) {
    SkillItem* skill = m_skills.pickSkill(role, kind, m_round, sidesOf(*role));
    if (!skill || isHeld(*role)) return;
    // An answer may arise while another's group is being written, so its steps wait. The skill
    // after an attack runs inside the group that casterAction has opened.
    const bool isAnswer = kind != SKILL_ACTIVE_AFTER_ATTACK;
    attacking(role, *skill, trigger, isAnswer ? When::Deferred : When::Now, isAnswer);
}

bool SimBattle::isHeld(const RoleModel& role) {
    return role.hasBufferByName(BUFFER_FAINT) || role.hasBufferByName(BUFFER_FROZEN);
}

bool SimBattle::checkDead(const RolePtr& role) {
    if (role->isDead) return true;
    if (role->hp > 0) return false;
    // This skill may bring hit points back, hence the second look at hp.
    actionSkillForOther(role, SKILL_PASSIVE_BEFORE_DEAD);
    if (role->hp > 0) return false;

    // A group is open when the deferred steps are written. Splitting it before and after sets the
    // death apart in a group of its own.
    auto split = [this] {
        unlock("");
        lock("");
    };
    defer(split);
    defer([this, id = role->index] { addRecord("dth", Value::map({{"src", id}})); });
    artifactAtDeath(role);
    defer(split);
    role->enable = false;
    role->isDead = true;
    return true;
}

// Goes by enable, not by hit points: one who is struck down still counts until checkDead has seen
// it.
bool SimBattle::anyLeft(int camp) const {
    return std::ranges::any_of(m_roles,
                               [&](const RolePtr& role) { return role->camp == camp && role->enable; });
}

bool SimBattle::checkEnd() {
    if (!anyLeft(CAMP1) || !anyLeft(CAMP2)) end();
    return m_over;
}

// Where both sides have lost their last ones, the attackers have won.
void SimBattle::end() {
    for (const RolePtr& role : m_roles) checkDead(role);  // the last blow may have hurt its striker, too
    resolveUntilReleaseRecord();                          // the last ones fall before the others cheer
    // When the rounds run out with a defender still standing, win is false.
    addRecord("winer", Value::map({{"win", !anyLeft(CAMP2)}}));
    m_over = true;
}

// --- the record

void SimBattle::addRecord(std::string_view flag, const Value& params) {
    if (flag == "lck" || flag == "rls") {
        const bool opens = flag == "lck";
        // Opening or closing twice in a row throws before the recorder gets the step.
        if (opens == m_locked) throw eng::Fault("groups of battle steps must follow one another");
        m_locked = opens;
    }
    m_recorder(flag, params);
}

void SimBattle::insertRecord(std::string_view flag, const Value& params) {
    // Read first, as the calls below change m_locked. Inside a group the record gets rls, lck, the
    // step, rls, lck; outside just lck, the step, rls.
    const bool inside = m_locked;
    if (inside) addRecord("rls");
    addRecord("lck");
    addRecord(flag, params);
    addRecord("rls");
    if (inside) addRecord("lck");
}

void SimBattle::addRecordEnergy(const RoleModel& role) {
    addRecord("eng", Value::map({{"src", role.index}, {"value", role.getEnergy()}}));
}

void SimBattle::write(When when, std::string_view flag, const Value& params) {
    if (when == When::Now) return addRecord(flag, params);
    // flag is copied, since the text it views may be gone when the step is written.
    defer([this, flag = std::string(flag), params] { addRecord(flag, params); });
}

void SimBattle::resolveUntilReleaseRecord() {
    if (m_deferred.empty()) return;
    const std::string src = m_caster ? m_caster->index : "";
    lock(src);
    for (std::size_t i = 0; i < m_deferred.size(); ++i) {  // they may defer more
        // A copy, and a loop by index: a step that defers another makes the list grow while it
        // runs, which could move the entry.
        const auto write = m_deferred[i];
        write();
    }
    m_deferred.clear();
    unlock(src);
}

}  // namespace app::rules
