#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/utils/time_util.h"

// Times of day, weeks and months, and dates of the player's zone (the field "timezone" of the user status, in
// hours).
namespace app::time_util {

eng::DateTime gmTime(double stamp, double timezone = 8);
// The stamp of the same date and time of day in the player's zone, for one that was read in the device's.
double regulateTimestamp(double stamp, double timezone = 7);

// "2025-06-15 23:06:40", "2025.06.15 23:06:40" and, in the player's zone, "2025/06/15 23:06:40".
std::optional<double> getTimeStamp(std::string_view text);
std::optional<double> getTimeStamp2(std::string_view text);
std::optional<double> foramtTime(std::string_view text, double timezone = 7);

double convertTodayStamp(std::string_view timeOfDay, double timezone = 8);  // "20:30:00" or "20:30", today
bool checkInTime(std::string_view span);                                    // "12:00:00-14:00:00", today

double checkWeekLasts();   // seconds until Monday
double checkMonthLasts();  // until the first of the next month

// "3 20:30:00" is that time of the third day of a server that opened at `opening`: its stamp and its date.
std::optional<double> convertNewServerTime(std::string_view text, double opening);
std::string convertNewServerShowTime(std::string_view text, double opening);

std::string getCountdownStr(double stamp);  // "5分钟前" by the device's clock; empty after 30 days
inline int calcLastDays(double seconds) { return rules::splitSeconds(seconds).days + 1; }
std::string convertOpenDay(const std::vector<int>& weekdays);

// Seconds that let two dates such as "2025/06/15 23:06:40" be compared: all months have 30 days.
std::pair<double, double> convertTime(std::string_view first, std::string_view second);
std::string formatshow(std::optional<int> hours, int minutes, int seconds);  // "01:02:03", "02:03"

}  // namespace app::time_util
