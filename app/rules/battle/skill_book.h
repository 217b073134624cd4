#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/rules/battle/skill_script.h"

namespace app::rules {

// A skill that a fighter has learnt, by its place among the skills of its character: 1 to 5, and
// SkillItem::NORMAL_ATTACK.
struct KnownSkill {
    std::string id;
    int level = 1;
    int place = SkillItem::NORMAL_ATTACK;
};

// Makes a fighter ready for a SimBattle: from the attributes of its record, and with these skills, of which
// it prefers the most powerful ones. `row` gives a row of skill_detail as a map, or none: such a skill and
// lasting bonuses are left out, and without a normal attack there is a plain one.
void arm(RoleModel& role, const std::vector<KnownSkill>& skills,
         const std::function<eng::Value(const std::string& key)>& row);

}  // namespace app::rules
