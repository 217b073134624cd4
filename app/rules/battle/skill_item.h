#pragma once

#include <string>

#include "engine/base/value.h"

namespace app::rules {

struct SkillScript;

// A skill as one fighter has it.
struct SkillItem {
    static constexpr int NORMAL_ATTACK = 6;

    int index = NORMAL_ATTACK;  // 1 to 4: also the action that shows it
    int level = 0;
    std::string skillid;  // without the level
    eng::Value skillcfg;  // its row of skill_detail at the fighter's level, as a map
    const SkillScript* script = nullptr;
    int pre_cd = 0;  // it rests up to this round
    int cd = 0;      // turns until it is ready again

    bool isNormalAttack() const { return index == NORMAL_ATTACK; }
    double cost() const { return skillcfg.num("skill_cost"); }
};

}  // namespace app::rules
