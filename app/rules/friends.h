#pragma once

namespace app::rules {

inline constexpr int MOST_FRIENDS = 100, MOST_BLOCKED = 50;  // of a player

}  // namespace app::rules
