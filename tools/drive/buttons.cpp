/*
 * Walks a tree of nodes and lists what a tap could press, or finds the node that takes a touch at
 * a point. Both lists come from one recursion, collect(), parent before children, so that the
 * order runs from back to front; frontAt() searches from the other end and stops at its first
 * find. Nothing is kept between calls.
 */
#include "tools/drive/buttons.h"

#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/ui/button.h"
#include "engine/ui/list.h"

namespace drive {

namespace {

void add(std::vector<Button>& buttons, const std::string& name, const eng::Ref<eng::Node>& node) {
    const eng::Size window = eng::context().director->size();
    // The middle decides: in a window 1334 wide, a button centred at x = 1400 is left out even if
    // its left edge shows.
    if (eng::Rect{0, 0, window.width, window.height}.contains(middleOf(*node)))
        buttons.push_back({name, node});
}

void addRows(std::vector<Button>& buttons, const std::string& name, const eng::List& list) {
    if (!list.hasClickItem()) return;
    list.eachRow([&](int index, eng::Component&) {
        if (index != list.selected()) add(buttons, name + "/#", list.row(index));
    });
}

// A finger that comes and goes at once presses nothing.
bool isButton(eng::Node& node) {
    if (node.name().empty() || node.size().width == 0) return false;
    const eng::Touch touch{.point = node.worldPoint({node.size().width / 2, node.size().height / 2})};
    // This runs the node's real touch handler, so a claimed touch must be cancelled before the
    // walk goes on, or the node would stay pressed.
    if (node.touchBegan(touch) == eng::Claim::None) return false;
    node.touchCancelled(touch);
    return true;
}

void collect(const eng::Ref<eng::Node>& node, const std::string& path, bool all,
             std::vector<Button>& buttons) {
    // A node that fails here takes its whole subtree with it.
    if (!node->visible() || !node->touchable() || node->opacity() == 0) return;
    // Paths begin with a slash, and nameless nodes add nothing: "mail", a nameless node and
    // "btnRead" give "/mail/btnRead".
    const std::string name = node->name().empty() ? path : path + "/" + node->name();
    const auto* widget = dynamic_cast<const eng::Widget*>(node.get());
    if (widget ? widget->hasClick() : all && isButton(*node)) add(buttons, name, node);
    if (const auto* list = dynamic_cast<const eng::List*>(widget); all && list) addRows(buttons, name, *list);
    for (const auto& child : node->children()) collect(child, name, all, buttons);
}

}  // namespace

eng::Vec2 middleOf(const eng::Node& node) {
    const auto* widget = dynamic_cast<const eng::Widget*>(&node);
    return eng::context().director->worldToScreen(
        widget ? widget->worldMiddle() : node.worldPoint({node.size().width / 2, node.size().height / 2}));
}

std::vector<Button> buttonsOf(const eng::Ref<eng::Node>& root) {
    std::vector<Button> buttons;
    collect(root, "", false, buttons);
    return buttons;
}

std::vector<Button> controlsOf(const eng::Ref<eng::Node>& root) {
    std::vector<Button> controls;
    collect(root, "", true, controls);
    return controls;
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
    // The node itself comes after its children, and an opaque or scrolling component takes the
    // touch even without a click, which keeps it from what lies behind.
    return takes && node.hit(world) ? &node : nullptr;
}

}  // namespace drive
