#pragma once

#include "app/rules/battle/role_model.h"
#include "engine/base/random.h"

// What talents do that wait for a moment of a battle, the bonuses whose scope is one of SCOPE::MOMENTS. They
// count alike in a fight of the simulator and in that of a rally.
namespace app::rules::talents {

double shieldOf(const RoleModel& role);  // hit points that it begins the battle with besides its own
double timesOfBlow(const RoleModel& attacker, const RoleModel& target, int round, bool isSkill);
double healingAt(const RoleModel& role, Scope moment);

// Moods that last for some rounds.
void feelAfterAttack(RoleModel& role, int round, bool killed, eng::Random& random);
void feelWhenHit(RoleModel& role, int round, eng::Random& random);

}  // namespace app::rules::talents
