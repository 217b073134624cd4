#pragma once

#include "app/game_context.h"

namespace app {

// Sums of bonuses, as screens show them.
class EffectData {
  public:
    double getEffectAttrValue(const Value& effects, int attrId, int country = 0) const;

    // A team's bonus: what all its {effect id, race} pairs add up to, and the row of "effect" that names it.
    struct TeamEffect {
        double value = 0;
        int effectId = 0;  // 0 when no pair has a row
    };
    TeamEffect getEffectAttrValueByTeamEffect(const Value& effects, const Value& pairs) const;
};

}  // namespace app
