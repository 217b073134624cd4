#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>

#include "app/game_context.h"
#include "app/rules/duration.h"
#include "engine/base/calendar.h"

// Durations, countdowns and dates as screens show them. Countdowns go by the server's clock, dates are those
// of the device's zone. Stamps are seconds since 1970 in UTC.
namespace app::time_util {

// Where the server's time comes from; the device's clock until it is set.
void setServerClock(std::function<double()> clock);
double serverTime();

// --- durations

using rules::Duration;
using rules::DurationStyle;

// See DurationStyle for all the ways to write a count of seconds.
std::string convertSecondToString(double seconds, DurationStyle style = DurationStyle::Words);
inline std::string calcLastHMS(double seconds) {
    return convertSecondToString(seconds, DurationStyle::Clock);
}

// Days, hours, minutes and seconds, all but the days in two digits unless `plain`.
std::array<std::string, 4> calcLastDHMS(double seconds, bool plain = false);
inline Duration convertTimeToTamp(double seconds) { return rules::splitSeconds(seconds); }

// --- what is left

inline Duration getCDValue(double endTime) { return rules::splitSeconds(endTime - serverTime()); }
// In the words of the texts "common_date1" to "common_date3"; empty without an end.
std::string getLeftTimeStr(const Value& endTime, bool withSeconds = true);

// Until a time of today or, once it has passed, of tomorrow; by itself until midnight.
double checkTodayLasts(int hour = 24, int minute = 0, int second = 0);

// Until the game's day ends, see rules/game_day.h.
double secondsOfDayLeft();
inline std::string getTodayLeftStr() { return calcLastHMS(secondsOfDayLeft()); }

// --- dates

enum class DateStyle {
    Full,          // 2025-06-15 23:06:40
    ShortDate,     // 06/15/25
    Time,          // 23:06:40
    HoursMinutes,  // 23:06
    MonthDayTime,  // 06-15 23:06:40
};
std::string fmtTime(double stamp, DateStyle style = DateStyle::Full);
eng::DateTime gmTime1(double stamp);

bool isToday(double stamp);                   // by the game's days
std::string offlineTimeStr(double lastSeen);  // "5分钟前在线"

// The first "2025-06-15 23:06:40" of a text, or none.
std::optional<double> formatTime(std::string_view text);

}  // namespace app::time_util
