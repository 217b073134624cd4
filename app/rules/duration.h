#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace app::rules {

inline constexpr int MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;  // in seconds

// A count of seconds in whole parts: days, and of each rest hours, minutes and seconds.
struct Duration {
    int days = 0, hours = 0, minutes = 0, seconds = 0;
    bool operator==(const Duration&) const = default;
};
Duration splitSeconds(double seconds);  // less than nothing is nothing

// How a count of seconds is written: 1 day, 2 hours, 3 minutes and 4 seconds, and 2 hours, 3 minutes and 4
// seconds.
enum class DurationStyle {
    Words,        // 1天2小时3分4秒, 2小时3分4秒; but one day reads 24小时 and one hour 60分钟
    PlainWords,   // the same without these two exceptions
    CoarseWords,  // 1天2小时3分钟, 2小时3分钟; below ten minutes with the seconds, 3分4秒
    DaysClock,    // 1天02:03:04, 02:03:04
    SpacedDaysClock,  // 1天 02:03:04, 02:03:04
    DaysHours,        // 1天02时, 02:03:04
    Clock,            // 26:03:04, 02:03:04
    MinutesClock,     // 1563:04, 123:04
    Seconds,          // 93784秒, 7384秒
};

// `word` gives the text of a key, such as "common_time_day".
std::string durationText(double seconds, DurationStyle style,
                         const std::function<std::string(std::string_view key)>& word);

}  // namespace app::rules
