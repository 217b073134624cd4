#pragma once

#include <cmath>
#include <cstdint>
#include <string>

#include "engine/base/numbers.h"

// Prices that a factor lowers, such as 0.7.
namespace app::rules {

// 90 x 0.7 is 63, though the product of the two binary numbers is a little less.
inline std::int64_t discountedPrice(std::int64_t full, double factor) {
    return static_cast<std::int64_t>(std::floor(static_cast<double>(full) * factor + 1e-6));
}

// "-57%" for 0.43
inline std::string discountLabel(double factor) {
    return "-" + eng::numberText(std::round((1 - factor) * 1e8) / 1e6) + "%";
}

}  // namespace app::rules
