#pragma once

#include <functional>
#include <vector>

#include "app/rules/goods.h"

namespace app {

// Shows what the player is short of for these costs, the whole of them, and leads to where there is more. The
// callback runs when the player comes back from there.
void openSupplementTips(const std::vector<rules::Goods>& costs, std::function<void()> callback = {});

}  // namespace app
