/*
 * Fills an effect from its table row and passes its state changes on to the listeners. A missing
 * row or file sets the error text and leaves the remaining fields at their defaults.
 */
#include "app/rules/battle/effect_model.h"

#include "engine/base/format.h"

namespace app::rules {

using namespace BATTLE_CONST;

EffectModel::EffectModel(std::string id, const eng::Value& row) : effect_id(std::move(id)) {
    if (!row.isMap()) {
        errorMsg = eng::formatText("[EffectModel] effectId:%s not in config skill_show", {effect_id});
        return;
    }
    jsonName = row.text("file");
    if (jsonName.empty()) {
        errorMsg = "[EffectModel] effect.file 为空 effectID:" + effect_id;
        return;
    }
    // Values below 1 count as playing once.
    playType = std::max<int>(BFEF_PLAY_TYPE_1, row.integer("play_type"));
    action = row.text("action");
    if (action.empty()) action = "animation";
    hitEffectId = row.text("hit");
    zorder = row.integer("zorder");
    posType = row.integer("pos");
    offsetX = static_cast<float>(row.num("offsetX"));
    offsetY = static_cast<float>(row.num("offsetY"));
    track = row.integer("track");
    loop = playType == BFEF_PLAY_TYPE_3 || playType == BFEF_PLAY_TYPE_4;
}

bool EffectModel::changeState(std::string_view next, std::optional<bool> isPersist) {
    if (next == state) return true;
    // Written before telling, since listeners are handed only the persist flag and not the new
    // name.
    state = next;
    // A persisting change keeps the end mark as it was.
    if (!isPersist.value_or(false)) actionEnd = false;
    return tellState(isPersist);
}

}  // namespace app::rules
