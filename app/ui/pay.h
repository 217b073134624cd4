#pragma once

#include <cstdint>
#include <functional>

#include "app/frame/control_base.h"
#include "app/rules/goods.h"

// How a screen takes a price from the player.
namespace app {

// Goes on where the player has so much; else the player is led to more of it, and what was wanted waits for
// another tap.
void withEnough(const rules::Goods& price, const std::function<void()>& goOn);

// Buys for a price: crystal only after a question, which the player may have switched off for today.
void pay(controlBase& screen, const rules::Goods& price, std::function<void()> buy);

// The same with a question for any price. `everyTime`: nothing switches it off.
void askAndPay(controlBase& screen, const rules::Goods& price, std::function<void()> buy,
               bool everyTime = false);

// What takes its time can be done at once for crystal; without so much there is nothing to ask.
void askAtOnce(controlBase& screen, std::int64_t crystal, std::function<void()> buy);

}  // namespace app
