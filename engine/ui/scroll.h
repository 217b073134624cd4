#pragma once

#include <functional>

#include "engine/base/geometry.h"
#include "engine/base/life.h"

namespace eng {

class Component;
class Node;
class Widget;

enum class ScrollWay { None, Vertical, Horizontal, Both };

// The moving content of a component. Offsets and fractions count from the upper left corner of the content.
class Scroll {
  public:
    explicit Scroll(ScrollWay way) : m_way(way) {}  // without a component: takes every call, does nothing
    Scroll(Component& view, ScrollWay way);
    ~Scroll();

    void setOffset(Vec2 offset, bool animated = false);
    Vec2 offset() const { return m_offset; }
    void setFraction(Vec2 fraction, bool animated = false);  // 0 left or top, 1 right or bottom; clamped
    Vec2 fraction() const;
    void toTop(bool animated = false) { setFraction({0, 0}, animated); }
    void toBottom(bool animated = false) {
        setFraction({m_way == ScrollWay::Horizontal ? 1.f : 0.f, 1}, animated);
    }
    void toShow(const Widget& inside, bool animated = false);  // as little as needed
    void stop();                                               // a running movement

    // By default the content ends with its last child; code that knows better sets it.
    void setContentSize(Size size);
    void fitContent();
    Size contentSize() const { return m_content; }
    Size viewSize() const;
    bool canMove() const;  // the content is larger than the view

    void setTouchScrolls(bool scrolls) { m_touchScrolls = scrolls; }  // dragging by the finger, on at first
    void setOnlyWhenLarger(bool only) { m_onlyWhenLarger = only; }    // else short content can be pulled too
    void setBounces(bool bounces) { m_bounces = bounces; }
    void setPaged(bool paged) { m_paged = paged; }  // comes to rest at whole views
    int pageIndex() const;

    void onScroll(std::function<void()> handler) { m_scrolled = std::move(handler); }  // every movement
    void onTouchEnd(std::function<void()> handler) {
        m_touchEnd = std::move(handler);
    }  // a drag or a tap ended
    void onRest(std::function<void()> handler) { m_rested = std::move(handler); }

    // --- for the component and its touches
    // ------------------------------------------------------------------
    bool wantsDrag(Vec2 way) const;  // whether this movement of a finger is for this area
    bool moving() const;
    void dragBegan();
    void dragMoved(Vec2 way, double time);
    void dragEnded(double time);
    void step(double seconds);
    Node& content() { return *m_contentNode; }

  private:
    void moveTo(Vec2 offset);
    Vec2 limits() const;

    Component* m_view = nullptr;
    std::shared_ptr<Node> m_contentNode;
    ScrollWay m_way;
    Vec2 m_offset, m_target, m_from, m_speed;
    Size m_content;
    bool m_contentSet = false, m_touchScrolls = true, m_onlyWhenLarger = true, m_bounces = true,
         m_paged = false;
    bool m_dragged = false, m_gliding = false;
    float m_glideTime = 0, m_glideLength = 0;
    double m_lastDrag = 0;
    std::function<void()> m_scrolled, m_touchEnd, m_rested;
};

}  // namespace eng
