/*
 * Adds up a player's bonuses for display: each effect id and race goes to rules::effectSum, and
 * nothing is kept between calls.
 */
#include "app/vo/effect_data.h"

#include "app/config_utils/config_tables.h"
#include "app/rules/effects.h"

namespace app {

double EffectData::getEffectAttrValue(const Value& effects, int attrId, int country) const {
    return rules::effectSum(effects, attrId, country);
}

EffectData::TeamEffect EffectData::getEffectAttrValueByTeamEffect(const Value& effects,
                                                                  const Value& pairs) const {
    TeamEffect result;
    for (const Value& pair : pairs.items()) {
        int id = pair[0].integer();
        result.value += rules::effectSum(effects, id, pair[1].integer());
        // The first pair whose id has a row in "effect" names the whole bonus; later pairs only
        // add to the value.
        if (!result.effect) result.effect = getTableConfig("effect")[id];
    }
    return result;
}

}  // namespace app
