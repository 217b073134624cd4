/*
 * Checks what the main loop rests on: error reports, timers and random numbers. guarded() runs a
 * callback, passes anything it throws to the error hook and returns false, and the scheduler's
 * timers fail in the same way without stopping the frame. Time moves only through step(), so the
 * tests decide how long a frame is. The hooks are global and have to be reset by whoever sets
 * them.
 */
#include <gmock/gmock.h>

#include "engine/base/clock.h"
#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/scheduler.h"

namespace eng {

// A trace names only functions that the program exports.
[[gnu::noinline]] void throwFault() { throw Fault("broken"); }

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr double FRAME = 1.0 / 60;

// Collects reports for as long as it lives. The hooks hold its address, so it takes them away when
// it goes.
struct Reports {
    Reports() {
        setErrorHook([this](const ErrorReport& report) { errors.push_back(report); });
        setWarningHook([this](const std::string& text) { warnings.push_back(text); });
    }
    ~Reports() {
        setErrorHook({});
        setWarningHook({});
    }
    std::vector<ErrorReport> errors;
    std::vector<std::string> warnings;
};

TEST(Errors, AFaultIsReportedWithItsTraceAndEndsTheCallbackOnly) {
    Reports reports;
    EXPECT_FALSE(guarded("touch", throwFault));
    // Something that is no exception class is caught and reported too, which makes two reports in
    // all.
    EXPECT_FALSE(guarded("touch", [] { throw 7; }));
    EXPECT_TRUE(guarded("touch", [] {}));
    ASSERT_EQ(reports.errors.size(), 2u);
    EXPECT_EQ(reports.errors[0].where, "touch");
    EXPECT_EQ(reports.errors[0].message, "broken");
    EXPECT_THAT(reports.errors[0].trace, HasSubstr("eng::throwFault"));
}

TEST(Errors, AFailingHookDoesNotStartOver) {
    int calls = 0;
    setErrorHook([&](const ErrorReport&) {
        // What the hook reports itself must not come back to it, and what it throws must not leave
        // guarded(); otherwise this would never end.
        ++calls;
        reportError("hook", "again");
        throw Fault("in the hook");
    });
    EXPECT_FALSE(guarded("touch", throwFault));
    EXPECT_EQ(calls, 1);
    setErrorHook({});
}

TEST(Errors, AWarningIsToldOnce) {
    Reports reports;
    for (auto text : {"a", "b", "a"}) warnOnce(text);
    EXPECT_THAT(reports.warnings, ElementsAre("a", "b"));
}

TEST(Scheduler, FiresInTheFirstFrameAtOrAfterTheInterval) {
    Scheduler scheduler;
    int frames = 0, once = 0;
    std::vector<double> passed;
    std::vector<int> at;
    // This timer is added first and runs first, so frames already includes the current frame when
    // the next one reads it. 0.3 seconds are 18 frames of 1/60, and rounding in the sum must not
    // push the call to frame 19.
    scheduler.every(0, [&](double) { ++frames; });
    scheduler.every(0.3, [&](double seconds) {
        passed.push_back(seconds);
        at.push_back(frames);
    });
    scheduler.after(0, [&] { ++once; });
    for (int i = 0; i < 36; ++i) scheduler.step(FRAME);
    EXPECT_EQ(frames, 36);
    EXPECT_EQ(once, 1);
    EXPECT_THAT(at, ElementsAre(18, 36));
    EXPECT_NEAR(passed[1], 0.3, 1e-9);
    scheduler.step(5);  // a long frame is one call
    EXPECT_EQ(passed.size(), 3u);
}

TEST(Scheduler, TimersMayStopStartAndFailInsideTheirCallbacks) {
    Reports reports;
    Scheduler scheduler;
    std::string log;
    TimerId second = 0;
    // The timer stops itself while running, and stops the second before its turn in the same
    // frame, so b is never logged. The one it starts waits for a later step, hence only a after
    // the first. The fault at the end undoes none of this.
    TimerId first = scheduler.every(0, [&](double) {
        log += 'a';
        scheduler.stop(first);
        scheduler.stop(second);
        scheduler.after(0, [&] { log += 'c'; });
        throwFault();
    });
    second = scheduler.every(0, [&](double) { log += 'b'; });
    scheduler.step(FRAME);
    EXPECT_EQ(log, "a");
    scheduler.step(FRAME);
    scheduler.step(FRAME);
    EXPECT_EQ(log, "ac");
    EXPECT_EQ(scheduler.size(), 0u);
    EXPECT_EQ(reports.errors.size(), 1u);
    // Stopping a timer that is gone, or 0, does nothing.
    scheduler.stop(first);
    scheduler.stop(0);
}

// The last holder of a screen may be a timer; the screen then stops its other timers while it goes.
TEST(Scheduler, WhatATimerHoldsMayUseTheSchedulerWhenItGoes) {
    struct Screen {
        explicit Screen(Scheduler& on) : scheduler(on) {}
        Scheduler& scheduler;
        // Declared after scheduler because its initialiser uses it.
        TimerId timer = scheduler.every(0, [](double) {});
        ~Screen() {
            scheduler.stop(timer);
            // Adding a timer while another is being dropped changes the list the scheduler is
            // working on. This new one is what remains at the end, so size() is 1.
            scheduler.every(0, [](double) {});
        }
    };
    Scheduler scheduler;
    scheduler.after(0, [screen = std::make_shared<Screen>(scheduler)] {});
    for (int i = 0; i < 3; ++i) scheduler.step(FRAME);
    EXPECT_EQ(scheduler.size(), 1u);
    // This one never gets a step. It goes together with the scheduler, whose destructor must still
    // bear the calls from ~Screen().
    scheduler.after(0, [screen = std::make_shared<Screen>(scheduler)] {});
}

TEST(Scheduler, DropsTimersOfAnOwnerThatIsGone) {
    Scheduler scheduler;
    Life life;
    int calls = 0;
    // The timer is tied to the life it was given: after end() it no longer fires, though nobody
    // stopped it.
    scheduler.every(
        0, [&](double) { ++calls; }, life.alive());
    scheduler.step(FRAME);
    life.end();
    scheduler.step(FRAME);
    EXPECT_EQ(calls, 1);
}

TEST(Random, RepeatsWithASeedAndStaysInRange) {
    // The second argument keeps the seed fixed, so reseed(1) has no effect and a goes on matching
    // b.
    Random a(7, true), b(7);
    a.reseed(1);
    for (int i = 0; i < 1000; ++i) {
        auto drawn = a.range(-2, 2);
        EXPECT_EQ(drawn, b.range(-2, 2));
        EXPECT_TRUE(drawn >= -2 && drawn <= 2);
        double unit = a.unit();
        // Drawn only to keep both generators in step.
        b.unit();
        EXPECT_TRUE(unit >= 0 && unit < 1);
    }
    EXPECT_EQ(a.range(5, 5), 5);
    // With the upper end below the lower one, the lower one is returned.
    EXPECT_EQ(a.range(5, 4), 5);
}

}  // namespace
}  // namespace eng
