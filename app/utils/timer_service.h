#pragma once

#include <functional>

#include "app/game_context.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"

namespace app {

// Timers outside the screens; a screen uses its own, see controlBase::after. Who starts one stops it or names
// an owner whose end stops it. Stopping is harmless at any time, also after a timer ran out.
class TimerService {
  public:
    using Callback = std::function<void(double seconds)>;

    // Every frame; every `interval` seconds, with the seconds since the last call; once, after a delay.
    eng::TimerId enterFrame(Callback callback) { return registerSchedule(std::move(callback), 0); }
    eng::TimerId registerSchedule(Callback callback, double interval) {
        return registerSchedule(std::move(callback), interval, m_life.alive());
    }
    eng::TimerId registerSchedule(Callback callback, double interval, eng::Alive owner) {
        return eng::context().scheduler->every(interval, std::move(callback), std::move(owner));
    }
    eng::TimerId performWithDelay(std::function<void()> callback, double delay = 1) {
        return performWithDelay(std::move(callback), delay, m_life.alive());
    }
    eng::TimerId performWithDelay(std::function<void()> callback, double delay, eng::Alive owner) {
        return eng::context().scheduler->after(delay, std::move(callback), std::move(owner));
    }
    void unschedule(eng::TimerId id) { eng::context().scheduler->stop(id); }

    // Ends all that was started without an owner, but for these:
    void unscheduleAll() { m_life.renew(); }
    eng::TimerId scheduleUpdateGlobal(Callback callback) { return scheduleGlobal(std::move(callback), 0); }
    eng::TimerId scheduleGlobal(Callback callback, double interval) {
        return registerSchedule(std::move(callback), interval, {});
    }
    eng::TimerId performWithDelayGlobal(std::function<void()> callback, double delay) {
        return performWithDelay(std::move(callback), delay, {});
    }
    void unscheduleGlobal(eng::TimerId id) { unschedule(id); }

  private:
    eng::Life m_life;
};

}  // namespace app
