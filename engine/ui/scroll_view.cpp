/*
 * Slides a content node behind a clipping window. The offset changes only in place(), which also
 * positions the node and reports the change. In step() a held finger comes first, then a timed
 * glide, then inertia; stop() clears the last two before another movement starts. Only dragging
 * goes past the ends, and once the finger is gone coast() starts a glide back.
 */
#include "engine/ui/scroll_view.h"

namespace eng {

namespace {
constexpr float FRICTION = 4;            // of the speed, lost a second
constexpr float SLOWEST = 15;            // points a second, taken for rest
constexpr float RETURN_SECONDS = 0.25f;  // from beyond an end
constexpr float NOTCH = 100, NOTCH_SECONDS = 0.15f;
}  // namespace

ScrollView::ScrollView(Size view, Direction direction)
    : ClipNode(view), m_content(make<Node>()), m_direction(direction) {
    add(m_content);
    setContentSize(view);
}

void ScrollView::setContentSize(Size size) {
    m_content->setSize(size);
    // Needed even when the offset stays the same, as the node's position depends on the content's
    // height.
    place(inside(m_offset));
}

void ScrollView::setSize(Size view) {
    ClipNode::setSize(view);
    if (m_content) place(inside(m_offset));
}

Vec2 ScrollView::range() const {
    // Content smaller than the view gives 0, not a negative end, which std::clamp could not take.
    return {std::max(0.f, m_content->size().width - size().width),
            std::max(0.f, m_content->size().height - size().height)};
}

Vec2 ScrollView::inside(Vec2 offset) const {
    Vec2 end = range();
    return {std::clamp(offset.x, 0.f, end.x), std::clamp(offset.y, 0.f, end.y)};
}

void ScrollView::place(Vec2 offset) {
    bool changed = !(offset == m_offset);
    m_offset = offset;
    // Here y points up. With a view of 300 and content of 1000, offset 0 gives -700, where the
    // upper edges meet; offset 100 gives -600 and the content stands higher.
    m_content->setPosition(-offset.x, size().height - m_content->size().height + offset.y);
    if (changed) moved();
}

void ScrollView::moved() { m_onMove("scrolling"); }

// --- by code

void ScrollView::setOffset(Vec2 offset) {
    stop();
    place(inside(offset));
}

void ScrollView::shiftOffset(Vec2 way) {
    // Moved along as well, or the next step() would take the shift for speed of the finger.
    m_lastOffset = m_lastOffset + way;
    if (m_glide) {
        m_glide->from = m_glide->from + way;
        m_glide->to = m_glide->to + way;
    }
    place(m_offset + way);
}

void ScrollView::scrollTo(Vec2 offset, float seconds, Easing easing) {
    if (seconds <= 0) return setOffset(offset);
    stop();
    // The target is held within the range as it is now; content that grows later doesn't move it.
    m_glide = Glide{m_offset, inside(offset), seconds, 0, std::move(easing)};
}

void ScrollView::scrollToPercent(Vec2 percent, float seconds, Easing easing) {
    Vec2 end = range();
    scrollTo({end.x * percent.x / 100, end.y * percent.y / 100}, seconds, std::move(easing));
}

void ScrollView::stop() {
    m_glide.reset();
    m_speed = {};
}

bool ScrollView::moving() const { return m_glide || !(m_speed == Vec2{}); }

// --- by touch

Claim ScrollView::touchBegan(const Touch& touch) {
    // A second finger is refused while the first one holds the content.
    if (!m_draggable || m_touch != NO_TOUCH || !hit(touch.point)) return Claim::None;
    stop();
    m_touch = touch.id;
    m_dragged = false;
    m_lastOffset = m_offset;
    return Claim::Swallow;
}

void ScrollView::touchMoved(const Touch& touch) {
    if (!m_draggable) return;
    // Until it counts as a drag, the way is measured from the start of the touch, so slow small
    // moves add up. The move that passes the limit brings the whole way at once, and the later
    // ones only their own part.
    Vec2 way = localPoint(touch.point) - localPoint(m_dragged ? touch.previous : touch.start);
    if (m_direction == Direction::Horizontal) way.y = 0;
    if (m_direction == Direction::Vertical) way.x = 0;
    if (!m_dragged && way.length() < HELD_STILL) return;
    m_dragged = true;
    // Content follows the finger, so a finger going left or up raises the offset.
    Vec2 wanted = m_offset + Vec2{-way.x, way.y}, held = inside(wanted);
    // Beyond an end the content follows half as far, or not at all.
    place(m_bounce ? held + (wanted - held) * 0.5f : held);
}

void ScrollView::touchEnded(const Touch&) {
    m_touch = NO_TOUCH;
    if (!m_dragged) m_speed = {};
}

void ScrollView::touchCancelled(const Touch& touch) { touchEnded(touch); }

// Quick notches add up. While it still moves, its end doesn't hand the wheel on to what lies around it.
bool ScrollView::wheeled(Vec2, Vec2 notches) {
    Vec2 way{notches.x, -notches.y};
    if (m_direction == Direction::Horizontal) way.y = 0;
    if (m_direction == Direction::Vertical) way.x = 0;
    if (!m_draggable || m_touch != NO_TOUCH || way == Vec2{}) return false;
    // Counts from where a running glide will end: a second notch during a glide from 0 to 100 aims
    // at 200, or at the end if that is nearer.
    const Vec2 from = inside(m_glide ? m_glide->to : m_offset), to = inside(from + way * NOTCH);
    if (to == from) return m_glide.has_value();
    scrollTo(to, NOTCH_SECONDS);
    return true;
}

// --- over time

void ScrollView::step(double time) {
    auto seconds = static_cast<float>(time);
    if (seconds <= 0) return;
    if (m_touch != NO_TOUCH) {  // the finger's speed, smoothed, becomes the inertia
        // 10 points in a frame of 1/60 second are 600 a second; from rest, 0.6 of that makes 360.
        // A finger that stops before it lifts lets the speed fade from frame to frame.
        m_speed = m_speed * 0.4f + (m_offset - m_lastOffset) * (0.6f / seconds);
        m_lastOffset = m_offset;
    } else if (m_glide) {
        Glide& glide = *m_glide;
        glide.passed += seconds;
        // The tolerance takes up rounding in the summed times. A finished glide uses progress 1
        // and so lands exactly on its target.
        bool done = glide.passed >= glide.seconds - 1e-5f;
        float progress = done ? 1 : glide.easing(glide.passed / glide.seconds);
        Vec2 next = glide.from * (1 - progress) + glide.to * progress;
        if (done) m_glide.reset();  // first: who hears of the end may scroll on
        place(next);
    } else {
        coast(seconds);
    }
}

void ScrollView::coast(float seconds) {
    Vec2 next = m_offset + m_speed * seconds, held = inside(next);
    // Exponential, so the loss doesn't depend on the frame rate: after a quarter of a second 600
    // has become about 221, in one step or in many.
    m_speed = m_speed * std::exp(-FRICTION * seconds);
    if (m_speed.length() < SLOWEST || !(held == next)) m_speed = {};
    // Beyond an end there is no coasting on; the way home begins with the next step.
    if (Vec2 home = inside(m_offset); !(home == m_offset))
        m_glide = Glide{m_offset, home, RETURN_SECONDS, 0, ease::quadOut};
    else if (!(held == m_offset))
        place(held);
}

}  // namespace eng
