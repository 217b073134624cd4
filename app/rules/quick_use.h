#pragma once

#include <algorithm>
#include <cstdint>

namespace app::rules {

// Who has used one item may use more of its kind by one tap: so many, or so many others. 0 is no offer.
struct QuickUse {
    static constexpr std::int64_t ALL = -1;
    std::int64_t first = 0, second = 0;
    bool operator==(const QuickUse&) const = default;
};

// As many as still cover what is missing, of which each gives `yield`; one alone is no shortcut.
inline QuickUse quickUseTowards(std::int64_t missing, std::int64_t yield, std::int64_t owned) {
    if (missing <= 0 || yield <= 0 || owned < 2) return {};
    const std::int64_t pieces = (missing - 1) / yield + 1;
    return pieces < 2 ? QuickUse{} : QuickUse{std::min(owned, pieces)};
}

// Without a goal: all, or a handful.
inline QuickUse quickUse(std::int64_t owned) {
    if (owned < 2) return {};
    if (owned <= 5) return {owned};
    return {QuickUse::ALL, owned > 50 ? 50 : owned > 10 ? 10 : 5};
}

}  // namespace app::rules
