/*
 * Turns a list of bonuses into lines ready to show. getBuffEffectList reads each entry, finds its
 * row in "effect" and hands both to describe, which puts name, number and unit together.
 */
#include "app/config_utils/effect_lines.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"

namespace app {

namespace {

EffectLine describe(const rules::Effect& effect, Row config) {
    // Both texts share the unit. Only a positive value gets a sign added, as a negative one brings
    // its own: 10 becomes "+10%" and -5 becomes "-5%" where the row is a percentage.
    const char* const unit = effectUnit(config);
    return {.config = config,
            .value = effect.value,
            .name = effectName(effect, config),
            .value_desc = (effect.value > 0 ? "+" : "") + eng::numberText(effect.value) + unit,
            .addition_value_desc = eng::numberText(rules::exclusiveBonus(effect.value)) + unit};
}

}  // namespace

std::string effectName(const rules::Effect& effect, Row config) {
    // Race 0 puts nothing before the name; race 2 puts the text "country_2" there.
    const std::string race = effect.race == 0 ? "" : _("country_" + std::to_string(effect.race));
    return race + config["name"_k].text();
}

const char* effectUnit(Row config) { return config["ispercent"_k].boolean() ? "%" : ""; }

std::vector<EffectLine> getBuffEffectList(const Value& effects) {
    const Table& table = getTableConfig("effect");
    std::vector<EffectLine> lines;
    for (const Value& entry : effects.items()) {
        const rules::Effect effect = rules::Effect::read(entry);
        Row config = table[effect.id];
        if (!config) {
            log::error("effect not found attrId:%s", {effect.id});
            // Ends the whole list, so known effects behind this one are dropped as well; the lines
            // gathered so far are returned.
            break;
        }
        lines.push_back(describe(effect, config));
    }
    return lines;
}

}  // namespace app
