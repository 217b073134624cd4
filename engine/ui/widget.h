#pragma once

#include <memory>

#include "engine/scene/node.h"
#include "engine/ui/events.h"

namespace eng {

class Followers;
class TouchRoad;
class UiRoot;

// The base of all elements of the UI. A widget lies by its upper left corner in its parent, y down: setXY,
// x(), y(). As a node it stands at (x, -y), and its own space begins at its upper left corner with y up; so
// engine nodes hang in widgets, and widgets in engine nodes or on the slots of a skeleton. Actions move the
// node: run(moveTo(0.3f, atXY(20, 40))).
class Widget : public Node {
  public:
    Widget();
    ~Widget() override;

    // --- place -----------------------------------------------------------------------------------------
    void setXY(float x, float y) { setPosition(Vec2{x, -y}); }
    void setX(float x) { setXY(x, y()); }
    void setY(float y) { setXY(x(), y); }
    float x() const { return position().x; }
    float y() const { return -position().y; }
    void setSize(Size size) override;
    void setSize(float width, float height) { setSize(Size{width, height}); }
    void setWidth(float width) { setSize(Size{width, height()}); }
    void setHeight(float height) { setSize(Size{width(), height}); }
    float width() const { return size().width; }
    float height() const { return size().height; }

    // The point, as fractions from the upper left corner, about which the widget scales and turns. As an
    // anchor it is also the point that lies at x, y.
    void setPivot(Vec2 pivot, bool asAnchor = false);
    Vec2 pivot() const { return m_pivot; }
    bool pivotIsAnchor() const { return m_pivotIsAnchor; }
    void center();  // in its parent
    // Shown that far from its place, y down; for movements that must not lose the place itself.
    void setShift(Vec2 shift);
    Vec2 shift() const { return m_shift; }
    Rect frame() const;  // in the parent, y down, without scale and rotation

    // Points of this widget and of the screen, both from the upper left corner, y down.
    Vec2 toScreen(Vec2 own = {}) const;
    Vec2 fromScreen(Vec2 xy) const;
    Rect screenFrame() const;  // what the widget covers there
    Vec2 worldMiddle() const;  // its middle, as a point of the world
    Ref<UiRoot> root() const;  // null outside a UI root

    // --- look and use ----------------------------------------------------------------------------------
    // Three things apart: setGrey changes only the look; a disabled widget looks grey, takes touches and does
    // nothing on them; one that is not setTouchable lets touches through to what lies behind it.
    void setEnabled(bool enabled) { m_enabled = enabled; }
    bool enabled() const { return m_enabled; }
    // What code wants; the widget shows when its page allows it too.
    void setVisible(bool visible) override;

    // --- events ----------------------------------------------------------------------------------------
    // Each setter replaces the former handler; nullptr takes it away. A widget without a handler lets touches
    // through, unless it is opaque or scrolls.
    void onClick(UiHandler handler);
    bool hasClick() const;
    void onTouchBegin(UiHandler handler);
    void onTouchMove(UiHandler handler);
    void onTouchEnd(UiHandler handler);
    void onTouchCancel(UiHandler handler);  // a list began to scroll, or the widget went
    void setDraggable(bool draggable);      // follows the finger
    void onDragEnd(UiHandler handler);
    void onSize(Handler<> handler);  // after every change of size
    // The wheel is turned over it: where, from the upper left corner of the screen, and up or down.
    void onWheel(Handler<Vec2, float> handler);

    // --- engine ----------------------------------------------------------------------------------------
    Rect box() const override;
    bool hit(Vec2 world) const override;
    Claim touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;
    bool wheeled(Vec2 world, Vec2 notches) override;
    void visit(Canvas& canvas, const Affine& parent, Color color) override;

    // --- for the package's builder ---------------------------------------------------------------------
    void setShownByPage(bool shown);  // hides it without touching what code wants
    Followers& followers();           // widgets that keep their distance to this one
    Widget* parentWidget() const;     // null where it hangs in an engine node

  protected:
    Affine computeToParent() const override;
    virtual bool takesTouches() const { return false; }  // also without a handler
    virtual bool showPress(bool down) { return false; }  // true: shown, so no parent shows it too
    virtual void clicked(UiEvent& event) {}              // before the handler
    virtual void sizeChanged(Size before) {}
    bool takesTouchAt(Vec2 world) const override;

  private:
    // For actions and the tree, which know every node: a widget is placed by setXY and setPivot.
    void setPosition(Vec2 position) override;
    using Node::setAnchor;

    friend class TouchRoad;
    struct Handlers {
        UiHandler click, begin, move, end, cancel, dragEnd;
        Handler<> size;
        Handler<Vec2, float> wheel;
        bool draggable = false;
    };
    Handlers& handlers();
    bool listens() const;

    Vec2 m_pivot, m_shift;
    bool m_pivotIsAnchor = false, m_enabled = true, m_wanted = true, m_shownByPage = true;
    std::unique_ptr<Handlers> m_handlers;
    std::unique_ptr<Followers> m_followers;
    std::shared_ptr<TouchRoad> m_road;  // of the touch that this widget took
};

// A place of the UI as a node's position, for actions.
inline Vec2 atXY(float x, float y) { return {x, -y}; }

}  // namespace eng
