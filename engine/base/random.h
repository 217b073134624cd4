#pragma once

#include <cstdint>
#include <random>

namespace eng {

// The one source of chance. Tests give it a seed; with `fixed` later reseeding is ignored, so that a run
// repeats.
class Random {
  public:
    explicit Random(std::uint64_t seed, bool fixed = false) : m_engine(seed), m_fixed(fixed) {}

    void reseed(std::uint64_t seed) {
        if (!m_fixed) m_engine.seed(seed);
    }
    std::int64_t range(std::int64_t low, std::int64_t high);  // both included; `low` when the range is empty
    double unit();                                            // 0 <= x < 1

  private:
    std::mt19937_64 m_engine;
    bool m_fixed;
};

}  // namespace eng
