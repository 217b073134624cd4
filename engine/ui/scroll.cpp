/*
 * Adds to the base class a group of items that sets the content's size, movements to ends,
 * children and pages, and the choice of which drags to take. The movements here call fit() first,
 * because the base holds each target within a range that depends on that size. For pages, follow()
 * notes the page at the start of a touch and touchEnded() decides from it where to rest.
 */
#include "engine/ui/scroll.h"

namespace eng {

Scroll::Scroll(Direction direction) : ScrollView({}, direction), m_way(direction), m_items(make<Group>()) {
    content()->add(m_items);
}

void Scroll::setItemsSize(Size size) {
    m_sizeGiven = true;
    m_itemsSize = size;
    fit();
}

void Scroll::fit() {
    Size wanted = m_sizeGiven ? m_itemsSize : m_items->childrenSize();
    // Across its way the content is as large as the view, which leaves a range of 0 there.
    if (m_way == Direction::Vertical) wanted.width = size().width;
    if (m_way == Direction::Horizontal) wanted.height = size().height;
    // step() comes here each frame, and setContentSize() puts the offset back within the range.
    // Without this test, content pulled past its end would snap back at once.
    if (wanted != content()->size()) {
        setContentSize(wanted);
        m_items->setXY(0, -wanted.height);  // the content has its origin at its lower left
        m_items->setSize(wanted);
    }
}

void Scroll::toTop(float seconds) {
    fit();
    scrollTo({0, 0}, seconds);
}

void Scroll::toBottom(float seconds) {
    fit();
    scrollTo(m_way == Direction::Horizontal ? Vec2{range().x, 0} : Vec2{offset().x, range().y}, seconds);
}

void Scroll::toShow(const Widget& inside, float seconds) {
    fit();
    Vec2 corner = m_items->localPoint(inside.worldPoint({}));
    auto along = [](float offset, float view, float from, float length) {
        // Moves only as far as needed. With offset 100 and view 200, a child from 250 to 350 gives
        // 150, while one from 120 to 170 leaves 100. A child longer than the view shows its start.
        return std::clamp(offset, std::min(from + length - view, from), from);
    };
    scrollTo({along(offset().x, size().width, corner.x, inside.width()),
              along(offset().y, size().height, -corner.y, inside.height())},
             seconds);
}

bool Scroll::canMove() const { return range().x > 0 || range().y > 0; }

float Scroll::pagesIn() const {
    bool across = m_way == Direction::Horizontal;
    float view = across ? size().width : size().height;
    return view > 0 ? (across ? offset().x : offset().y) / view : 0;
}

void Scroll::toPage(int page, float seconds) {
    fit();
    bool across = m_way == Direction::Horizontal;
    scrollTo(across ? Vec2{size().width * static_cast<float>(page), 0}
                    : Vec2{0, size().height * static_cast<float>(page)},
             seconds);
}

bool Scroll::follow(const Touch& touch) {
    if (!canMove()) return false;  // short content stays where it is
    m_pageBefore = page();
    // The own touchBegan() refuses touches, so the base's is called by name to start the drag.
    return ScrollView::touchBegan(touch) != Claim::None;
}

// Of areas inside one another each takes the drags along its own way.
bool Scroll::wantsDrag(Vec2 way) const {
    float across = std::abs(way.x), along = std::abs(way.y);
    if (m_way == Direction::Horizontal) return across > HELD_STILL && across >= along;
    if (m_way == Direction::Vertical) return along > HELD_STILL && along >= across;
    return way.length() > HELD_STILL;
}

void Scroll::touchEnded(const Touch& touch) {
    bool wasDragged = dragged();
    ScrollView::touchEnded(touch);
    if (m_paged && wasDragged) {
        float way = pagesIn() - static_cast<float>(m_pageBefore);
        constexpr float enough = 0.15f;  // of a page: the finger meant the next one
        // From page 2, resting at 2.2 pages leads to page 3 and at 2.1 back to 2. However far the
        // drag went, it turns one page at most, and the glide replaces the inertia.
        toPage(m_pageBefore + (way > enough) - (way < -enough));
    }
    m_touchEnd("scrolling");
}

// A notch turns a page.
bool Scroll::wheeled(Vec2 world, Vec2 notches) {
    // Notches during a turn are used up here, so they neither skip pages nor reach an area around
    // this one.
    if (m_paged && moving()) return true;
    const int before = page();
    if (!ScrollView::wheeled(world, notches)) return false;
    const float way = m_way == Direction::Horizontal ? notches.x : -notches.y;
    // Replaces the short glide that the base has just begun; its answer was needed to know whether
    // there is more that way.
    if (m_paged) toPage(before + (way > 0 ? 1 : -1));
    return true;
}

void Scroll::step(double seconds) {
    // Before the base moves anything, so that its ends are those of the present children.
    fit();
    ScrollView::step(seconds);
}

}  // namespace eng
