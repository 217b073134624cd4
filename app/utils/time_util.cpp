/*
 * Works out countdowns and dates from stamps and puts them into the words of the current language.
 * Whatever depends on the present asks serverTime(), so one clock set with setServerClock() moves
 * all countdowns together. Splitting seconds and finding the game's day are left to the rules,
 * calendar dates to the engine.
 */
#include "app/utils/time_util.h"

#include <cmath>
#include <regex>

#include "app/rules/game_day.h"
#include "app/utils/string_config.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

namespace app::time_util {

namespace {

std::function<double()>& serverClock() {
    // Made at the first call, so it can be used whatever the order in which other static objects
    // start.
    static std::function<double()> clock;
    return clock;
}

// Gives durationText() a function with a single signature, as _() has two.
std::string word(std::string_view key) { return _(key); }

}  // namespace

void setServerClock(std::function<double()> clock) { serverClock() = std::move(clock); }

double serverTime() { return serverClock() ? serverClock()() : eng::context().clock->device(); }

std::string convertSecondToString(double seconds, DurationStyle style) {
    return rules::durationText(seconds, style, word);
}

std::array<std::string, 4> calcLastDHMS(double seconds, bool plain) {
    const Duration time = rules::splitSeconds(seconds);
    // One day, 2 hours, 3 minutes and 4 seconds give "1", "02", "03", "04", or "1", "2", "3", "4"
    // when plain.
    auto digits = [&](int number) { return (number < 10 && !plain ? "0" : "") + std::to_string(number); };
    return {std::to_string(time.days), digits(time.hours), digits(time.minutes), digits(time.seconds)};
}

std::string getLeftTimeStr(const Value& endTime, bool withSeconds) {
    if (endTime.isNone()) return "";
    const Duration left = getCDValue(endTime.num());
    // Without seconds the days are always written, even when there are 0.
    if (!withSeconds) return _("common_date3", {left.days, left.hours, left.minutes});
    if (left.days == 0) return _("common_date1", {left.hours, left.minutes, left.seconds});
    return _("common_date2", {left.days, left.hours, left.minutes, left.seconds});
}

double checkTodayLasts(int hour, int minute, int second) {
    const double now = std::floor(serverTime());
    eng::DateTime end = eng::dateTime(now);
    end.hour = hour;
    end.minute = minute;
    end.second = second;
    const double left = eng::timeStamp(end) - now;
    // A time that is just reached counts as passed: 0 left becomes a whole day. At 22:00, 21:00
    // gives -3600 plus a day, which is 23 hours.
    return left > 0 ? left : left + rules::DAY;
}

double secondsOfDayLeft() {
    const auto now = static_cast<std::int64_t>(std::ceil(serverTime()));
    // The remainder turns exactly one whole day left into 0.
    return static_cast<double>((rules::nextDay(now) - now) % rules::DAY);
}

std::string fmtTime(double stamp, DateStyle style) {
    // In the order of DateStyle, whose value is the index; a new style needs its pattern at the
    // same place.
    static constexpr const char* PATTERNS[] = {"%Y-%m-%d %X", "%x", "%X", "%H:%M", "%m-%d %X"};
    // Part of a second counts as a full one, as in gmTime1(), so both show the same time for a
    // stamp.
    return eng::formatTime(std::ceil(stamp), PATTERNS[static_cast<int>(style)]);
}

eng::DateTime gmTime1(double stamp) { return eng::dateTime(std::ceil(stamp)); }

bool isToday(double stamp) {
    // Compares the numbers of the days, not the distance: two stamps a minute apart can lie on
    // different days.
    return rules::dayOf(static_cast<std::int64_t>(stamp)) ==
           rules::dayOf(static_cast<std::int64_t>(serverTime()));
}

std::string offlineTimeStr(double lastSeen) {
    const Duration time = rules::splitSeconds(serverTime() - lastSeen);
    // Only the largest unit that isn't 0 is told, and less than a minute is told as 1 minute.
    const std::string span = time.days    ? _("user_last_online_day", {time.days})
                             : time.hours ? _("user_last_online_hour", {time.hours})
                                          : _("user_last_online_minute", {std::max(time.minutes, 1)});
    return _("user_last_online_tip", {span});
}

std::optional<double> formatTime(std::string_view text) {
    // At most nine digits a part, so that std::stoi below can't overflow an int.
    static const std::regex form(R"((\d{1,9})-(\d{1,9})-(\d{1,9})\s*(\d{1,9}):(\d{1,9}):(\d{1,9}))");
    std::cmatch found;
    if (!std::regex_search(text.data(), text.data() + text.size(), found, form)) return std::nullopt;
    auto part = [&](int i) { return std::stoi(found[i]); };
    return eng::timeStamp({part(1), part(2), part(3), part(4), part(5), part(6)});
}

}  // namespace app::time_util
