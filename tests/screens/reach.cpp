/*
 * Finds the controls of a screen that a finger can't press where they are drawn. The tree is
 * walked once to collect what is shown and can be pressed; then each control is scrolled into view
 * and a trial touch is sent through the whole scene to its middle. Whatever lies in front gets its
 * chance to take that touch, as it would with a player's. A control that doesn't hear it is listed
 * with its place and the reason.
 */
#include "tests/screens/reach.h"

#include <algorithm>

#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll.h"
#include "engine/ui/text_input.h"
#include "tools/drive/buttons.h"

namespace drive {

using namespace eng;

namespace {

constexpr int FINGER = 77;

// What waits beside the screen or under a row until the player asks for it.
constexpr const char* WAITING[] = {"comScoreRank", "btnOp"};

template <class Visit>
void eachShown(const Ref<Node>& node, const Visit& visit) {
    // A node that is hidden, untouchable or fully transparent takes its whole subtree out of the
    // walk, as does a disabled widget below.
    if (!node->visible() || !node->touchable() || node->opacity() == 0) return;
    if (std::ranges::find(WAITING, node->name()) != std::end(WAITING)) return;
    if (auto widget = std::dynamic_pointer_cast<Widget>(node)) {
        if (!widget->enabled()) return;
        visit(widget);
    }
    // Walks over a copy, so the list of children may change during a visit.
    for (const Ref<Node>& child : std::vector(node->children())) eachShown(child, visit);
}

// Surfaces behind a window, which a tap beside it closes, are no controls.
bool isControl(const Widget& widget) {
    const Size screen = context().director->size();
    const Rect frame = widget.screenFrame();
    const bool pressed =
        widget.hasClick() || dynamic_cast<const Button*>(&widget) || dynamic_cast<const TextInput*>(&widget);
    // Only a frame that fills the screen both ways is left out: on 1334 x 750, a bar of 1334 x 100
    // still counts.
    return pressed && frame.width > 0 && frame.height > 0 &&
           (frame.width < screen.width || frame.height < screen.height);
}

void bringIntoView(const Widget& widget) {
    // From the inside out, so a list within a list is scrolled first and then the one around it.
    for (Node* above = widget.parent(); above; above = above->parent())
        if (auto* area = dynamic_cast<Scroll*>(above)) area->toShow(widget);
}

std::string placeOf(const Node& node) {
    std::string place = node.name();
    for (const Node* above = node.parent(); above; above = above->parent())
        if (auto* component = dynamic_cast<const Component*>(above); component && !component->name().empty())
            place = component->name() + "/" + place;
    return place;
}

}  // namespace

bool hears(Node& node, Vec2 world) {
    bool heard = false;
    auto* widget = dynamic_cast<Widget*>(&node);
    if (widget)
        widget->onTouchBegin([&] { heard = true; });
    else
        node.setTouchListener({.began = [&](const Touch& touch) {
            heard = node.hit(touch.point);
            return heard ? Claim::Swallow : Claim::None;
        }});
    Director& director = *context().director;
    // Starts at the scene, not at the node, so that anything in front can take the touch.
    director.touches().begin(FINGER, world, director.scene());
    // Cancelled instead of lifted, so the trial doesn't finish as a press.
    director.touches().cancel(FINGER);
    // The listener refers to a local variable and must be gone before the return.
    if (widget)
        widget->onTouchBegin(nullptr);
    else
        node.setTouchListener({});
    return heard;
}

std::vector<std::string> outOfReach(Component& screen) {
    // Held weakly, because scrolling to one control may remove the row of another.
    std::vector<std::weak_ptr<Widget>> controls;
    eachShown(screen.shared_from_this(), [&](const Ref<Widget>& widget) {
        if (isControl(*widget)) controls.push_back(widget);
    });
    std::vector<std::string> wrong;
    Director& director = *context().director;
    for (const auto& held : controls) {
        Ref<Widget> control = held.lock();
        if (!control || !control->onStage()) continue;  // a row that has been scrolled away
        bringIntoView(*control);
        const Vec2 middle = control->worldMiddle();
        const Vec2 at = director.worldToScreen(middle);
        const bool inside = Rect{0, 0, director.size().width, director.size().height}.contains(at);
        if (inside && hears(*control, middle)) continue;
        const std::string place = placeOf(*control) + " (" + std::to_string(std::lround(at.x)) + ", " +
                                  std::to_string(std::lround(at.y)) + "): ";
        const Node* front = inside ? frontAt(*director.scene(), middle) : nullptr;
        wrong.push_back(place + (!inside ? "off the screen" : front ? "under " + placeOf(*front) : "deaf"));
    }
    return wrong;
}

}  // namespace drive
