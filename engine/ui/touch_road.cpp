/*
 * Carries one touch from the front widget up through its parents and decides whether it becomes a
 * tap, a drag of a widget or a scroll. begin collects the chain once; moved, ended and cancelled
 * then work on it. Widgets and scrolls are held weakly and looked up again at each use, as
 * handlers may dispose of them on the way. A drag lets go of the scrolls, and a scroll that takes
 * over cancels the road, so the two don't move at once.
 */
#include "engine/ui/touch_road.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/scene/director.h"
#include "engine/ui/component.h"

namespace eng {

namespace {

// A disposed widget can still be held by someone, so a successful lock alone doesn't mean that it
// is in use.
Ref<Widget> living(const std::weak_ptr<Widget>& held) {
    Ref<Widget> widget = held.lock();
    return widget && !widget->disposed() ? widget : nullptr;
}

// "Login/Main btnClose", for reports
std::string placeOf(const Widget& widget) {
    for (const Node* node = widget.parent(); node; node = node->parent())
        if (auto* component = dynamic_cast<const Component*>(node);
            component && !component->package().empty())
            return component->package() + "/" + component->component() + " " + widget.name();
    return widget.name();
}

}  // namespace

std::shared_ptr<TouchRoad> TouchRoad::begin(Widget& front, const Touch& touch) {
    auto road = std::make_shared<TouchRoad>();
    road->m_touchId = touch.id;
    auto follow = [&](Scroll& scroll) {
        road->m_scrolls.push_back(std::static_pointer_cast<Scroll>(scroll.shared_from_this()));
    };
    // The scroll area of a scrolling component isn't among its parents, so it is added by hand, as
    // the innermost.
    if (auto* component = dynamic_cast<Component*>(&front); component && component->scrolls())
        follow(component->scroll());
    for (Node* node = &front; node; node = node->parent()) {
        if (auto* scroll = dynamic_cast<Scroll*>(node)) follow(*scroll);
        auto* widget = dynamic_cast<Widget*>(node);
        if (!widget) continue;
        // Ends before any press or handler, so one disabled parent silences the whole chain.
        if (!widget->enabled()) return nullptr;
        road->m_widgets.push_back(std::static_pointer_cast<Widget>(widget->shared_from_this()));
    }
    for (auto& held : road->m_scrolls)
        if (held.lock()->moving()) road->m_clicks = false;  // this touch only stops it
    road->press(true);
    road->send(touch, &Widget::Handlers::begin);
    // Asked only after the begin handlers, which may have removed a scroll or captured the touch
    // and so emptied the list.
    std::erase_if(road->m_scrolls, [&](auto& held) {
        auto scroll = held.lock();
        return !scroll || !scroll->follow(touch);
    });
    return road;
}

void TouchRoad::moved(const Touch& touch) {
    Vec2 way = touch.point - touch.start;
    if (way.length() > STILL_TAPS) m_clicks = false;
    send(touch, &Widget::Handlers::move);
    // A drag under way goes on even when the finger comes back near its start.
    if (way.length() > HELD_STILL || m_dragged.lock()) drag(touch);
    for (std::size_t i = 0; i < m_scrolls.size(); ++i) {
        auto scroll = m_scrolls[i].lock();
        if (!scroll || !scroll->wantsDrag(way)) continue;
        // Taken off the list first, as cancelling this road calls touchCancelled on the scrolls
        // left in it, and this one goes on with the touch.
        m_scrolls.erase(m_scrolls.begin() + static_cast<std::ptrdiff_t>(i));
        return context().director->touches().takeOver(m_touchId, scroll);  // cancels this road
    }
}

void TouchRoad::ended(const Touch& touch) {
    press(false);
    for (auto& held : m_scrolls)
        if (auto scroll = held.lock()) scroll->touchEnded(touch);
    send(touch, &Widget::Handlers::end);
    if (living(m_dragged))
        send(touch, &Widget::Handlers::dragEnd);
    else if (m_clicks)
        click(touch);
}

void TouchRoad::cancelled(const Touch& touch) {
    press(false);
    releaseScrolls(touch);
    send(touch, &Widget::Handlers::cancel);
}

void TouchRoad::releaseScrolls(const Touch& touch) {
    // The list is emptied before the calls, so each scroll is told once.
    for (auto& held : std::exchange(m_scrolls, {}))
        if (auto scroll = held.lock()) scroll->touchCancelled(touch);
}

// To the front widget and on to its parents, until a handler stops it.
void TouchRoad::send(const Touch& touch, Handler handler) {
    Ref<Widget> front = living(m_widgets.front());
    if (!front) return;
    UiEvent event{.touch = touch, .target = *front, .widget = nullptr};
    for (auto& held : m_widgets) {
        Ref<Widget> widget = living(held);
        if (!widget || !widget->m_handlers) continue;
        const UiHandler& call = (*widget->m_handlers).*handler;
        if (!call) continue;
        event.widget = widget.get();
        call("touch of " + placeOf(*widget), event);
        if (event.stopped) break;
    }
    // Without its scrolls on the list, a captured touch can no longer be taken over by one of
    // them.
    if (event.captured) releaseScrolls(touch);
}

void TouchRoad::click(const Touch& touch) {
    Ref<Widget> front = living(m_widgets.front());
    if (!front || !front->onStage() || !front->hit(touch.point)) return;
    UiEvent event{.touch = touch, .target = *front, .widget = nullptr};
    for (auto& held : m_widgets) {
        Ref<Widget> widget = living(held);
        if (!widget) continue;
        event.widget = widget.get();
        const std::string where = "click on " + placeOf(*widget);
        guarded(where, [&] { widget->clicked(event); });
        // Runs even if clicked stopped the event, which holds back only the parents: a TextInput
        // stops it there and its own click handler still gets it.
        if (widget->hasClick()) widget->m_handlers->click(where, event);
        if (event.stopped) break;
    }
}

// Only the innermost button shows that it is pressed.
void TouchRoad::press(bool down) {
    for (auto& held : m_widgets)
        if (Ref<Widget> widget = living(held); widget && widget->showPress(down)) return;
}

void TouchRoad::drag(const Touch& touch) {
    Ref<Widget> dragged = living(m_dragged);
    // The first drag makes up for the way before the threshold: a touch from 100 to 112 moves the
    // widget by 12, then on to 115 by 3.
    Vec2 from = dragged ? touch.previous : touch.start;
    for (std::size_t i = 0; i < m_widgets.size() && !dragged; ++i)
        if (Ref<Widget> widget = living(m_widgets[i]);
            widget && widget->m_handlers && widget->m_handlers->draggable)
            dragged = widget;
    if (!dragged || !dragged->parent()) return;
    if (!m_dragged.lock()) {
        m_dragged = dragged;
        press(false);
        releaseScrolls(touch);
    }
    const Node& parent = *dragged->parent();
    // Both points are taken in the parent's space, so the widget keeps up with the finger in a
    // scaled parent too.
    dragged->setPosition(dragged->position() + parent.localPoint(touch.point) - parent.localPoint(from));
}

}  // namespace eng
