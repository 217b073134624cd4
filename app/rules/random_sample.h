#pragma once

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

}  // namespace app::rules
