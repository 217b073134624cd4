#pragma once

#include <memory>
#include <vector>

#include "engine/ui/widget.h"

namespace eng {

class Scroll;

// One touch on its way through the widgets: from the front one that takes it to each of its parents. Scroll
// areas on the way follow it too, until one of them drags its content and takes the touch over.
class TouchRoad {
  public:
    // None where the widget or a parent is disabled: the touch ends there and does nothing.
    static std::shared_ptr<TouchRoad> begin(Widget& front, const Touch& touch);

    void moved(const Touch& touch);
    void ended(const Touch& touch);
    void cancelled(const Touch& touch);
    int touchId() const { return m_touchId; }

  private:
    using Handler = UiHandler Widget::Handlers::*;
    void send(const Touch& touch, Handler handler);
    void press(bool down);
    void drag(const Touch& touch);
    void click(const Touch& touch);
    void releaseScrolls(const Touch& touch);

    int m_touchId = 0;
    std::vector<std::weak_ptr<Widget>> m_widgets;  // the front one first
    std::vector<std::weak_ptr<Scroll>> m_scrolls;  // the inner ones first
    std::weak_ptr<Widget> m_dragged;
    bool m_clicks = true;  // false once it became something else than a tap
};

}  // namespace eng
