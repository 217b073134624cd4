#include "tools/drive/buttons.h"

#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/ui/button.h"

namespace drive {

namespace {

void collect(const eng::Ref<eng::Node>& node, const std::string& path, std::vector<Button>& buttons) {
    if (!node->visible() || !node->touchable() || node->opacity() == 0) return;
    const std::string name = node->name().empty() ? path : path + "/" + node->name();
    const eng::Size window = eng::context().director->size();
    if (auto widget = std::dynamic_pointer_cast<eng::Widget>(node); widget && widget->hasClick())
        if (eng::Rect{0, 0, window.width, window.height}.contains(middleOf(*widget)))
            buttons.push_back({name, widget});
    for (const auto& child : node->children()) collect(child, name, buttons);
}

}  // namespace

eng::Vec2 middleOf(const eng::Widget& widget) {
    return eng::context().director->worldToScreen(widget.worldMiddle());
}

std::vector<Button> buttonsOf(const eng::Ref<eng::Node>& root) {
    std::vector<Button> buttons;
    collect(root, "", buttons);
    return buttons;
}

const eng::Node* frontAt(const eng::Node& node, eng::Vec2 world) {
    using namespace eng;
    if (!node.visible() || !node.touchable() || !node.admits(world)) return nullptr;
    const auto& children = node.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (const Node* front = frontAt(**child, world)) return front;
    auto* widget = dynamic_cast<const Widget*>(&node);
    auto* component = dynamic_cast<const Component*>(&node);
    const bool takes = widget && (widget->hasClick() || dynamic_cast<const Button*>(widget) ||
                                  (component && (component->opaque() || component->scrolls())));
    return takes && node.hit(world) ? &node : nullptr;
}

}  // namespace drive
