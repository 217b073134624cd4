#pragma once

#include "engine/base/handler.h"
#include "engine/scene/action.h"
#include "engine/scene/shapes.h"

namespace eng {

// A window on a larger content that a finger drags, with inertia. Put children into content() and give that
// its size. The offset tells how far the content was scrolled from its upper left: 0 to range().
class ScrollView : public ClipNode {
  public:
    enum class Direction { Horizontal, Vertical, Both };
    ScrollView(Size view, Direction direction);

    const Ref<Node>& content() const { return m_content; }
    void setContentSize(Size size);
    void setSize(Size view) override;

    Vec2 offset() const { return m_offset; }
    Vec2 range() const;
    void setOffset(Vec2 offset);  // held within the range; ends every other movement
    void scrollTo(Vec2 offset, float seconds, Easing easing = ease::quadOut);
    void scrollToPercent(Vec2 percent, float seconds = 0, Easing easing = ease::quadOut);  // 0 to 100
    void shiftOffset(Vec2 way);  // the same after the content grew before what shows; ends no movement
    void stop();                 // inertia and timed scrolling
    bool moving() const;         // by itself

    void setBounce(bool bounce) { m_bounce = bounce; }              // content may be pulled past its ends
    void setDraggable(bool draggable) { m_draggable = draggable; }  // off: touches pass it by
    void onMove(Handler<> moved) { m_onMove = std::move(moved); }   // on each change of the offset

    Claim touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;
    bool wheeled(Vec2 world, Vec2 notches) override;  // true as long as there is more that way
    void step(double seconds) override;

  protected:
    bool takesTouchAt(Vec2 world) const override { return m_draggable && hit(world); }
    virtual void moved();                       // the content stands elsewhere
    bool dragged() const { return m_dragged; }  // the present touch has become a drag

  private:
    struct Glide {
        Vec2 from, to;
        float seconds, passed;
        Easing easing;
    };
    Vec2 inside(Vec2 offset) const;
    void place(Vec2 offset);
    void coast(float seconds);

    Ref<Node> m_content;
    Direction m_direction;
    Vec2 m_offset, m_speed, m_lastOffset;
    std::optional<Glide> m_glide;
    int m_touch = NO_TOUCH;
    static constexpr int NO_TOUCH = -1;
    bool m_dragged = false, m_draggable = true, m_bounce = true;
    Handler<> m_onMove;
};

}  // namespace eng
