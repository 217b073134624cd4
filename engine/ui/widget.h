#pragma once

#include <memory>

#include "engine/scene/node.h"
#include "engine/ui/events.h"

namespace eng {

class Followers;
class Gears;
class UiRoot;

// The base of all elements of the UI. A widget lies by its upper left corner in its parent, y down: setXY,
// x(), y(). As a node it stands at (x, -y), and its own space begins at its upper left corner with y up; so
// engine nodes hang in widgets, and widgets in engine nodes or on the slots of a skeleton. Actions move the
// node: run(moveTo(0.3f, atXY(20, 40))).
class Widget : public Node {
  public:
    Widget();
    ~Widget() override;

    // --- place ------------------------------------------------------------------------------------------
    void setXY(float x, float y) { setPosition(Vec2{x, -y}); }
    void setX(float x) { setXY(x, y()); }
    void setY(float y) { setXY(x(), y); }
    float x() const { return position().x; }
    float y() const { return -position().y; }
    using Node::setPosition;
    void setPosition(Vec2 position) override;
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
    void center();       // in its parent
    Rect frame() const;  // in the parent, y down, without scale and rotation

    // Points of this widget and of the screen, both from the upper left corner, y down.
    Vec2 toScreen(Vec2 own = {}) const;
    Vec2 fromScreen(Vec2 xy) const;
    Rect screenFrame() const;              // what the widget covers there
    std::shared_ptr<UiRoot> root() const;  // null outside a UI root

    // --- look and use -------------------------------------------------------------------------------------
    // Three things apart: grey changes only the look; a disabled widget looks grey, takes touches and does
    // nothing on them; one that is not touchable lets touches through to what lies behind it.
    void setGrey(bool grey) { m_grey = grey; }
    bool grey() const { return m_grey; }
    void setEnabled(bool enabled) { m_enabled = enabled; }
    bool enabled() const { return m_enabled; }
    // What code wants; the widget shows when its page and its group allow it too.
    void setVisible(bool visible) override;

    // --- events -------------------------------------------------------------------------------------------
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
    void onSize(std::function<void()> handler);  // after every change of size

    // --- engine -------------------------------------------------------------------------------------------
    Rect box() const override;
    bool hit(Vec2 world) const override;
    Claim touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;
    void visit(Canvas& canvas, const Affine& parent, Color colour) override;
    void leave() override;

    // Page and group of a widget hide it without touching what code wants.
    void setShownByPage(bool shown);
    Followers& followers();  // widgets that keep a distance to this one
    Gears& gears();          // what pages change on this one

  protected:
    Affine computeToParent() const override;
    virtual bool takesTouches() const;  // apart from its handlers
    virtual void showPress(bool down) {}
    virtual void clicked(UiEvent& event);  // before the handler
    virtual void sizeChanged(Size before) {}

  private:
    friend class TouchRoad;
    struct Handlers;
    Handlers& handlers();
    void updateVisible() { Node::setVisible(m_wanted && m_shownByPage); }

    Vec2 m_pivot;
    bool m_pivotIsAnchor = false, m_grey = false, m_enabled = true;
    bool m_wanted = true, m_shownByPage = true;
    std::unique_ptr<Handlers> m_handlers;
    std::unique_ptr<Followers> m_followers;
    std::unique_ptr<Gears> m_gears;
    std::shared_ptr<class TouchRoad> m_touch;
};

// A place of the UI as a node's position, for actions.
inline Vec2 atXY(float x, float y) { return {x, -y}; }

}  // namespace eng
