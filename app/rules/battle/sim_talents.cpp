// How the simulator tells what talents do; see talents.h.
#include "app/rules/battle/sim_battle.h"
#include "app/rules/battle/talents.h"

namespace app::rules {

using namespace BATTLE_CONST;
using eng::Value;

void SimBattle::talentsAtStart(const RolePtr& role) {
    const double shield = talents::shieldOf(*role);
    if (shield <= 0) return;
    m_toolkit.addBuff(role, {role},
                      {.name = BUFFER_PROTECT,
                       .instId = "buff_hudun",
                       .rounds = 3,
                       .effectId = "12007",
                       .params = shield,
                       .additionType = BufferModel::Add});
}

// Energy comes first, then feelings, then healing; a fighter that is dead or has no talents gets
// none of it.
void SimBattle::talentsAfterAction(const RolePtr& role, bool isSkill, bool killed) {
    if (role->talents.empty() || role->hp <= 0) return;
    // Of 1000 hit points, 299 is near death and 300 is not.
    const bool nearDeath = role->hp < role->max_hp * 0.3;
    // From a base of 0, the result is what the talents themselves contribute.
    const double energy = role->withTalents(Measure::Energy, 0,
                                            (isSkill ? SCOPE::EVERYWHERE : SCOPE::NORMAL_ATTACK) |
                                                (nearDeath ? SCOPE::NEAR_DEATH : SCOPE::EVERYWHERE));
    if (energy > 0) {
        role->addEnergy(energy);
        addRecordEnergy(*role);
    }
    talents::feelAfterAttack(*role, m_round, killed, m_toolkit.random());
    // A skill that kills can heal twice: the killer for the kill, then the whole living team for
    // the skill.
    if (killed) healByTalent(role, {role}, SCOPE::KILL);
    if (isSkill) healByTalent(role, PickTarget::alive(sidesOf(*role).self_team), SCOPE::SKILL);
}

void SimBattle::healByTalent(const RolePtr& role, const Roles& friends, Scope moment) {
    const double heal = talents::healingAt(*role, moment);
    if (heal <= 0) return;
    Value des = Value::list(), hurt = Value::list(), htp = Value::list();
    for (const RolePtr& healed : friends) {
        des.push(healed->index);
        // Healing goes into makeHurt2Role as a negative amount: 40 goes in as -40, and at a
        // heal_rate of 0.5 `hurt` gets -60.
        hurt.push(makeHurt2Role(healed, -heal));
        htp.push(HTP_NOR);
    }
    // No buff stands behind this step, so one constant serves as both its name and its insid.
    constexpr const char* look = "shenqi6";
    insertRecord("bck", Value::map({{"src", role->index},
                                    {"des", des},
                                    {"name", look},
                                    {"insid", look},
                                    {"hurt", hurt},
                                    {"htp", htp}}));
}

}  // namespace app::rules
