/*
 * Draws whole numbers and fractions from one engine.
 */
#include "engine/base/random.h"

namespace eng {

std::int64_t Random::range(std::int64_t low, std::int64_t high) {
    if (high <= low) return low;
    return std::uniform_int_distribution<std::int64_t>(low, high)(m_engine);
}

// Keeps 53 bits, which a double holds exactly, so nothing rounds up to 1.
double Random::unit() { return static_cast<double>(m_engine() >> 11) * 0x1p-53; }

}  // namespace eng
