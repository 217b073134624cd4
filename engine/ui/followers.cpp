/*
 * Moves or resizes each bonded widget by as far as its edge of the followed widget travelled
 * between the old frame and the present one.
 */
#include "engine/ui/followers.h"

#include "engine/base/raised_flag.h"
#include "engine/ui/widget.h"

namespace eng {

namespace {

// A child is placed from its parent's corner, so for a parent the size alone counts. With edge
// 0.5, a parent going from 100 to 140 wide gives 50 and 70, a way of 20.
float edgeAt(const Rect& frame, bool vertical, float edge, bool asParent) {
    float origin = asParent ? 0 : vertical ? frame.y : frame.x;
    return origin + edge * (vertical ? frame.height : frame.width);
}

void move(Widget& widget, bool vertical, bool stretches, float way) {
    if (stretches)
        vertical ? widget.setHeight(widget.height() + way) : widget.setWidth(widget.width() + way);
    else
        vertical ? widget.setY(widget.y() + way) : widget.setX(widget.x() + way);
}

}  // namespace

void Followers::follow(const Widget& target, const Rect& before) {
    if (m_busy) return;
    const RaisedFlag busy(m_busy);
    Rect now = target.frame();
    for (const Bond& bond : m_bonds) {
        Ref<Widget> follower = bond.follower.lock();
        if (!follower) continue;
        bool asParent = follower->parentWidget() == &target;
        float way = edgeAt(now, bond.vertical, bond.edge, asParent) -
                    edgeAt(before, bond.vertical, bond.edge, asParent);
        if (way != 0) move(*follower, bond.vertical, bond.stretches, way);
    }
}

}  // namespace eng
