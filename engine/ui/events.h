#pragma once

#include <concepts>
#include <functional>
#include <memory>

#include "engine/scene/touch.h"

namespace eng {

class Widget;

// A touch as a handler of a widget sees it. It goes to the front widget first and then to each parent, unless
// a handler stops it.
struct UiEvent {
    const Touch& touch;              // world points, y up
    Widget& target;                  // the front widget that was touched
    Widget* widget;                  // the one whose handler runs
    bool stopped = false;            // set by stop()
    bool captured = false;           // set by capture()
    Vec2 xy() const;                 // from the upper left corner of `widget`, y down
    void stop() { stopped = true; }  // parents do not hear of it
    // While the touch lasts, lists and scroll areas around the widget stay as they are.
    void capture() { captured = true; }
};

// What a widget does on an event: a callable that takes the UiEvent& or nothing.
class UiHandler {
  public:
    UiHandler() = default;
    UiHandler(std::nullptr_t) {}
    template <std::invocable Callback>
    UiHandler(Callback callback)
        : m_call(std::make_shared<std::function<void(UiEvent&)>>(
              [callback = std::move(callback)](UiEvent&) mutable { callback(); })) {}
    template <std::invocable<UiEvent&> Callback>
    UiHandler(Callback callback)
        : m_call(std::make_shared<std::function<void(UiEvent&)>>(std::move(callback))) {}

    explicit operator bool() const { return m_call != nullptr; }
    // Keeps itself alive meanwhile: a handler may replace itself or end its widget.
    void operator()(UiEvent& event) const {
        if (auto call = m_call) (*call)(event);
    }

  private:
    std::shared_ptr<std::function<void(UiEvent&)>> m_call;
};

}  // namespace eng
