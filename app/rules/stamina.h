#pragma once

#include <algorithm>
#include <cstdint>

namespace app::rules {

// The player's stamina as the server last told it. It grows by a point at `nextPoint` and every `interval`
// seconds before and after that, up to `max`; an interval of 0 is none at all. What the player has got beyond
// `max` stays.
struct Stamina {
    std::int64_t power = 0, max = 0;
    std::int64_t interval = 0, nextPoint = 0;
    std::int64_t toldAt = 0;  // server time

    std::int64_t at(std::int64_t now) const {
        const std::int64_t grown = interval > 0 ? std::max<std::int64_t>(0, step(now) - step(toldAt)) : 0;
        return std::max(power, std::min(max, power + grown));
    }

  private:
    std::int64_t step(std::int64_t moment) const {
        const std::int64_t way = moment - nextPoint;
        return way >= 0 ? way / interval : -((interval - 1 - way) / interval);
    }
};

}  // namespace app::rules
