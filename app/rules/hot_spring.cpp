/*
 * Works out prices and times for recovering points. pointCosts gives the price of one point, which
 * times multiplies and affordablePoints divides into what is owned.
 */
#include "app/rules/hot_spring.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace app::rules {

std::vector<Goods> pointCosts(std::vector<Goods> costs, std::int64_t percent) {
    // 7 at 15 % off is 5.95 and so 5; ten points then cost 50, not 59.
    for (Goods& cost : costs) cost.count = cost.count * (100 - percent) / 100;
    return costs;
}

std::vector<Goods> times(std::vector<Goods> costs, std::int64_t count) {
    for (Goods& cost : costs) cost.count *= count;
    return costs;
}

std::int64_t bathSeconds(double secondsOfPoint, std::int64_t points) {
    constexpr double HAIR = 1e-6;
    // 0.07 x 100 comes out a hair above 7 in binary, and without the subtraction would round up to
    // 8.
    return static_cast<std::int64_t>(std::ceil(secondsOfPoint * static_cast<double>(points) - HAIR));
}

std::int64_t affordablePoints(const std::vector<Goods>& costs,
                              const std::function<std::int64_t(const Goods&)>& owned) {
    // Stays at this maximum if no cost is above 0, so callers need a limit of their own.
    std::int64_t points = std::numeric_limits<std::int64_t>::max();
    for (const Goods& cost : costs)
        if (cost.count > 0) points = std::min(points, owned(cost) / cost.count);
    return points;
}

}  // namespace app::rules
