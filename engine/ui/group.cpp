/*
 * Lines up the visible widget children one after another, then fits the group to the furthest
 * right and bottom edges they reach.
 */
#include "engine/ui/group.h"

namespace eng {

void Group::arrange() {
    if (m_lines != Lines::None) {
        float at = 0;
        for (const Ref<Node>& child : children()) {
            auto* widget = dynamic_cast<Widget*>(child.get());
            if (!widget || !widget->visible()) continue;
            float length = m_lines == Lines::Row ? widget->width() : widget->height();
            if (length <= 0) continue;
            Rect frame = widget->frame();
            // The frame need not begin at x(), so x() is shifted by what the frame's edge lacks:
            // with `at` 50, frame.x 20 and x() 30 it becomes 60.
            if (m_lines == Lines::Row)
                widget->setX(widget->x() + at - frame.x);
            else
                widget->setY(widget->y() + at - frame.y);
            at += length + m_gap;
        }
    }
    // Comes after the lining up, as it reads the final frames; the gap behind the last child is
    // not counted.
    if (m_hugs) setSize(childrenSize());
}

Size Group::childrenSize() const {
    Size size;
    for (const Ref<Node>& child : children()) {
        auto* widget = dynamic_cast<const Widget*>(child.get());
        if (!widget || !widget->visible()) continue;
        Rect frame = widget->frame();
        size.width = std::max(size.width, frame.x + frame.width);
        size.height = std::max(size.height, frame.y + frame.height);
    }
    return size;
}

}  // namespace eng
