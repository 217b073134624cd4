#pragma once

#include <cstdint>

#include "app/rules/duration.h"

// The game's day, which is the same for all players: daily things begin anew at its midnight.
namespace app::rules {

inline constexpr int ZONE = 8;  // hours before UTC

constexpr std::int64_t dayOf(std::int64_t stamp) { return (stamp + ZONE * HOUR) / DAY; }
constexpr std::int64_t dayBegins(std::int64_t stamp) { return dayOf(stamp) * DAY - ZONE * HOUR; }
constexpr std::int64_t nextDay(std::int64_t stamp) { return dayBegins(stamp) + DAY; }

// Weeks begin on Monday; day 0 was a Thursday.
constexpr std::int64_t nextWeek(std::int64_t stamp) {
    constexpr std::int64_t WEEK = 7, AFTER_MONDAY = 3;
    return dayBegins(stamp) + (WEEK - (dayOf(stamp) + AFTER_MONDAY) % WEEK) * DAY;
}

}  // namespace app::rules
