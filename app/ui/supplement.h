#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "app/game_context.h"
#include "app/rules/goods.h"

// The ways to what a player is short of. `closed` runs when the player has closed the pop; who passes it may
// be gone by then, so bind it to a life.
namespace app {

// Items to use and to buy, under a tab for each currency or item that is needed. A count is what the player
// is to have in the end, or -1 for no goal; no needs at all are the four resources.
void openSupplement(const std::vector<rules::Goods>& needItems, std::function<void()> closed = {});

// The places where an item can be had; with `needNum` also how many of them the player has.
void openSupplementSkip(std::int64_t item, std::int64_t needNum = 0, std::function<void()> closed = {});

// What openSupplement() opens its screen with, for screens that lead on to it.
Value supplementParams(const std::vector<rules::Goods>& needItems, std::function<void()> closed);

}  // namespace app
