/*
 * Merges goods alike in both type and id by searching the sums so far: counts 2 and 3 of one item
 * become 5.
 */
#include "app/rules/added_up.h"

#include <algorithm>

namespace app::rules {

std::vector<Goods> addedUp(const std::vector<Goods>& list) {
    std::vector<Goods> sums;
    for (const Goods& goods : list) {
        const auto sum = std::ranges::find_if(
            sums, [&](const Goods& one) { return one.type == goods.type && one.id == goods.id; });
        if (sum == sums.end())
            sums.push_back(goods);
        else
            sum->count += goods.count;
    }
    return sums;
}

}  // namespace app::rules
