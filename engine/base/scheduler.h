#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/life.h"

namespace eng {

using TimerId = std::uint64_t;  // 0 is no timer; ids are never used again

// Timers of the frame loop. An interval of 0 is every frame; any other fires in the first frame at or after
// it, at most once a frame, with the seconds since its last call. Stopping is harmless at any time, also
// inside a callback and after the timer ran out. A timer whose owner is gone is dropped.
class Scheduler {
  public:
    Scheduler() = default;
    ~Scheduler();
    Scheduler(const Scheduler&) = delete;
    Scheduler& operator=(const Scheduler&) = delete;

    TimerId every(double interval, std::function<void(double seconds)> callback, Alive owner = {});
    TimerId after(double seconds, std::function<void()> callback, Alive owner = {});
    void stop(TimerId id);
    void step(double seconds);  // called once a frame
    std::size_t size() const;

  private:
    struct Timer {
        TimerId id = 0;
        double interval = 0;
        bool once = false;
        std::function<void(double)> callback;
        Alive owner;
        double elapsed = 0;
        bool stopped = false;
    };
    using Timers = std::vector<std::shared_ptr<Timer>>;  // shared: a callback may stop its own timer

    TimerId add(Timer timer);
    Timers::const_iterator find(TimerId id) const;
    void removeStopped();

    Timers m_timers;
    TimerId m_last = 0;
};

}  // namespace eng
