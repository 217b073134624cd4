/*
 * Checks each cost against what the player holds and keeps those that are not covered; paying is
 * possible when none remain.
 */
#include "app/vo/missing_goods.h"

#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

std::vector<rules::Goods> uncoveredCosts(const std::vector<rules::Goods>& costs) {
    std::vector<rules::Goods> uncovered;
    for (const rules::Goods& cost : costs)
        if (game_data->player->countForType(cost.type, cost.id) < cost.count) uncovered.push_back(cost);
    return uncovered;
}

bool canPay(const std::vector<rules::Goods>& costs) { return uncoveredCosts(costs).empty(); }

// Subtracts what is held from each uncovered cost: 100 needed and 30 held leave 70. Covered costs
// are gone by then, so each count stays above 0.
Shortage missingGoods(const std::vector<rules::Goods>& costs) {
    Shortage missing{uncoveredCosts(costs)};
    for (rules::Goods& goods : missing.goods)
        goods.count -= game_data->player->countForType(goods.type, goods.id);
    return missing;
}

}  // namespace app
