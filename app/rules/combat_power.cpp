#include "app/rules/combat_power.h"

#include <cmath>

namespace app::rules {

std::int64_t combatPower(const eng::Value& parts) {
    double sum = 0;
    for (const auto& [name, part] : parts.entries()) sum += part.num();
    return static_cast<std::int64_t>(std::floor(sum));
}

std::int64_t attributePower(const eng::Value& attributes) {
    static constexpr std::pair<const char*, double> WEIGHTS[] = {{"atk", 1},   {"def", 1},    {"hp", 0.2},
                                                                 {"speed", 6}, {"hit", 5},    {"dodge", 5},
                                                                 {"crit", 5},  {"defcrit", 5}};
    double sum = 0;
    for (const auto& [name, weight] : WEIGHTS) sum += attributes[name].num() * weight;
    return static_cast<std::int64_t>(std::floor(sum));
}

}  // namespace app::rules
