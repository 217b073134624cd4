#pragma once

#include <string>

#include "app/rules/goods.h"
#include "engine/base/geometry.h"
#include "engine/ui/markup.h"

namespace eng {
class Component;
}

// A price on a button or another component that holds a "pfb_cost", such as "button_cost_gold" of the common
// package.
namespace app {

struct CostLabel {
    eng::Markup num = 0;    // or a text, such as a time
    std::string icon = {};  // a file or "ui://Package/picture"; empty: as it was
    eng::Color fontcolor = AFFORDABLE;

    static constexpr eng::Color AFFORDABLE{117, 75, 54}, TOO_DEAR{190, 32, 24};
    static CostLabel of(const rules::Goods& goods);
};

void updateCostPrefab(eng::Component& parent, const CostLabel& cost);
// Red where the player has less, also when that changes while the price is shown.
void updateCostPrefab(eng::Component& parent, const rules::Goods& price);
void hideCostPrefab(eng::Component& parent);

}  // namespace app
