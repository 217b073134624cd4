#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/base/random.h"

namespace app::rules {

// So many different items of a list, in random order; none when the list hasn't that many.
template <class T>
std::vector<T> randomSample(std::vector<T> from, int count, eng::Random& random) {
    const int size = static_cast<int>(from.size());
    if (count < 0 || count > size) return {};
    for (int i = 0; i < count; ++i) std::swap(from[i], from[random.range(i, size - 1)]);
    from.resize(count);
    return from;
}

// One of a list, each as likely as its weight says against the others; the end of an empty list.
template <class List, class Weight>
auto weightedChoice(const List& from, Weight weight, eng::Random& random) {
    std::int64_t all = 0;
    for (const auto& item : from) all += weight(item);
    std::int64_t at = random.range(1, std::max<std::int64_t>(1, all));
    auto chosen = from.begin();
    while (chosen != from.end() && chosen + 1 != from.end() && (at -= weight(*chosen)) > 0) ++chosen;
    return chosen;
}

}  // namespace app::rules
