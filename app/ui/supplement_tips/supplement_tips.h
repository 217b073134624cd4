#pragma once

#include <functional>
#include <vector>

#include "app/rules/goods.h"

namespace app {

// Shows what is short of these costs, which stand with their full amounts, and leads to where there is more.
// The callback runs when the player comes back from there.
void openSupplementTips(const std::vector<rules::Goods>& needs, std::function<void()> callback = {});

}  // namespace app
