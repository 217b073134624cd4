/*
 * Reckons the raw numbers of a blow and puts energy and buffs on fighters. Rolls and raw hurt are
 * only returned and change no fighter. Energy and buffs change the role first and are reported to
 * m_events afterwards, so a listener finds the new state.
 */
#include "app/rules/battle/skill_toolkit.h"

#include <algorithm>
#include <cmath>

namespace app::rules {

using namespace BATTLE_CONST;

namespace {

constexpr double CRITICAL_TIMES = 1.5;

int actionTypeOf(std::string_view buff) {
    if (buff == BUFFER_CHANGE_ATTR) return BFAT_CHANGE_ATTR;
    return buff == BUFFER_PROTECT || buff == BUFFER_BOMB_PROTECT ? 0 : BFAT_STATUS;
}

}  // namespace

// Both rolls are drawn even when the blow misses. Hit 95 against dodge 10 gives a chance of 0.85,
// so draws up to 850 land; critimes 20 makes a critical blow count 1.5 + 0.2 = 1.7 times.
BSkillFunc::Roll BSkillFunc::hit_and_crit_times(const RoleModel& attacker, const RoleModel& defender) {
    auto happens = [&](double chance) {
        return static_cast<double>(m_random.range(1, 1000)) <= chance * 1000;
    };
    const bool lands = happens(std::clamp((attacker.attr("hit") - defender.get_dodge()) / 100, 0.5, 1.));
    const bool critical = happens(std::clamp((attacker.get_crit() - defender.get_defcrit()) / 100, 0., 0.8));
    return {lands, critical ? CRITICAL_TIMES + attacker.attr("critimes") / 100 : 1};
}

double BSkillFunc::hurt_cal(const RoleModel& attacker, const RoleModel& defender, const SkillItem& skill,
                            double defenceRatio) {
    // Defence lowers only the attack, not the skill's own damage: attack 100 against defence 150
    // with damage 30 leaves 30.
    const double hurt =
        std::max(0., attacker.get_atk() - defender.get_def() * defenceRatio) + skill.skillcfg.num("damage");
    if (hurt >= 1) return hurt;
    // The inner max keeps the range valid for an attack below 10, whose tenth rounds down to 0.
    return static_cast<double>(
        m_random.range(1, std::max<std::int64_t>(1, std::llround(std::floor(attacker.get_atk() / 10)))));
}

void BSkillFunc::addEnergy(const RolePtr& role, double energy) {
    role->addEnergy(energy);
    m_events.energyChanged(role);
}

void BSkillFunc::addBuff(const RolePtr& caster, const Roles& targets, const Buff& buff) {
    for (const RolePtr& target : targets) {
        auto model = std::make_shared<BufferModel>();
        model->name = buff.name;
        model->instantID = buff.instId;
        model->round = buff.rounds;
        model->endRound = m_events.round() + buff.rounds;
        model->attacker = caster;
        model->effectID = buff.effectId;
        model->additionType = buff.additionType;
        model->actionType = actionTypeOf(buff.name);
        model->setInitParams(buff.params.clone());
        // Looked up before the new buff goes in, because adding it may push this one out; the
        // shared pointer keeps it alive for the report.
        const RoleModel::Buffers* held = target->getBufferByName(buff.name);
        const BufferPtr former =
            buff.additionType != BufferModel::Apart && held && !held->empty() ? held->front() : nullptr;
        if (!target->addBuff(model).added) continue;
        // The same instance laid again counts as renewed, not replaced.
        if (former && former->instantID != model->instantID) m_events.buffReplaced(target, former);
        m_events.buffAdded(target, model);
    }
}

}  // namespace app::rules
