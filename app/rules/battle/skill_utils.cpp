/*
 * Chooses a fighter's skill by walking its list in order and taking the first that passes
 * checkCondition. Passing starts the cooldown, so each pick changes the skill, and cdminus1 has to
 * run once per turn of the owner to make it ready again.
 */
#include "app/rules/battle/skill_utils.h"

#include <algorithm>

namespace app::rules {

SkillItem* SkillUtils::pickActiveSkill(const RolePtr& role, int round, const Sides& sides) {
    constexpr int silenced = 1;
    const bool silence = role->hasBufferByName(BATTLE_CONST::BUFFER_SILENCE);
    SkillItem* normal = nullptr;
    for (SkillItem& skill : role->skillTypeList[BATTLE_CONST::SKILL_ACTIVE]) {
        if (skill.isNormalAttack()) normal = &skill;
        if (silence && skill.index == silenced) continue;
        if (checkCondition(role, round, sides, skill)) return &skill;
    }
    // Reached when nothing passed, so the normal attack comes back even if its own condition
    // failed.
    return normal;
}

SkillItem* SkillUtils::pickSkill(const RolePtr& role, int trigger, int round, const Sides& sides) {
    auto skills = role->skillTypeList.find(trigger);
    if (skills == role->skillTypeList.end()) return nullptr;
    auto usable = std::ranges::find_if(
        skills->second, [&](SkillItem& skill) { return checkCondition(role, round, sides, skill); });
    return usable == skills->second.end() ? nullptr : &*usable;
}

bool SkillUtils::checkCondition(const RolePtr& role, int round, const Sides& sides, SkillItem& skill) {
    // With pre_cd 2 a skill is refused in rounds 1 and 2 and can first be used in round 3.
    if (skill.cost() > role->getEnergy() || skill.pre_cd >= round || skill.cd > 0) return false;
    if (skill.script->is_action && !skill.script->is_action(m_toolkit, {role, sides, skill, round}))
        return false;
    // The extra 1 is used up by the first cdminus1 after the pick: cd 2 is stored as 3 and is
    // ready after three countdowns.
    skill.cd = static_cast<int>(skill.skillcfg.integer("cd")) + 1;
    return true;
}

void SkillUtils::cdminus1(RoleModel& role) {
    for (auto& [trigger, skills] : role.skillTypeList)
        for (SkillItem& skill : skills)
            if (!skill.isNormalAttack() && skill.cd > 0) --skill.cd;
}

}  // namespace app::rules
