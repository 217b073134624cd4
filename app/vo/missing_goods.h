#pragma once

#include <vector>

#include "app/rules/goods.h"

namespace app {

// The costs of which the player has too little: as they stand, or with only what is missing.
std::vector<rules::Goods> uncoveredCosts(const std::vector<rules::Goods>& costs);
std::vector<rules::Goods> missingGoods(const std::vector<rules::Goods>& costs);

}  // namespace app
