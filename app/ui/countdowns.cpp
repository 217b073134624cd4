/*
 * Keeps the countdowns of a screen in one list and serves them all from a single timer, registered
 * at the first start. Entries are shared and constant, so a tick can work on a copy of the list
 * while callbacks change the real one.
 */
#include "app/ui/countdowns.h"

#include "app/frame/acting.h"
#include "app/utils/time_util.h"
#include "app/utils/timer_service.h"

namespace app {

namespace {

// Rounded down: with the end at 100, a time of 97.4 gives 2, 99.5 gives 0 and 100.5 gives -1,
// which is what ends a countdown.
std::int64_t leftUntil(std::int64_t end) {
    return static_cast<std::int64_t>(std::floor(static_cast<double>(end) - time_util::serverTime()));
}

}  // namespace

void Countdowns::start(const eng::Ref<eng::Widget>& widget, std::int64_t end, Show show,
                       std::function<void()> over) {
    stop(*widget);
    auto entry = std::make_shared<const Entry>(Entry{widget, end, std::move(show), std::move(over)});
    m_entries.push_back(entry);
    if (!m_ticks) scheduler->registerSchedule([this](double) { tick(); }, 1, m_life.alive());
    m_ticks = true;
    // An end already past shows nothing here; the next tick calls `over`.
    if (const std::int64_t left = leftUntil(end); left >= 0) entry->show(left);
}

// Also sweeps out entries whose widget has gone.
void Countdowns::stop(const eng::Widget& widget) {
    std::erase_if(m_entries, [&](const auto& entry) {
        const auto held = entry->widget.lock();
        return !held || held->disposed() || held.get() == &widget;
    });
}

// What is called may start and stop countdowns, and end the whole screen.
void Countdowns::tick() {
    const Acting acting(nullptr, true);
    const eng::Alive alive = m_life.alive();
    for (const auto& entry : std::vector(m_entries)) {
        // An earlier callback may have destroyed this object, so no member is touched before this
        // test.
        if (!alive) return;
        const auto widget = entry->widget.lock();
        if (!widget || widget->disposed()) continue;
        // Stopped or replaced by a callback earlier in this same tick.
        if (std::ranges::find(m_entries, entry) == m_entries.end()) continue;
        if (const std::int64_t left = leftUntil(entry->end); left >= 0) {
            entry->show(left);
            continue;
        }
        // Removed before the call, so that `over` may start a new countdown on the same widget.
        std::erase(m_entries, entry);
        if (entry->over) entry->over();
    }
}

}  // namespace app
