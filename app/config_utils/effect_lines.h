#pragma once

#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/rules/effects.h"

namespace app {

// One bonus in words: "人族生命", "+10%", and what an exclusive piece of equipment adds, "3%".
struct EffectLine {
    Row config;  // of the table "effect"
    double value = 0;
    std::string name;
    std::string value_desc;
    std::string addition_value_desc;
};

// By the bonus's row of the table "effect": its name, after the race that it is for, and what stands behind
// its number, "%" or nothing.
std::string effectName(const rules::Effect& effect, Row config);
const char* effectUnit(Row config);

// The lines of a list of bonuses (see rules::Effect), up to the first whose effect the tables don't know.
std::vector<EffectLine> getBuffEffectList(const eng::Value& effects);

}  // namespace app
