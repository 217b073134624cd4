#pragma once

#include <memory>
#include <string>

#include "app/rules/battle/effect_model.h"
#include "engine/base/value.h"

namespace app::rules {

class RoleModel;

// One buff that a fighter holds.
struct BufferModel {
    std::string name;
    std::string instantID;  // tells one application of a buff from the next
    int round = 0;          // how many rounds it lasts
    int endRound = 0;
    std::weak_ptr<RoleModel> attacker;  // who gave it
    std::string effectID;               // its look and icon; "" and "0" for none
    EffectPtr effect;                   // what shows it
    int playType = -1;                  // that of its effect

    // What becomes of earlier buffs of the same name.
    enum Addition { Apart = 0, Replace = 1, Add = 2 };
    int additionType = Apart;

    int actionType = 0;  // when it works: a BFAT value, 0 when it is asked for
    // A number, a text, a list of them or, for BUFFER_CHANGE_ATTR, a map from attribute to what is added.
    eng::Value params, originParams;

    void setInitParams(const eng::Value& value) { params = originParams = value; }
    void setEffect(const EffectPtr& model) {
        effect = model;
        playType = model->playType;
    }
    bool hasEffect() const { return !effectID.empty() && effectID != "0"; }
    std::shared_ptr<BufferModel> clone() const;  // with parameters of its own
};

using BufferPtr = std::shared_ptr<BufferModel>;

}  // namespace app::rules
