#pragma once

#include "app/rules/battle/skill_toolkit.h"

namespace app::rules {

// Which skill a fighter uses.
class SkillUtils {
  public:
    explicit SkillUtils(BSkillFunc& toolkit) : m_toolkit(toolkit) {}

    // For its turn; at worst the normal attack. Null for a fighter without any.
    SkillItem* pickActiveSkill(const RolePtr& role, int round, const Sides& sides);
    // The first usable one that this sets off, or null.
    SkillItem* pickSkill(const RolePtr& role, int trigger, int round, const Sides& sides);

    static void cdminus1(RoleModel& role);  // a turn of its owner has passed

  private:
    // A skill that can be used begins to cool down at once, whether its owner gets to use it or not.
    bool checkCondition(const RolePtr& role, int round, const Sides& sides, SkillItem& skill);

    BSkillFunc& m_toolkit;
};

}  // namespace app::rules
