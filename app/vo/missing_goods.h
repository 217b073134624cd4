#pragma once

#include <vector>

#include "app/rules/goods.h"

namespace app {

bool canPay(const std::vector<rules::Goods>& costs);

// The costs of which the player has too little, whole: for windows that help out, which subtract themselves
// what is there.
std::vector<rules::Goods> uncoveredCosts(const std::vector<rules::Goods>& costs);

// What is missing of them. No costs, so that nobody subtracts again.
struct Shortage {
    std::vector<rules::Goods> goods;
    bool empty() const { return goods.empty(); }
};
Shortage missingGoods(const std::vector<rules::Goods>& costs);

}  // namespace app
