#pragma once

#include <array>

#include "app/rules/battle/order_control.h"
#include "engine/base/random.h"

namespace app::rules {

// One side of the field by slot, from 0. The first two slots are the front row; a slot may be empty.
using Team = std::array<RolePtr, 5>;

// Whom a skill is for: rules that pick among the living of one side. Where nobody is left they pick nobody.
//
// A taunted attacker goes for whoever taunts it, as far as the rule looks at that row first.
namespace PickTarget {

Roles alive(const Team& team);
Roles random(const Team& team, int count, const RoleModel& attacker, eng::Random& chance,
             std::string_view leaveOut = {});
Roles inFrontOf(const Team& team, int slot);  // from 1: the first of the row that faces it
Roles byCharacter(const Team& team, std::string_view c_id);
Roles frontRowFirst(const Team& team, const RoleModel& attacker);  // one
Roles backRowFirst(const Team& team, const RoleModel& attacker);
Roles frontRowAll(const Team& team);  // a whole row
Roles backRowAll(const Team& team);
Roles byAttribute(const Team& team, int count, std::string_view attribute, bool descending = false);
inline Roles minHp(const Team& team, int count) { return byAttribute(team, count, "hp"); }

}  // namespace PickTarget
}  // namespace app::rules
