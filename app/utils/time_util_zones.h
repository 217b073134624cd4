#pragma once

#include <optional>
#include <string>
#include <string_view>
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

std::string getCountdownStr(double stamp);  // "5分钟前" by the device's clock; empty after 30 days
inline int calcLastDays(double seconds) { return rules::splitSeconds(seconds).days + 1; }
std::string convertOpenDay(const std::vector<int>& weekdays);

}  // namespace app::time_util
