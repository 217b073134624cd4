#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "app/rules/goods.h"

// What it takes to recover a character's vigour in the hot spring.
namespace app::rules {

inline constexpr int IN_TREATMENT = 3;  // `status` of a character who bathes there; 0 is free

// What one point costs a player whose privileges take `percent` off. It is rounded down before it is
// multiplied.
std::vector<Goods> pointCosts(std::vector<Goods> costs, std::int64_t percent);
std::vector<Goods> times(std::vector<Goods> costs, std::int64_t count);

// How long so many points take, in whole seconds. Client and server agree on the last one, as on the price.
std::int64_t bathSeconds(double secondsOfPoint, std::int64_t points);

// How many points what is owned will pay for; what costs nothing never limits them.
std::int64_t affordablePoints(const std::vector<Goods>& costs,
                              const std::function<std::int64_t(const Goods&)>& owned);

}  // namespace app::rules
