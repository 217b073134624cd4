/*
 * Writes a count of seconds as text in one of several styles. Each style starts from the same
 * whole number, which splitSeconds breaks into days, hours, minutes and seconds. The clock styles
 * pad these to two digits, while the worded ones join numbers with words that the caller's
 * function gives for a key.
 */
#include "app/rules/duration.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace app::rules {

namespace {

// Pads but never cuts: 5 becomes "05" and 123 stays "123", which MinutesClock needs.
std::string two(std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

// The hours come separately because Clock counts the days into them: 93784 seconds have 26 hours
// there, but 2 beside a day.
std::string clock(std::int64_t hours, const Duration& time) {
    return two(hours) + ":" + two(time.minutes) + ":" + two(time.seconds);
}

// The clamp must come before the cast, as a double beyond the integer's range has no defined
// conversion.
std::int64_t whole(double seconds) {
    return static_cast<std::int64_t>(std::clamp(std::floor(seconds), 0.0, 1e15));
}

}  // namespace

Duration splitSeconds(double seconds) {
    const std::int64_t all = whole(seconds);
    // For 93784: 1 day; 26 % 24 = 2 hours; 1563 % 60 = 3 minutes; 4 seconds.
    return {static_cast<int>(all / 86400), static_cast<int>(all / 3600 % 24), static_cast<int>(all / 60 % 60),
            static_cast<int>(all % 60)};
}

std::string durationText(double seconds, DurationStyle style,
                         const std::function<std::string(std::string_view key)>& word) {
    const std::int64_t all = whole(seconds);
    const Duration time = splitSeconds(seconds);
    // A number with its word, left out when it is 0.
    auto part = [&](int number, const char* key) { return number ? std::to_string(number) + word(key) : ""; };
    const std::string days = part(time.days, "common_time_day");

    switch (style) {
        case DurationStyle::Words:
            // Compared after rounding down, so 86400.9 still counts as exactly one day.
            if (all == 86400) return "24" + word("common_time_hour2");
            if (all == 3600) return "60" + word("common_time_minute2");
            // The minutes take another word when no seconds follow them.
            return days + part(time.hours, "common_time_hour2") +
                   part(time.minutes, time.seconds ? "common_time_minute" : "common_time_minute2") +
                   part(time.seconds, "common_time_second");
        case DurationStyle::PlainWords:
            return days + part(time.hours, "common_time_hour2") + part(time.minutes, "common_time_minute") +
                   part(time.seconds, "common_time_second");
        case DurationStyle::CoarseWords:
            // 184 seconds keep their seconds this way, but 180 go on below. There the minutes are
            // written even when they are 0, and the seconds are dropped: 659 reads as 10 minutes.
            if (all < 600 && time.seconds) return durationText(seconds, DurationStyle::PlainWords, word);
            return days + part(time.hours, "common_time_hour2") + std::to_string(time.minutes) +
                   word("common_time_minute2");
        case DurationStyle::DaysClock:
            return days + clock(time.hours, time);
        case DurationStyle::SpacedDaysClock:
            return days + (time.days ? " " : "") + clock(time.hours, time);
        case DurationStyle::DaysHours:
            return time.days ? days + two(time.hours) + word("common_time_hour") : clock(time.hours, time);
        case DurationStyle::Clock:
            return clock(all / 3600, time);
        case DurationStyle::MinutesClock:
            return two(all / 60) + ":" + two(time.seconds);
        case DurationStyle::Seconds:
            return std::to_string(all) + word("common_time_second");
    }
    // Reached only by a value that is none of the enumerators.
    return "";
}

}  // namespace app::rules
