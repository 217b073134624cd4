#pragma once

#include "app/rules/battle/animation_model.h"
#include "engine/base/value.h"

namespace app::rules {

// One showing of an effect: a hit, a spell, a bullet, the look of a buff. Made for each showing anew.
class EffectModel : public AnimationModel {
  public:
    // From the effect's row in "skill_show"; without one, or without a file in it, it is an error.
    EffectModel(std::string effect_id, const eng::Value& row);

    std::string effect_id;
    int playType = BATTLE_CONST::BFEF_PLAY_TYPE_1;
    std::string action;       // what it plays first
    std::string hitEffectId;  // of a bullet: what its target shows when it lands; "" for nothing
    int zorder = 0;           // above 0: before the fighters

    enum Position { OnTarget = 1, FrontOrBack = 2, SideCentre = 3 };
    int posType = OnTarget;
    float offsetX = 0, offsetY = 0;  // on the field

    enum Track { Straight = 1, Arc = 3 };  // any other: straight, and turned towards the target
    int track = 0;
    bool dirty = false;  // its fighter's view takes it off at the next tick

    // Whether the action started; true also when it plays already.
    bool changeState(std::string_view state, std::optional<bool> isPersist = {}) override;
};

using EffectPtr = std::shared_ptr<EffectModel>;

}  // namespace app::rules
