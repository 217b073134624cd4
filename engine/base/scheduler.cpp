#include "engine/base/scheduler.h"

#include <algorithm>
#include <utility>

#include "engine/base/errors.h"

namespace eng {
namespace {

// Frame times add up with tiny errors; without this 18 frames of 1/60 s would miss a timer of 0.3 s.
constexpr double TOLERANCE = 1e-6;

}  // namespace

TimerId Scheduler::every(double interval, std::function<void(double)> callback, Alive owner) {
    return add({.interval = interval, .callback = std::move(callback), .owner = std::move(owner)});
}

TimerId Scheduler::after(double seconds, std::function<void()> callback, Alive owner) {
    return add({.interval = seconds,
                .once = true,
                .callback = [callback = std::move(callback)](double) { callback(); },
                .owner = std::move(owner)});
}

TimerId Scheduler::add(Timer timer) {
    timer.id = ++m_last;
    m_timers.push_back(std::make_shared<Timer>(std::move(timer)));
    return m_last;
}

void Scheduler::stop(TimerId id) {
    auto found = find(id);
    if (found != m_timers.end()) (*found)->stopped = true;
}

std::size_t Scheduler::size() const {
    return std::count_if(m_timers.begin(), m_timers.end(),
                         [](const auto& timer) { return !timer->stopped && timer->owner; });
}

void Scheduler::step(double seconds) {
    // Timers made by a callback wait for the next frame, so only those of now are walked. None is taken out
    // before the end: a callback may stop any of them.
    for (std::size_t i = 0, count = m_timers.size(); i < count; ++i) {
        std::shared_ptr<Timer> timer = m_timers[i];
        if (timer->stopped) continue;
        timer->elapsed += seconds;
        if (timer->elapsed + TOLERANCE < timer->interval) continue;
        if (timer->once) timer->stopped = true;
        if (timer->owner) guarded("timer", [&] { timer->callback(std::exchange(timer->elapsed, 0)); });
    }
    removeStopped();
}

// What a callback holds may use this scheduler while it is destroyed, so it goes when the list is whole
// again.
void Scheduler::removeStopped() {
    auto gone = std::stable_partition(m_timers.begin(), m_timers.end(),
                                      [](const auto& timer) { return !timer->stopped && timer->owner; });
    Timers removed(std::make_move_iterator(gone), std::make_move_iterator(m_timers.end()));
    m_timers.erase(gone, m_timers.end());
}

Scheduler::~Scheduler() { Timers().swap(m_timers); }

// Ids only grow and new timers go to the end, so the list is sorted by id.
Scheduler::Timers::const_iterator Scheduler::find(TimerId id) const {
    auto found = std::lower_bound(m_timers.begin(), m_timers.end(), id,
                                  [](const auto& timer, TimerId wanted) { return timer->id < wanted; });
    return found != m_timers.end() && (*found)->id == id && !(*found)->stopped ? found : m_timers.end();
}

}  // namespace eng
