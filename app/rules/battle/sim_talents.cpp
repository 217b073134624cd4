// Talents that wait for a moment of the battle: the bonuses whose scope is one of SCOPE::MOMENTS.
#include <cmath>

#include "app/rules/battle/sim_battle.h"

namespace app::rules {

using namespace BATTLE_CONST;
using eng::Value;

void SimBattle::talentsAtStart(const RolePtr& role) {
    const double shield = role->withTalents(Measure::ShieldByAttack, 0, SCOPE::START) / 100;
    if (shield <= 0) return;
    m_toolkit.addBuff(role, {role},
                      {.name = BUFFER_PROTECT,
                       .instId = "buff_hudun",
                       .rounds = 3,
                       .effectId = "12007",
                       .params = std::floor(role->get_atk() * shield),
                       .additionType = BufferModel::Add});
}

double SimBattle::talentTimes(const RoleModel& attacker, const RoleModel& target, bool isSkill) const {
    constexpr int STEP = 4, MOST_STEPS = 10;  // rounds after which a long fight counts once more
    double times = attacker.withTalents(Measure::DamageDealt, 1 + attacker.attr("hurt_add_rate"));
    for (int step = std::min(MOST_STEPS, (m_round - 1) / STEP); step > 0; --step)
        times *= changed(Measure::DamageDealt, 1, attacker.talents, SCOPE::LONG_FIGHT);
    return target.withTalents(Measure::DamageTaken, times, isSkill ? SCOPE::SKILL : SCOPE::EVERYWHERE);
}

void SimBattle::talentsAfterAction(const RolePtr& role, bool isSkill, bool killed) {
    if (role->talents.empty() || role->hp <= 0) return;
    const bool nearDeath = role->hp < role->max_hp * 0.3;
    const double energy = role->withTalents(Measure::Energy, 0,
                                            (isSkill ? SCOPE::EVERYWHERE : SCOPE::NORMAL_ATTACK) |
                                                (nearDeath ? SCOPE::NEAR_DEATH : SCOPE::EVERYWHERE));
    if (energy > 0) {
        role->addEnergy(energy);
        addRecordEnergy(*role);
    }
    feelByChance(*role, SCOPE::FURY, 0.1, 3);
    feelByChance(*role, SCOPE::COVER, 0.2, 1);
    if (killed) role->feel(SCOPE::TRIUMPH, m_round + 2);
    if (killed) healByTalent(role, {role}, SCOPE::KILL);
    if (isSkill) healByTalent(role, PickTarget::alive(sidesOf(*role).self_team), SCOPE::SKILL);
}

void SimBattle::talentsWhenHit(const RolePtr& role) { feelByChance(*role, SCOPE::CAUTION, 0.2, 1); }

void SimBattle::feelByChance(RoleModel& role, Scope moment, double chance, int rounds) {
    if (role.knows(moment) && m_toolkit.random().unit() < chance) role.feel(moment, m_round + rounds);
}

void SimBattle::healByTalent(const RolePtr& role, const Roles& friends, Scope moment) {
    const double heal =
        std::floor(role->get_atk() * role->withTalents(Measure::HealedByAttack, 0, moment) / 100);
    if (heal <= 0) return;
    Value des = Value::list(), hurt = Value::list(), htp = Value::list();
    for (const RolePtr& healed : friends) {
        des.push(healed->index);
        hurt.push(makeHurt2Role(healed, -heal));
        htp.push(HTP_NOR);
    }
    constexpr const char* look = "shenqi6";
    insertRecord("bck", Value::map({{"src", role->index},
                                    {"des", des},
                                    {"name", look},
                                    {"insid", look},
                                    {"hurt", hurt},
                                    {"htp", htp}}));
}

}  // namespace app::rules
