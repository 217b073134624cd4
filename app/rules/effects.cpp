/*
 * Reads bonuses from their list form, sums those that match, and works out the extra of exclusive
 * equipment. effectSum reads its entries through Effect::read, which knows their positions.
 */
#include "app/rules/effects.h"

#include <algorithm>
#include <cmath>

namespace app::rules {

Effect Effect::read(const eng::Value& entry) {
    return {.id = static_cast<int>(entry[BONUS::EFFECT].integer()),
            .race = static_cast<int>(entry[BONUS::RACE].integer()),
            .value = entry[BONUS::VALUE].num(),
            .origin = static_cast<int>(entry[BONUS::ORIGIN].integer())};
}

double effectSum(const eng::Value& effects, int id, int race) {
    double sum = 0;
    // The race must match exactly: a sum for race 2 leaves out entries of race 0.
    for (const eng::Value& entry : effects.items())
        if (auto effect = Effect::read(entry); effect.id == id && effect.race == race) sum += effect.value;
    // Only the total is cut off at 0, so a negative entry still lowers the others: 5 and -3 give
    // 2.
    return std::max(sum, 0.0);
}

double exclusiveBonus(double value) {
    double whole = 0;
    double fraction = std::modf(value * 0.3, &whole);
    // A value of 7 gives 2.1 and so 2.5; 9 gives 2.7 and so 3.
    if (fraction > 0) fraction = fraction <= 0.5 ? 0.5 : 1;
    return whole + fraction;
}

}  // namespace app::rules
