/*
 * Boils numbers down to combat power: a plain sum of parts, and two weighted sums over attributes,
 * found by name in one and by id in the other. The sums run as doubles. combatPower and
 * attributePower drop the fraction once at the end through floorOf, while characterPower returns
 * its sum with the fraction.
 */
#include "app/rules/combat_power.h"

#include <cmath>
#include <iterator>

namespace app::rules {

namespace {

// What no whole number holds is damaged, and counts as nothing.
std::int64_t floorOf(double sum) { return eng::wholeOf(std::floor(sum)).value_or(0); }

}  // namespace

std::int64_t combatPower(const eng::Value& parts) {
    double sum = 0;
    // The names of the parts play no role, so a new part counts without a change here.
    for (const auto& [name, part] : parts.entries()) sum += part.num();
    return floorOf(sum);
}

std::int64_t attributePower(const eng::Value& attributes) {
    // With atk 100, hp 1000 and speed 10 the sum is 100 + 200 + 60 = 360.
    static constexpr std::pair<const char*, double> WEIGHTS[] = {{"atk", 1},   {"def", 1},    {"hp", 0.2},
                                                                 {"speed", 6}, {"hit", 5},    {"dodge", 5},
                                                                 {"crit", 5},  {"defcrit", 5}};
    double sum = 0;
    for (const auto& [name, weight] : WEIGHTS) sum += attributes[name].num() * weight;
    return floorOf(sum);
}

double characterPower(const eng::Value& attributes) {
    // By attribute id; those above add nothing.
    static constexpr double AttrWeights[] = {0, 0.05, 1, 2, 1, 1, 1, 2, 0, 0, 0, 6, 5, 0, 0, 0, 1};
    double sum = 0;
    // The id is the index into the weights, so both bounds must be checked first. The pairs
    // [2,100] and [11,10] give 100 x 1 + 10 x 6 = 160.
    for (const eng::Value& pair : attributes.items())
        if (const std::int64_t id = pair[0].integer(); id > 0 && id < std::ssize(AttrWeights))
            sum += AttrWeights[id] * pair[1].num();
    return sum;
}

}  // namespace app::rules
