#include "app/ui/guide_target.h"

#include "engine/scene/node.h"
#include "engine/ui/component.h"

namespace app {

Value guideTarget(const eng::Ref<eng::Node>& node, float part) {
    const eng::Node* parent = node->parent();
    const eng::Rect covered = parent ? parent->toWorld().frame(node->box()) : node->box();
    const eng::Size size{covered.width * part, covered.height * part};
    return Value::map({{"node_tar", Value::object(node)},
                       {"posx", covered.centre().x - size.width / 2},
                       {"posy", covered.centre().y - size.height / 2},
                       {"width", size.width},
                       {"height", size.height}});
}

Value frameTarget(const eng::Component& screen, const eng::Widget& widget) {
    const eng::Vec2 middle = screen.fromScreen(widget.toScreen({widget.width() / 2, widget.height() / 2}));
    return Value::map(
        {{"x", middle.x}, {"y", middle.y}, {"width", widget.width()}, {"height", widget.height()}});
}

Value hintTarget(const eng::Component& screen, const eng::Widget& widget) {
    constexpr float around = 100;
    Value target = frameTarget(screen, widget);
    target.merge(Value::map({{"o_width", widget.width()},
                             {"o_height", widget.height()},
                             {"width", widget.width() + around},
                             {"height", widget.height() + around},
                             {"isCircle", true}}));
    return target;
}

}  // namespace app
