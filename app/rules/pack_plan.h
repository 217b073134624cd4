#pragma once

#include <cstdint>
#include <vector>

namespace app::rules {

inline constexpr int SPEEDUP = 8, SPEEDUP_ANY = 64;  // how using a speed-up is written: [8, 64, seconds]

// What the shop sells to cover a need: so much of a currency, or so many seconds of waiting.
struct Pack {
    std::int64_t item = 0;
    std::int64_t amount = 0;
    std::int64_t price = 0;
    std::int64_t pieces = 0;  // of a plan
};

// Covers the need from the largest pack down, at last with one piece more of the smallest, so a plan never
// falls short where there is any pack. Of packs of equal amount the cheaper one counts.
std::vector<Pack> planPacks(std::vector<Pack> packs, std::int64_t need);

std::int64_t priceOf(const std::vector<Pack>& plan);

}  // namespace app::rules
