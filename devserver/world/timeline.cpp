/*
 * Keeps the world's time as an offset from a monotonic clock and runs what is due, earliest first.
 */
#include "devserver/world/timeline.h"

#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"

namespace dev {

Timeline::Timeline() : m_offset(eng::context().clock->device() - eng::context().clock->monotonic()) {}

double Timeline::present() const {
    return m_pretended.value_or(eng::context().clock->monotonic() + m_offset);
}

double Timeline::now() const { return m_moment.value_or(present()); }

void Timeline::at(double time, std::function<void()> happening) { m_due.emplace(time, std::move(happening)); }

void Timeline::during(double moment, const std::function<void()>& work) {
    runUntil(moment);
    m_moment = moment;
    struct GoesOn {
        std::optional<double>& moment;
        // A destructor, so that time goes on even if the work throws.
        ~GoesOn() { moment.reset(); }
    } goesOn{m_moment};
    work();
}

void Timeline::runUntil(double moment) {
    while (!m_due.empty() && m_due.begin()->first <= moment) {
        // Taken out before it runs, so a happening may add others; those due by `moment` still run
        // in this loop.
        const auto next = m_due.extract(m_due.begin());
        m_moment = next.key();
        eng::guarded("happening", next.mapped());
    }
    m_moment.reset();
}

}  // namespace dev
