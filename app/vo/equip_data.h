#pragma once

#include <set>
#include <string>

#include "app/config_utils/table.h"
#include "app/game_context.h"
#include "engine/ui/markup.h"

namespace app {

// The texts that tell what a piece of equipment and its set do. A piece is the player's record of it, or
// none.
class EquipData {
  public:
    struct AttrInfo {
        Row config;  // of "effect"
        std::string name;
        double value = 0;
        eng::Markup valueStr;  // "+10", and in green what an exclusive piece adds
    };
    AttrInfo getEquipAttrInfo(const Value& entry, const Value& piece = {}) const;

    bool isActiveExclusive(const Value& piece) const;  // worn by a character of the race that it is bound to
    double getExclusiveAddVal(double value) const;

    // By a row of "equip_suit": a line for 2, 4 and 6 pieces, and the equipment ids of which the player has a
    // piece.
    std::string getSuitInfoText(Row suit) const;
    std::set<std::string> getOwnSuitEquip(Row suit) const;
};

}  // namespace app
