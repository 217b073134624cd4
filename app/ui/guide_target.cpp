/*
 * Describes a widget's place to the tutorial's hints, as a middle and a size in the coordinates of
 * the screen's layout; the ring's target builds on the frame's.
 */
#include "app/ui/guide_target.h"

#include "engine/scene/node.h"
#include "engine/ui/component.h"

namespace app {

Value frameTarget(const eng::Component& screen, const eng::Widget& widget) {
    const eng::Vec2 middle = screen.fromScreen(widget.toScreen({widget.width() / 2, widget.height() / 2}));
    return Value::map(
        {{"x", middle.x}, {"y", middle.y}, {"width", widget.width()}, {"height", widget.height()}});
}

Value hintTarget(const eng::Component& screen, const eng::Widget& widget) {
    constexpr float around = 100;
    Value target = frameTarget(screen, widget);
    // Replaces the size by a larger one and keeps the widget's own beside it: 80 by 60 becomes 180
    // by 160.
    target.merge(Value::map({{"o_width", widget.width()},
                             {"o_height", widget.height()},
                             {"width", widget.width() + around},
                             {"height", widget.height() + around},
                             {"isCircle", true}}));
    return target;
}

}  // namespace app
