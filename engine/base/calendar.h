#pragma once

#include <string>

namespace eng {

struct DateTime {
    int year = 1970, month = 1, day = 1;  // from 1
    int hour = 0, minute = 0, second = 0;
    int weekday = 0;  // 0 is Sunday; only read, never written
    bool operator==(const DateTime&) const = default;
};

// Calendar of the device's zone. Time stamps are seconds since 1970 in UTC; fractions are cut.
DateTime dateTime(double stamp);
double timeStamp(const DateTime& fields);  // fields past their range carry over: month 13 is next January
std::string formatTime(double stamp, const std::string& pattern);  // as strftime in the POSIX locale

// The zone of the whole program, in the form of the variable TZ: "CST-8", "Europe/Paris"; empty: the device's
// own. For tests and repeatable runs, before other threads start.
void setTimeZone(const std::string& zone);

}  // namespace eng
