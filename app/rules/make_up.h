#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "app/rules/goods.h"

// How quick forging covers what is short: with lower tiers of a material or the chips of a drawing, and with
// boxes of which the player chooses the contents.
namespace app::rules {

struct ChoiceBox {
    std::int64_t item = 0, amount = 0;
    eng::Value contents;  // goods, one of which each box gives
};

struct MakeUp {
    std::int64_t covered = 0;  // pieces, never more than are short
    std::vector<Goods> spent;
};

// `parts` are goods of which so many each make one piece, from the most worth down. The boxes that are opened
// are taken from `boxes`.
MakeUp makeUp(const Goods& shortfall, const std::vector<Goods>& parts,
              const std::function<std::int64_t(std::int64_t item)>& owned, std::vector<ChoiceBox>& boxes);

// The same for drawings, of which `chips` make one. Too few chips make nothing.
MakeUp makeUpDrawings(std::int64_t shortfall, const Goods& chips,
                      const std::function<std::int64_t(std::int64_t item)>& owned,
                      std::vector<ChoiceBox>& boxes);

}  // namespace app::rules
