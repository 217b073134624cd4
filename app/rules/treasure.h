#pragma once

#include <algorithm>
#include <cmath>

// The treasure mines of an alliance, as client and server know them.
namespace app::rules {

namespace TREASURE_STATUS {
inline constexpr int LOCKED = 0, IDLE = 1, BUILDING = 2, MINING = 3;
}

inline constexpr int TREASURES = 4;
// Mine 1 yields currency 3, and so on.
constexpr int yieldOf(int mine) { return mine + 2; }

// Seconds until a mine stands. While nobody builds, they count as if one person did, at `lonePace`.
inline double secondsToBuild(double done, double whole, double speed, double lonePace) {
    const double pace = speed > 0 ? speed : std::max(lonePace, 1.0);
    return std::max(0.0, std::ceil((whole - done) / pace));
}

}  // namespace app::rules
