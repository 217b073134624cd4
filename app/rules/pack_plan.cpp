/*
 * Splits a need over the shop's packs, largest first, and adds up the price.
 */
#include "app/rules/pack_plan.h"

#include <algorithm>

namespace app::rules {

std::vector<Pack> planPacks(std::vector<Pack> packs, std::int64_t need) {
    // An amount of 0 would divide by zero below.
    std::erase_if(packs, [](const Pack& pack) { return pack.amount <= 0; });
    // Price breaks ties because std::unique keeps the first of equals.
    std::sort(packs.begin(), packs.end(), [](const Pack& a, const Pack& b) {
        return a.amount != b.amount ? a.amount > b.amount : a.price < b.price;
    });
    auto sameAmount = [](const Pack& a, const Pack& b) { return a.amount == b.amount; };
    packs.erase(std::unique(packs.begin(), packs.end(), sameAmount), packs.end());
    if (need <= 0 || packs.empty()) return {};

    for (Pack& pack : packs) {
        pack.pieces = need / pack.amount;
        need %= pack.amount;
    }
    // Packs of 100 and 20 cover 130 with one each and 10 left over, so a second 20 is added.
    if (need > 0) ++packs.back().pieces;
    std::erase_if(packs, [](const Pack& pack) { return pack.pieces == 0; });
    return packs;
}

std::int64_t priceOf(const std::vector<Pack>& plan) {
    std::int64_t sum = 0;
    for (const Pack& pack : plan) sum += pack.price * pack.pieces;
    return sum;
}

}  // namespace app::rules
