#pragma once

#include <vector>

#include "app/rules/goods.h"

namespace eng {
class List;
}

namespace app {

// Fills a list of the rows "cost_row" or "cost_row_big" of the common package: what something costs, red
// where the player has less.
void showCostRows(eng::List& list, const std::vector<rules::Goods>& costs);

// The same rows for what the player gets, or what others pay.
void showGoodsRows(eng::List& list, const std::vector<rules::Goods>& goods);

}  // namespace app
