/*
 * Finds a component's children by path and supplies substitutes for what is absent, so that
 * callers get a usable object. It also keeps the optional scroll area at the component's size,
 * steps the transitions and clips drawing. get and find both go through lookUp, which takes one
 * name of the path at a time; get then turns to standIn when the child is missing or of another
 * kind.
 */
#include "engine/ui/component.h"

#include <cstdlib>

#include <cxxabi.h>

#include "engine/base/errors.h"
#include "engine/draw/canvas.h"
#include "engine/ui/page_rules.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace eng {

namespace {

// "Button" of eng::Button
std::string kindName(const std::type_info& type) {
    int failed = 0;
    std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &failed), &std::free);
    std::string text = failed ? type.name() : name.get();
    // In a name without a colon, npos + 1 wraps to 0 and the whole name stays.
    return text.substr(text.rfind(':') + 1);
}

// Groups and scroll areas hold children on behalf of their component.
bool holdsForComponent(const Node& node) {
    return dynamic_cast<const Group*>(&node) || dynamic_cast<const Scroll*>(&node);
}

// Searches depth first in child order. Groups and scroll areas are entered, but a nested component
// is not, so its children need a path such as "list/title". A node of the right name that is no
// Widget does not end the search.
Ref<Widget> findChild(const Node& node, std::string_view name) {
    for (const Ref<Node>& child : node.children()) {
        if (child->name() == name)
            if (auto widget = std::dynamic_pointer_cast<Widget>(child)) return widget;
        const Node* holder = child.get();
        // The children of a scroll area hang under its items node, so the search goes on there.
        if (auto* scroll = dynamic_cast<const Scroll*>(holder)) holder = scroll->items().get();
        if (!holdsForComponent(*child)) continue;
        if (Ref<Widget> found = findChild(*holder, name)) return found;
    }
    return nullptr;
}

}  // namespace

Component::Component() = default;
Component::~Component() = default;

// --- children

Ref<Widget> Component::lookUp(std::string_view path) const {
    std::size_t slash = path.find('/');
    Ref<Widget> found = findChild(*this, path.substr(0, slash));
    if (slash == std::string_view::npos || !found) return found;
    auto* inner = dynamic_cast<Component*>(found.get());
    return inner ? inner->lookUp(path.substr(slash + 1)) : nullptr;
}

Ref<Widget> Component::standIn(std::string_view path, const Widget* found, const std::type_info& wanted,
                               Ref<Widget> (*create)()) const {
    std::string key = kindName(wanted) + " " + std::string(path);
    for (auto& [known, widget] : m_standIns)
        if (known == key) return widget;
    if (!m_standsIn)
        warnOnce("package \"" + m_package + "\", component \"" + m_component + "\", child \"" +
                 std::string(path) + "\": a " + kindName(wanted) + " is wanted, " +
                 (found ? "but it is a " + kindName(typeid(*found)) : "but there is none"));
    Ref<Widget> widget = create();
    widget->setName(std::string(path));
    if (auto* component = dynamic_cast<Component*>(widget.get())) component->m_standsIn = true;
    m_standIns.emplace_back(std::move(key), widget);
    return widget;
}

void Component::setTitle(const Markup& title) {
    if (auto text = find<Text>("title")) text->setText(title);
}

void Component::setIcon(std::string_view url) {
    if (auto icon = find<Picture>("icon")) icon->setUrl(url);
}

// --- controllers and transitions

Controller& Component::controller(std::string_view name) {
    for (auto& controller : m_controllers)
        if (controller->name() == name) return *controller;
    // One object serves all absent names, in every component. Having no pages it ignores
    // selections, and the reset drops a handler left by an earlier caller.
    static Controller none;
    none = Controller();  // keeps nothing that an earlier caller gave it
    return none;
}

Transition& Component::transition(std::string_view name) {
    for (auto& [known, transition] : m_transitions)
        if (known == name) return *transition;
    static Transition none;
    return none;
}

// --- area

Scroll& Component::scroll() const {
    // This area is never added as a child and m_scrolls stays false, so callers can use it without
    // moving anything.
    if (!m_scroll) m_scroll = make<Scroll>();
    return *m_scroll;
}

void Component::startScrolling(Scroll::Direction way) {
    // Only an area that was added needs disposing; one made by scroll() is just replaced.
    if (m_scrolls) m_scroll->dispose();
    m_scroll = make<Scroll>(way);
    m_scrolls = true;
    add(m_scroll);
    // Gives the new area its size and place at once instead of at the next resize. The argument is
    // not read.
    sizeChanged({});
}

void Component::sizeChanged(Size) {
    if (!m_scrolls) return;
    m_scroll->setSize(size());
    // The component reaches from y = -height up to 0, so this is its bottom left corner.
    m_scroll->setPosition(0, -height());
    m_scroll->fit();
}

bool Component::wheeled(Vec2 world, Vec2 notches) {
    return (m_scrolls && m_scroll->wheeled(world, notches)) || Widget::wheeled(world, notches);
}

void Component::step(double seconds) {
    for (auto& [name, transition] : m_transitions) transition->step(seconds);
}

void Component::visit(Canvas& canvas, const Affine& parent, Color color) {
    // Returns before pushClip, so each push below keeps its one popClip.
    if (!m_clips || !visible()) return Widget::visit(canvas, parent, color);
    canvas.pushClip(parent * toParent(), {0, -height(), width(), height()});
    Widget::visit(canvas, parent, color);
    canvas.popClip();
}

}  // namespace eng
