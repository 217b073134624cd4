#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "app/config_utils/item.h"
#include "app/rules/goods.h"

namespace app::ui::supplement {

// How much of the wanted goods one item gives.
struct Yield {
    std::int64_t amount = 0;
    // From a box the player takes one of several packs: that one, and the entry of the box that holds it.
    const config::Item* pack = nullptr;
    rules::Goods choice = {};
};
Yield yieldOf(const config::Item& item, const rules::Goods& wanted);

// The counts that are offered after a use; of two the first is all that the player has. `missing` is none
// when the player just wants more.
std::vector<std::int64_t> quickUse(std::int64_t owned, std::int64_t yield,
                                   std::optional<std::int64_t> missing);

}  // namespace app::ui::supplement
