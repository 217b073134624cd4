#include "tools/drive/buttons.h"

#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace drive {

namespace {

void collect(const eng::Ref<eng::Node>& node, const std::string& path, std::vector<Button>& buttons) {
    if (!node->visible()) return;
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

}  // namespace drive
