// Artifacts. A fighter carries at most one: its kind is the attribute `arti_id`, 1 to 11, its level
// `arti_lv`.
#include <algorithm>
#include <cmath>

#include "app/rules/battle/sim_battle.h"

namespace app::rules {

using namespace BATTLE_CONST;
using eng::Value;

namespace {

enum Artifact {
    SHIELD = 1,      // after the first skill
    SWIFT = 2,       // faster
    ENERGY = 3,      // more energy from normal attacks
    HEALED = 4,      // better healed
    RAGE = 5,        // stronger with every turn
    REGROWTH = 6,    // heals itself every turn
    SHELL = 7,       // harder with every hit
    EXECUTION = 8,   // once more on the weak
    COMPOSURE = 9,   // softens critical hits
    ARMOUR = 10,     // less hurt
    CLEAR_MIND = 11  // no faint nor frost every third round
};
constexpr int FULL_LEVEL = 5;

// A fighter without an artifact reads arti_id as 0, which is none of the kinds.
bool carries(const RoleModel& role, Artifact kind) { return static_cast<int>(role.attr("arti_id")) == kind; }

double byLevel(const RoleModel& role, double first, double middle, double last) {
    // Below 2 gives the first value, 2 to 4 the middle one, from FULL_LEVEL on the last.
    const double level = role.attr("arti_lv");
    return level < 2 ? first : level < FULL_LEVEL ? middle : last;
}

void add(RoleModel& role, std::string_view attribute, double amount) {
    role.setAttr(attribute, role.attr(attribute) + amount);
}

// A step that only one fighter feels.
Value blow(const RoleModel& from, const RoleModel& to, const char* name, double hurt, int type = HTP_NOR) {
    // des, hurt and htp run in parallel, here with one entry each; name serves as insid too.
    return Value::map({{"src", from.index},
                       {"des", Value::list({to.index})},
                       {"name", name},
                       {"insid", name},
                       {"hurt", Value::list({hurt})},
                       {"htp", Value::list({type})}});
}

}  // namespace

// Called once for each fighter from start, before the first round sorts by speed, so SWIFT counts
// from the first turn on. A second call would add the bonuses again.
void SimBattle::artifactAtStart(RoleModel& role) {
    if (carries(role, SWIFT)) {
        add(role, "speed", byLevel(role, 25, 35, 45));
        if (role.attr("arti_lv") >= FULL_LEVEL) role.setAttr("crit_add_rate", 0.3);
    }
    if (carries(role, HEALED)) add(role, "heal_rate", byLevel(role, 0.1, 0.15, 0.25));
    if (carries(role, RAGE)) add(role, "hit", byLevel(role, 0, 0, 15));
    if (carries(role, COMPOSURE)) role.setAttr("crit_add_rate", -0.2);
    if (carries(role, ARMOUR)) add(role, "hurt_reduce_rate", 0.15);
}

void SimBattle::artifactBeforeRound(const RolePtr& role) {
    constexpr int every = 3;
    // Goes on in rounds 1, 4, 7 and so forth. beforeBattleAction gives this to all carriers before
    // it casts any skill of the round.
    if (!carries(*role, CLEAR_MIND) || m_round % every != 1) return;
    m_toolkit.addBuff(role, {role},
                      {.name = BUFFER_ANTI,
                       .instId = "buff_mianyikongzhi",
                       .effectId = "12020",
                       .params = Value::list({"buff_xuanyun", "buff_bindong", BUFFER_FROZEN, BUFFER_FAINT})});
}

void SimBattle::artifactAtTurn(const RolePtr& role) {
    // The base value, so RAGE grows evenly and does not compound: with a base of 200 at level 3 it
    // adds 40 every turn, 120 after three.
    const double attack = role->get_attr_base("atk");
    if (carries(*role, RAGE)) add(*role, "atk", attack * byLevel(*role, 0.15, 0.2, 0.25));
    if (!carries(*role, REGROWTH)) return;
    const double heal = std::floor(attack * byLevel(*role, 0.3, 0.4, 0.5));
    // A base of 200 at level 3 heals 80. set_hp stops at max_hp, while the record carries the
    // whole 80, negative because it heals.
    role->set_hp(role->hp + heal);
    insertRecord("bck", blow(*role, *role, "shenqi6", -heal));
}

// takeTurn adds this only after a turn whose active skill was the normal attack.
double SimBattle::artifactRoundEnergy(const RoleModel& role) {
    return carries(role, ENERGY) ? byLevel(role, 10, 20, 30) : 0;
}

void SimBattle::artifactAttacked(const SkillHit& hit, const RolePtr& attacker, When when) {
    RoleModel& target = *hit.target;
    if (!carries(target, SHELL)) return;
    // Grows with every call by a share of the base defence, and nothing here takes it back: base
    // 300 at level 5 gives 45 each time.
    add(target, "def", target.get_attr_base("def") * byLevel(target, 0.05, 0.1, 0.15));
    if (target.attr("arti_lv") < FULL_LEVEL) return;
    // makeHurt2Role runs at once in both cases; only the record may wait, and it keeps its own
    // copy of the step.
    const Value step = blow(target, *attacker, "shenqi7", makeHurt2Role(attacker, hit.amount * 0.1));
    if (when == When::Now) return insertRecord("bck", step);
    defer([this, step] { insertRecord("bck", step); });
}

void SimBattle::artifactAttacking(const SkillHit& hit, const RolePtr& attacker) {
    const RolePtr& target = hit.target;
    // Exactly 40 percent still qualifies. A hit of 500 brings a further blow from an amount of
    // 150.
    if (!carries(*attacker, EXECUTION) || target->hp > target->max_hp * 0.4) return;
    insertRecord("bck",
                 blow(*attacker, *target, "shenqi8", makeHurt2Role(target, hit.amount * 0.3), HTP_ZHONG_JI));
}

void SimBattle::artifactAfterSkill1(const RolePtr& role) {
    if (!carries(*role, SHIELD)) return;
    // With Add, RoleModel::stack sums the new shield and a held one: max_hp 1000 at level 3 gives
    // 350, and on a held 100 that makes 450.
    m_toolkit.addBuff(role, {role},
                      {.name = BUFFER_PROTECT,
                       .instId = "buff_hudun",
                       .rounds = 2,
                       .effectId = "12007",
                       .params = std::floor(role->max_hp * byLevel(*role, 0.25, 0.35, 0.45)),
                       .additionType = BufferModel::Add});
    if (role->attr("arti_lv") == FULL_LEVEL)
        m_toolkit.addBuff(
            role, {role},
            {.name = BUFFER_ANTI, .instId = "buff_mianyixuanyun", .rounds = 2, .params = "buff_xuanyun"});
}

// The energy of the fallen goes to its friends in equal parts.
void SimBattle::artifactAtDeath(const RolePtr& role) {
    if (!carries(*role, ENERGY) || role->attr("arti_lv") != FULL_LEVEL || role->getEnergy() <= 0) return;
    const Roles heirs = PickTarget::alive(sidesOf(*role).self_team);
    // Rounded down, and the rest is lost: 100 among three heirs gives 33 each. addEnergy stops
    // each of them at 1000.
    const double part = std::floor(role->getEnergy() / static_cast<double>(heirs.size()));
    for (const RolePtr& heir : heirs) {
        heir->addEnergy(part);
        energyChanged(heir);
    }
}

}  // namespace app::rules
