#pragma once

#include "app/game_context.h"
#include "app/rules/goods.h"

namespace eng {
class Component;
}

// What the shops have in common. Prices are taken by pay(), see app/ui/pay.h.
namespace app::ui::shop {

void tellBought(const Value& reward);

// One thing flies from the middle of its cell to where it goes.
void flyFrom(const eng::Component& cell, const rules::Goods& goods);

}  // namespace app::ui::shop
