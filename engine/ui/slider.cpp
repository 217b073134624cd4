#include "engine/ui/slider.h"

namespace eng {

// It never shares its touch with a scroll area around it, so it leaves out the way through its parents.
Claim Slider::touchBegan(const Touch& touch) {
    if (!hit(touch.point)) return Claim::None;
    if (enabled()) follow(touch.point);
    return Claim::Swallow;
}

void Slider::touchMoved(const Touch& touch) {
    if (enabled()) follow(touch.point);
}

void Slider::follow(Vec2 world) {
    Rect room = barRoom();
    if (room.width <= 0) return;
    double part = std::clamp((localPoint(world).x - room.x) / room.width, 0.f, 1.f);
    double wanted = min() + part * (max() - min());
    if (m_step > 0) wanted = std::min(max(), min() + std::round((wanted - min()) / m_step) * m_step);
    if (wanted == value()) return;
    setValue(wanted);
    m_changed("slider " + name(), wanted);
}

}  // namespace eng
