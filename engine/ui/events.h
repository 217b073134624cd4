#pragma once

#include "engine/base/handler.h"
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

using UiHandler = Handler<UiEvent&>;

}  // namespace eng
