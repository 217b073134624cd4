#pragma once

#include <cstdint>
#include <vector>

#include "app/rules/goods.h"
#include "app/rules/pack_plan.h"

namespace app {

// What it costs in crystal to do something at once: the normal shop's price of the packs that cover the
// missing goods, and of the speed-ups that cover the waiting time in seconds.
std::int64_t commonCalcCrystal(const std::vector<rules::Goods>& missing, std::int64_t seconds = 0);

// The packs themselves.
std::vector<rules::Pack> commonCalcOptimumCurrency(const rules::Goods& missing);
std::vector<rules::Pack> commonCalcOptimumTime(std::int64_t seconds);

}  // namespace app
