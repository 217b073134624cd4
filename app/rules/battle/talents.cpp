/*
 * Turns talents into numbers for shield, blow and healing, and starts the moods that depend on
 * luck or a kill. The numbers are read from the role without changing it; the feel functions write
 * a mood with its last round into the role.
 */
#include "app/rules/battle/talents.h"

#include <algorithm>
#include <cmath>

namespace app::rules::talents {

namespace {

void feelByChance(RoleModel& role, Scope moment, double chance, int untilRound, eng::Random& random) {
    // Luck is drawn only for a role that knows the moment, so others use up no random number.
    if (role.knows(moment) && random.unit() < chance) role.feel(moment, untilRound);
}

}  // namespace

double shieldOf(const RoleModel& role) {
    // The base of 0 leaves just the summed per cent: attack 855 with 10 gives 85.
    return std::floor(role.get_atk() * role.withTalents(Measure::ShieldByAttack, 0, SCOPE::START) / 100);
}

double timesOfBlow(const RoleModel& attacker, const RoleModel& target, int round, bool isSkill) {
    constexpr int STEP = 4, MOST_STEPS = 10;  // rounds after which a long fight counts once more
    double times = attacker.withTalents(Measure::DamageDealt, 1 + attacker.attr("hurt_add_rate"));
    // Rounds 1 to 4 give no step, 5 to 8 one, and from round 41 on it stays at ten. Steps
    // multiply: 5 per cent in round 9 gives 1.05 * 1.05 = 1.1025.
    for (int step = std::min(MOST_STEPS, (round - 1) / STEP); step > 0; --step)
        times *= changed(Measure::DamageDealt, 1, attacker.talents, SCOPE::LONG_FIGHT);
    return target.withTalents(Measure::DamageTaken, times, isSkill ? SCOPE::SKILL : SCOPE::EVERYWHERE);
}

double healingAt(const RoleModel& role, Scope moment) {
    return std::floor(role.get_atk() * role.withTalents(Measure::HealedByAttack, 0, moment) / 100);
}

void feelAfterAttack(RoleModel& role, int round, bool killed, eng::Random& random) {
    feelByChance(role, SCOPE::FURY, 0.1, round + 3, random);
    feelByChance(role, SCOPE::COVER, 0.2, round + 1, random);
    if (killed) role.feel(SCOPE::TRIUMPH, round + 2);
}

void feelWhenHit(RoleModel& role, int round, eng::Random& random) {
    feelByChance(role, SCOPE::CAUTION, 0.2, round + 1, random);
}

}  // namespace app::rules::talents
