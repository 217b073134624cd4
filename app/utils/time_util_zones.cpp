/*
 * Turns stamps into calendar fields and back, and reads written times, by filling a set of date
 * fields and handing it to eng::timeStamp, which reads it in the device's zone. Other zones need a
 * correction: utcFields takes a stamp apart without any zone, and deviceOffset measures how far
 * the device's reading is from that. The functions about today, this week and this month start
 * from serverTime, while getCountdownStr goes by the device's clock.
 */
#include "app/utils/time_util_zones.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "app/utils/string_config.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/text.h"

namespace app::time_util {

namespace {

// Calendar fields and stamp of UTC.
eng::DateTime utcFields(double stamp) {
    using namespace std::chrono;
    constexpr std::int64_t farthest = 100'000'000'000;  // beyond it the years have too many digits
    // A stamp that has no whole number counts as 0, the start of 1970. Flooring keeps earlier
    // times in the right second: -0.5 becomes -1, which is 23:59:59 of the day before.
    const std::int64_t whole = eng::wholeOf(std::floor(stamp)).value_or(0);
    const sys_seconds time{seconds(std::clamp(whole, -farthest, farthest))};
    const sys_days day = floor<days>(time);
    const year_month_day date(day);
    const hh_mm_ss clock(time - day);
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            static_cast<int>(clock.hours().count()),
            static_cast<int>(clock.minutes().count()),
            static_cast<int>(clock.seconds().count()),
            static_cast<int>(weekday(day).c_encoding())};
}

// How far the device's clock is ahead of UTC.
double deviceOffset(double stamp) {
    // UTC's fields are read back as if they were local. On a device at UTC+8, stamp 0 gives
    // midnight of 1970-01-01, which as local time is -28800, so the offset is 28800.
    const double asLocal = eng::timeStamp(utcFields(stamp));
    return std::floor(stamp) - asLocal;
}

std::optional<double> withSeparator(std::string_view text, char separator) {
    std::string dashed(text);
    std::ranges::replace(dashed, separator, '-');
    return formatTime(dashed);
}

// That time of day on the given date, in the device's zone.
double at(eng::DateTime date, std::string_view timeOfDay) {
    const auto parts = eng::split(timeOfDay, ":");
    // Parts that are absent or no number count as 0: "20:30" means 20:30:00.
    auto part = [&](std::size_t i) {
        return i < parts.size() ? static_cast<int>(eng::parseWhole(parts[i]).value_or(0)) : 0;
    };
    return eng::timeStamp({date.year, date.month, date.day, part(0), part(1), part(2)});
}

}  // namespace

eng::DateTime gmTime(double stamp, double timezone) { return utcFields(std::ceil(stamp) + timezone * 3600); }

// On a device at UTC+8, a time meant for zone 7 moves by 28800 - 25200 = 3600 seconds.
double regulateTimestamp(double stamp, double timezone) {
    return stamp + deviceOffset(stamp) - timezone * 3600;
}

std::optional<double> getTimeStamp(std::string_view text) { return formatTime(text); }
std::optional<double> getTimeStamp2(std::string_view text) { return withSeparator(text, '.'); }
std::optional<double> foramtTime(std::string_view text, double timezone) {
    auto stamp = withSeparator(text, '/');
    return stamp ? std::optional(regulateTimestamp(*stamp, timezone)) : std::nullopt;
}

double convertTodayStamp(std::string_view timeOfDay, double timezone) {
    return at(gmTime(serverTime(), timezone), timeOfDay);
}

bool checkInTime(std::string_view span) {
    const auto times = eng::split(span, "-");
    if (times.size() != 2) return false;
    const eng::DateTime today = eng::dateTime(serverTime());
    // Both ends are excluded and lie on the same date, so the first time must be the earlier one.
    return at(today, times[0]) < serverTime() && serverTime() < at(today, times[1]);
}

double checkWeekLasts() {
    const eng::DateTime now = eng::dateTime(serverTime());
    // Counts from Monday: Wednesday (3) gives 7 - 2 = 5 days, Sunday (0) gives 1 and Monday 7,
    // never 0. The sum may pass the month's end, which eng::timeStamp has to carry over, as it
    // does month 13 in checkMonthLasts.
    const int untilMonday = 7 - (now.weekday + 6) % 7;
    return eng::timeStamp({now.year, now.month, now.day + untilMonday}) - std::floor(serverTime());
}

double checkMonthLasts() {
    const eng::DateTime now = eng::dateTime(serverTime());
    return eng::timeStamp({now.year, now.month + 1, 1}) - std::floor(serverTime());
}

std::optional<double> convertNewServerTime(std::string_view text, double opening) {
    const auto parts = eng::split(eng::trim(text), " ");
    const auto day = eng::parseWhole(parts.front());
    if (!day || *day < 1 || parts.size() < 2) return std::nullopt;
    eng::DateTime date = eng::dateTime(opening);
    // The opening date is day 1, so "3" adds two days. The cap keeps a huge number within int.
    date.day += static_cast<int>(std::min<std::int64_t>(*day, 100'000)) - 1;
    return at(date, parts.back());
}

std::string convertNewServerShowTime(std::string_view text, double opening) {
    const auto stamp = convertNewServerTime(text, opening);
    return stamp ? fmtTime(*stamp) : "";
}

std::string getCountdownStr(double stamp) {
    const Duration time = rules::splitSeconds(eng::context().clock->device() - stamp);
    if (time.days >= 30) return "";
    if (time.days) return std::to_string(time.days) + _("shared_TimeUtil_003");
    if (time.hours) return std::to_string(time.hours) + _("shared_TimeUtil_002");
    return std::to_string(std::max(time.minutes, 1)) + _("shared_TimeUtil_001");
}

std::string convertOpenDay(const std::vector<int>& weekdays) {
    std::vector<std::string> names;
    for (int day : weekdays) names.push_back(_("common_weekday_" + std::to_string(day)));
    return eng::join(names, " ");
}

std::pair<double, double> convertTime(std::string_view first, std::string_view second) {
    auto count = [](std::string_view text) -> double {
        const auto parts = eng::split(eng::trim(text), " ");
        const auto date = eng::split(parts.front(), "/"), time = eng::split(parts.back(), ":");
        if (date.size() != 3 || time.size() != 3) return 0;
        auto number = [](std::string_view part) {
            return static_cast<double>(eng::parseWhole(part).value_or(0));
        };
        // Months of 30 days make years of 360. The 31st of January and the 1st of February both
        // add 60 days to their year and so compare as equal dates. Text of another shape counts as
        // 0, before any real date.
        const double days = number(date[0]) * 360 + number(date[1]) * 30 + number(date[2]) - 1;
        return ((days * 24 + number(time[0])) * 60 + number(time[1])) * 60 + number(time[2]);
    };
    return {count(first), count(second)};
}

std::string formatshow(std::optional<int> hours, int minutes, int seconds) {
    auto digits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    return (hours ? digits(*hours) + ":" : "") + digits(minutes) + ":" + digits(seconds);
}

}  // namespace app::time_util
