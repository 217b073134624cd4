/*
 * Holds the helpers for durations, dates, amounts, texts, samples and timers against fixed inputs
 * and results. The fixture pins what they would otherwise take from the machine: time zone, server
 * clock and random numbers. The clock reads the member now at every call, so a test moves time by
 * changing that member. Expected dates and remainders all follow from its starting value, one
 * second before a midnight that ends both a day and a week.
 */
#include <set>

#include "app/rules/numbers.h"
#include "app/utils/time_util.h"
#include "app/utils/time_util_zones.h"
#include "app/utils/timer_service.h"
#include "app/utils/util.h"
#include "engine/base/random.h"
#include "tests/core/services.h"

namespace {

using namespace app;
using time_util::DateStyle;
using time_util::DurationStyle;

// A device in China, at 23:59:59 on Sunday, 15 June 2025.
class Helpers : public CoreServices {
  protected:
    Helpers() {
        // In this notation the sign is turned round: CST-8 lies eight hours ahead of UTC.
        eng::setTimeZone("CST-8");
        time_util::setServerClock([this] { return now; });
        eng::context().random = &random;
    }
    ~Helpers() override {
        // The clock set in the constructor holds this, so it has to go before the fixture does.
        time_util::setServerClock({});
        eng::setTimeZone("");
    }
    // With the eight hours of the zone, 28800, this is 1750031999, one second short of 20255 whole
    // days.
    double now = 1'750'003'199;
    eng::Random random{1};
};

TEST_F(Helpers, DurationsAreWrittenInEveryStyle) {
    // That is 93784 seconds, and 7384 without the day.
    const double oneOfEach = 86400 + 2 * 3600 + 3 * 60 + 4, underADay = oneOfEach - 86400;
    // Words writes an exact day or hour in the next smaller unit, 24小时 and 60分钟, where PlainWords
    // says 1天. CoarseWords still has the seconds at 250, 4分10秒, but drops them at 659, which is 10
    // minutes and 59 seconds. The clocks cut fractions, show 0 for negative time and let their
    // first part grow: 360000 / 3600 is 100 hours, 3725 is 62 minutes and 5 seconds.
    const struct {
        DurationStyle style;
        double seconds;
        const char* text;
    } cases[] = {
        {DurationStyle::Words, oneOfEach, "1天2小时3分4秒"},
        {DurationStyle::Words, 180, "3分钟"},
        {DurationStyle::Words, 86400, "24小时"},
        {DurationStyle::Words, 3600, "60分钟"},
        {DurationStyle::Words, 0, ""},
        {DurationStyle::PlainWords, 86400, "1天"},
        {DurationStyle::PlainWords, 3660, "1小时1分"},
        {DurationStyle::CoarseWords, 3660, "1小时1分钟"},
        {DurationStyle::CoarseWords, 59, "59秒"},
        {DurationStyle::CoarseWords, 250, "4分10秒"},
        {DurationStyle::CoarseWords, 120, "2分钟"},
        {DurationStyle::CoarseWords, 659, "10分钟"},
        {DurationStyle::DaysClock, oneOfEach, "1天02:03:04"},
        {DurationStyle::DaysClock, underADay, "02:03:04"},
        {DurationStyle::SpacedDaysClock, oneOfEach, "1天 02:03:04"},
        {DurationStyle::SpacedDaysClock, underADay, "02:03:04"},
        {DurationStyle::DaysHours, oneOfEach, "1天02时"},
        {DurationStyle::DaysHours, underADay, "02:03:04"},
        {DurationStyle::Clock, 360000, "100:00:00"},
        {DurationStyle::Clock, 3599.9, "00:59:59"},
        {DurationStyle::Clock, -5, "00:00:00"},
        {DurationStyle::MinutesClock, 3725, "62:05"},
        {DurationStyle::Seconds, 3725, "3725秒"},
    };
    for (const auto& [style, seconds, text] : cases)
        EXPECT_EQ(time_util::convertSecondToString(seconds, style), text);
    // 90061 is one day, hour, minute and second. The flag takes the leading zeros away; the day
    // has none in either case.
    EXPECT_THAT(time_util::calcLastDHMS(90061), testing::ElementsAre("1", "01", "01", "01"));
    EXPECT_THAT(time_util::calcLastDHMS(90061, true), testing::ElementsAre("1", "1", "1", "1"));
}

TEST_F(Helpers, WhatIsLeftGoesByTheServersClock) {
    EXPECT_EQ(time_util::checkTodayLasts(), 1);
    EXPECT_EQ(time_util::checkTodayLasts(12), 12 * 3600 + 1);  // tomorrow's noon
    EXPECT_EQ(time_util::getTodayLeftStr(), "00:00:01");
    EXPECT_EQ(time_util::checkWeekLasts(), 1);
    // The 16th to the 30th of June are 15 whole days, and one second is left of the 15th.
    EXPECT_EQ(time_util::checkMonthLasts(), 15 * 86400 + 1);
    // The end of a span is not part of it, so the last second of the day needs 24:00:00 as its
    // end.
    EXPECT_TRUE(time_util::checkInTime("20:00:00-23:59:59") == false);
    EXPECT_TRUE(time_util::checkInTime("20:00:00-24:00:00"));

    EXPECT_EQ(time_util::getLeftTimeStr(now + 3605), "01:00:05");
    EXPECT_EQ(time_util::getLeftTimeStr(now + 90000), "1天01:00:00");
    EXPECT_EQ(time_util::getLeftTimeStr(now + 90000, false), "1天1小时0分");
    EXPECT_EQ(time_util::getLeftTimeStr(now - 5), "00:00:00");
    // No time at all gives an empty text, while a time that has passed gives zeros.
    EXPECT_EQ(time_util::getLeftTimeStr({}), "");

    // Less than a minute still counts as one.
    EXPECT_EQ(time_util::offlineTimeStr(now - 3), "1分钟前在线");
    EXPECT_EQ(time_util::offlineTimeStr(now - 7200), "2小时前在线");
    EXPECT_EQ(time_util::offlineTimeStr(now - 3 * 86400), "3天前在线");

    // From here on a whole day is left, 86400 seconds, which the clock text shows as 00:00:00 and
    // not as 24:00:00.
    now += 1;  // midnight here, 16:00 in UTC
    EXPECT_EQ(time_util::checkTodayLasts(), 86400);
    EXPECT_EQ(time_util::getTodayLeftStr(), "00:00:00");
    EXPECT_TRUE(time_util::isToday(now + 86399));
    EXPECT_FALSE(time_util::isToday(now - 1));
}

TEST_F(Helpers, DatesAreThoseOfTheDevice) {
    // Half a second earlier still prints 23:59:59, so a fraction is not cut off here as it is for
    // durations.
    EXPECT_EQ(time_util::fmtTime(now - 0.5), "2025-06-15 23:59:59");
    EXPECT_EQ(time_util::fmtTime(now, DateStyle::ShortDate), "06/15/25");
    EXPECT_EQ(time_util::fmtTime(now, DateStyle::HoursMinutes), "23:59");
    EXPECT_EQ(time_util::fmtTime(now, DateStyle::MonthDayTime), "06-15 23:59:59");
    // The date is found in the midst of other words and with two spaces inside; a text without one
    // gives nullopt.
    EXPECT_EQ(time_util::formatTime("from 2025-06-15  23:59:59 on"), now);
    EXPECT_EQ(time_util::formatTime("soon"), std::nullopt);
    EXPECT_EQ(time_util::getTimeStamp2("2025.06.15 23:59:59"), now);
    // Read at UTC+7, the same wall time comes an hour later than on this device.
    EXPECT_EQ(time_util::foramtTime("2025/06/15 23:59:59", 7), now + 3600);
    // At UTC+9 it is already 00:59:59.
    EXPECT_EQ(time_util::gmTime(now, 9).hour, 0);
    EXPECT_EQ(time_util::convertTodayStamp("23:59"), now - 59);
    // Day 1 is the day of the given start itself: counted from 22:59:59 on the 15th, it ends at
    // now.
    EXPECT_EQ(time_util::convertNewServerTime("1 23:59:59", now - 3600), now);
    EXPECT_EQ(time_util::convertNewServerTime("soon", now), std::nullopt);
    // Day 17 is 16 days after the 15th of June, which leads over the end of the month to the 1st
    // of July.
    EXPECT_EQ(time_util::convertNewServerShowTime("17 08:30", now), "2025-07-01 08:30:00");
    const auto [first, second] = time_util::convertTime("2025/06/15 23:59:59", "2025/07/16 00:00:00");
    EXPECT_EQ(second - first, 30 * 86400 + 1);
    EXPECT_EQ(time_util::formatshow(1, 2, 30), "01:02:30");
    EXPECT_EQ(time_util::formatshow({}, 12, 3), "12:03");
}

TEST_F(Helpers, LargeAmountsAreShortAndNeverRoundedUp) {
    // Shortening begins at 100000, and 万 and 亿 are cut: 199999 is 19.9999万 and gives 19 or 19.999.
    // Zeros at the end are dropped there. 兆 goes by another rule: 1.6e12 gives 2兆 without decimals
    // and 1.600兆 with them. Negative amounts and texts that are no number give 0.
    const struct {
        Value amount;
        bool decimals;
        const char* text;
    } cases[] = {
        {99999, false, "99999"},
        {100000, false, "10万"},
        {199999, false, "19万"},
        {199999, true, "19.999万"},
        {123400, true, "12.34万"},
        {123000, true, "12.3万"},
        {120000, true, "12万"},
        {1.5e8, true, "1.5亿"},
        {99999999, false, "9999万"},
        {1.6e12, false, "2兆"},
        {1.6e12, true, "1.600兆"},
        {"250000", false, "25万"},
        {0, false, "0"},
        {-5, false, "0"},
        {"many", false, "0"},
    };
    for (const auto& [amount, decimals, text] : cases) EXPECT_EQ(util::shortNumber(amount, decimals), text);
    EXPECT_EQ(util::shortNumberCombat(1234567), "1,234,567");
    EXPECT_EQ(util::shortNumberCombat(-123), "-123");
    EXPECT_EQ(util::shortNumberCombat({}), "0");

    // A run of zeros inside a number is spoken as a single 零, as in 10000005. The 一 before 十 is
    // left out for 12 but stays in 一十万.
    for (const auto& [digits, text] : {std::pair("0", "零"),
                                       {"12", "十二"},
                                       {"1305", "一千三百零五"},
                                       {"100000", "一十万"},
                                       {"10000005", "一千万零五"},
                                       {"100000000", "一亿"}})
        EXPECT_EQ(util::numberToString(digits), text);
    EXPECT_EQ(util::numberToString2("35"), "三十五");
}

TEST_F(Helpers, TextsAreCutByCharacter) {
    EXPECT_EQ(util::getStringLength("道灵ab仙"), 5);
    EXPECT_EQ(util::subString("道灵ab仙", 0, 3), "道灵a");
    EXPECT_EQ(util::subString("道灵ab仙", -2), "b仙");
    EXPECT_EQ(util::subString("道灵", 3), "");
    EXPECT_EQ(util::stringToVertical("道灵a"), "道\n灵\na");
    // Positions count from 1, in characters going in and in bytes coming out. Two characters of
    // three bytes stand before the a, so it begins at byte 7.
    const int third = util::indexOfString("道灵ab仙", 3);
    EXPECT_EQ(third, 7);
    EXPECT_EQ(util::getByteCount("道灵ab仙", third), 1);
    EXPECT_EQ(util::getByteCount("道灵ab仙", 1), 3);
    // Logic bytes measure width: a Chinese character counts 2 here, though it takes 3 bytes.
    EXPECT_EQ(util::getLogicByteCount("道灵ab仙", 1), 2);
    EXPECT_EQ(util::getLogicByteCount("道", util::indexOfString("道", 9)), 0) << "behind the end";
    // The limit is 10 logic bytes, and no character is split. Five Chinese characters fill it, as
    // do four and two letters; after nine letters another 2 would make 11, so the last character
    // goes.
    EXPECT_EQ(util::truncateStringByMaxByte("一二三四五六"), "一二三四五");
    EXPECT_EQ(util::truncateStringByMaxByte("一二三四ab五"), "一二三四ab");
    EXPECT_EQ(util::truncateStringByMaxByte("abcdefghi一"), "abcdefghi");
    EXPECT_TRUE(util::regularChinese("a仙"));
    EXPECT_FALSE(util::regularChinese("a 1"));
    EXPECT_TRUE(util::regularNamesEN("Ling仙"));
    EXPECT_FALSE(util::regularNamesEN("Ling 1"));
    EXPECT_TRUE(util::regularNamesEN("Ling 1", true));
    EXPECT_TRUE(util::regularChineseCharNumBlank("仙山，1", {"仙山"}));
    EXPECT_FALSE(util::regularChineseCharNumBlank("仙 a1", {"仙山"}));
    const auto masked = util::maskWordCheck("坏蛋说坏蛋", {"坏蛋", "没有"});
    // Each character of a word becomes one star, and replaced counts the places, not the words in
    // the list.
    EXPECT_EQ(masked.text, "**说**");
    EXPECT_EQ(masked.replaced, 2);
    EXPECT_EQ(util::getLetterIndexsOfWord("去仙山吧", "仙山"), std::pair(1, 2));
    EXPECT_EQ(util::getLetterIndexsOfWord("去仙山吧", "水"), std::nullopt);
}

TEST_F(Helpers, ASampleHoldsDifferentItems) {
    const std::vector<int> list{1, 2, 3, 4, 5};
    for (int count = 0; count <= 5; ++count) {
        const auto sample = util::randomsample(list, count);
        // A set drops duplicates, so its size equals count only if no item was drawn twice.
        EXPECT_EQ(std::set<int>(sample.begin(), sample.end()).size(), static_cast<std::size_t>(count));
        EXPECT_THAT(list, testing::IsSupersetOf(sample));
    }
    // Asking for more than there is gives nothing and logs an error, rather than a shorter sample.
    EXPECT_TRUE(util::randomsample(list, 6).empty());
    EXPECT_TRUE(logged("randomsample - error"));
}

TEST_F(Helpers, TimersWithoutAnOwnerEndTogether) {
    TimerService service;
    std::string calls;
    service.performWithDelay([&] { calls += "d"; });
    service.registerSchedule([&](double) { calls += "t"; }, 0.5);
    service.scheduleGlobal([&](double) { calls += "g"; }, 0.5);
    // Taken back before the first step, so no f may appear below. Handle 0 stands for no timer and
    // must be harmless.
    service.unschedule(service.enterFrame([&](double) { calls += "f"; }));
    service.unschedule(0);
    for (int i = 0; i < 4; ++i) timers.step(0.5);
    // One line for each step. The steps are as long as the interval, so t and g come once in each,
    // while d comes a single time, in the second step.
    EXPECT_EQ(calls,
              "tg"
              "dtg"
              "tg"
              "tg");
    service.unscheduleAll();
    timers.step(0.5);
    // The step after unscheduleAll adds a g and no t: it ends what registerSchedule began, but not
    // what scheduleGlobal began.
    EXPECT_EQ(calls, "tgdtgtgtgg");
}

}  // namespace
