#pragma once

#include <set>
#include <string>

#include "app/game_context.h"

namespace app {

// The texts that tell what a piece of equipment or a set does. A piece is the player's record of it, or none.
class EquipData {
  public:
    struct AttrInfo {
        std::string icon, name;
        double value = 0;
        std::string valueStr;  // mark-up: "+10", with the exclusive bonus in green behind it
    };
    AttrInfo getEquipAttrInfo(const Value& effect, const Value& piece = {}) const;

    bool isActiveExclusive(const Value& piece) const;  // it is worn by a character of the race it is bound to
    double getExclusiveAddVal(double value) const;
};

}  // namespace app
