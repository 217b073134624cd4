#pragma once

#include "app/config_utils/table.h"
#include "app/game_context.h"

namespace app {

// Sums of bonuses, as screens show them; see rules::Effect.
class EffectData {
  public:
    double getEffectAttrValue(const Value& effects, int attrId, int country = 0) const;

    // A team's bonus, given as pairs of effect id and race: what they add up to, and the row of "effect" that
    // names it.
    struct TeamEffect {
        double value = 0;
        Row effect;
    };
    TeamEffect getEffectAttrValueByTeamEffect(const Value& effects, const Value& pairs) const;
};

}  // namespace app
