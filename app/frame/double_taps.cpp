#include "app/frame/double_taps.h"

#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace app {

DoubleTaps::DoubleTaps() {
    constexpr int BEFORE_ALL = -100;
    eng::context().director->touches().listen(
        BEFORE_ALL, {.began = [this](const eng::Touch& touch) { return began(touch); }}, m_life.alive());
}

eng::Claim DoubleTaps::began(const eng::Touch& touch) {
    constexpr double AT_ONCE = 0.3;
    const double now = eng::context().clock->monotonic();
    const bool again = now - m_time < AT_ONCE && (touch.point - m_point).length() < eng::STILL_TAPS;
    if (m_opened && again) return eng::Claim::Swallow;
    m_opened = false;
    m_point = touch.point;
    m_time = now;
    return eng::Claim::None;
}

}  // namespace app
