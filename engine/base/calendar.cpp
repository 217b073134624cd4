/*
 * Converts between time stamps and calendar fields with the C library's local time, so the zone
 * chosen by setTimeZone holds for every conversion here.
 */
#include "engine/base/calendar.h"

#include <clocale>
#include <cmath>
#include <cstdlib>
#include <ctime>

#include "engine/base/numbers.h"

namespace eng {
namespace {

std::tm localTime(double stamp) {
    // Rounding down matters before 1970: -0.5 belongs to second -1, while cutting the fraction
    // would give 0. A stamp that yields no whole number counts as 0.
    std::time_t seconds = wholeOf(std::floor(stamp)).value_or(0);
    std::tm fields{};
    if (!localtime_r(&seconds, &fields)) {  // the year has too many digits
        seconds = 0;
        localtime_r(&seconds, &fields);
    }
    return fields;
}

}  // namespace

DateTime dateTime(double stamp) {
    std::tm fields = localTime(stamp);
    // The C fields count years from 1900 and months from 0.
    return {fields.tm_year + 1900, fields.tm_mon + 1, fields.tm_mday, fields.tm_hour,
            fields.tm_min,         fields.tm_sec,     fields.tm_wday};
}

double timeStamp(const DateTime& fields) {
    std::tm time{};
    time.tm_year = fields.year - 1900;
    time.tm_mon = fields.month - 1;
    time.tm_mday = fields.day;
    time.tm_hour = fields.hour;
    time.tm_min = fields.minute;
    time.tm_sec = fields.second;
    time.tm_isdst = -1;  // whether summer time holds follows from the date
    return static_cast<double>(std::mktime(&time));
}

std::string formatTime(double stamp, const std::string& pattern) {
    // Made once and kept, so names of days and months stay English whatever locale the program
    // runs in.
    static const locale_t posix = newlocale(LC_ALL_MASK, "POSIX", nullptr);
    std::tm fields = localTime(stamp);
    char text[512];
    // strftime_l returns 0 when the result doesn't fit, which gives an empty text.
    return std::string(text, strftime_l(text, sizeof text, pattern.c_str(), &fields, posix));
}

void setTimeZone(const std::string& zone) {
    if (zone.empty()) {
        unsetenv("TZ");
    } else {
        setenv("TZ", zone.c_str(), 1);
    }
    // localtime_r need not look at TZ by itself, so the change is made known here.
    tzset();
}

}  // namespace eng
