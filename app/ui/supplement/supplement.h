#pragma once

#include <functional>
#include <vector>

#include "app/game_context.h"
#include "app/rules/goods.h"

namespace app {

// Opens the pop in which the player uses and buys items until they have what they need: currencies and items,
// a tab for each. A count is what they need to have in the end, or -1 for no goal. `closed` runs when the
// player has closed the pop; its caller may be gone by then, so bind it to a life.
void openSupplement(const std::vector<rules::Goods>& needItems, std::function<void()> closed = {});

// The same as the screen's parameters, which other pops hand on to it.
Value supplementParams(const std::vector<rules::Goods>& needItems, std::function<void()> closed);

}  // namespace app
