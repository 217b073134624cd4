#pragma once

#include <functional>
#include <utility>

#include "app/rules/battle/pick_target.h"
#include "app/rules/battle/skill_item.h"

namespace app::rules {

class BSkillFunc;

// The field as one side sees it.
struct Sides {
    Team self_team, enemy_team;
};

struct SkillCast {
    RolePtr caster;
    const Sides& sides;
    const SkillItem& skill;
    int round;
    RolePtr trigger = nullptr;  // whose blow has set it off
};

// What a skill does to one fighter. Amounts are damage, or less than 0 healing.
struct SkillHit {
    RolePtr target;
    double amount = 0;
    int type = BATTLE_CONST::HTP_NOR;
    std::vector<std::pair<int, double>> further = {};  // more blows at once: kind 1 to 3, and amount
};

// How a skill works: whom it hits, how hard, and which buffs it gives by way of the toolkit.
struct SkillScript {
    struct Result {
        std::vector<SkillHit> hits;
        bool repeats = false;  // once more for as long as it kills
    };
    std::string name;
    std::function<Result(BSkillFunc& toolkit, const SkillCast& cast)> action;
    std::function<bool(BSkillFunc& toolkit, const SkillCast& cast)> is_action = {};  // whether it makes sense
};

}  // namespace app::rules
