#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/key.h"
#include "engine/base/life.h"
#include "engine/base/scheduler.h"
#include "engine/scene/ref.h"
#include "engine/scene/touch.h"

namespace eng {

class Action;
class Canvas;

template <class T, class... Args>
Ref<T> make(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

// A node of the scene. Engine space: y up, a node's own origin at the lower left corner of its size, its
// anchor (a fraction of the size) lies on its position in the parent. Scale, rotation, visibility, opacity
// and tint cascade to all below. Nodes are owned by their parent; keep a Ref or a weak_ptr, never a plain
// pointer.
class Node : public std::enable_shared_from_this<Node> {
  public:
    Node();
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    // --- tree -------------------------------------------------------------------------------------------
    // Drawn by order, equal orders as they came, those below 0 before the node itself; the last drawn is
    // asked first for touches. A child that stands elsewhere moves here.
    void add(const Ref<Node>& child, int order = 0);
    void removeFromParent();
    void removeChildren();
    const std::vector<Ref<Node>>& children() const { return m_children; }
    Node* parent() const { return m_parent; }
    Ref<Node> child(std::string_view name) const;       // direct child, or none
    Ref<Node> descendant(std::string_view name) const;  // first below, by depth
    void setName(std::string name) { m_name = std::move(name); }
    const std::string& name() const { return m_name; }
    void setOrder(int order);
    int order() const { return m_order; }
    bool onStage() const { return m_onStage; }  // below the running scene
    bool shows() const;                         // the same, and nothing above hides it

    // Ends the node's life at once (callbacks, actions, touches), takes it out of the tree and frees it at
    // the end of the frame, so that a node may dispose of itself inside its own handler.
    void dispose();
    bool disposed() const { return m_disposed; }

    // --- place ------------------------------------------------------------------------------------------
    virtual void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    Vec2 position() const { return m_position; }
    void setAnchor(Vec2 anchor);
    Vec2 anchor() const { return m_anchor; }
    virtual void setSize(Size size);
    Size size() const { return m_size; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);  // negative mirrors
    Vec2 scale() const { return m_scale; }
    void setRotation(float degrees);  // clockwise
    float rotation() const { return m_rotation; }
    virtual void setVisible(bool visible) { m_visible = visible; }
    bool visible() const { return m_visible; }
    void setOpacity(float opacity) { m_opacity = opacity; }  // 0 to 1
    float opacity() const { return m_opacity; }
    void setTint(Color tint) { m_tint = tint; }  // multiplies the colours of all below
    Color tint() const { return m_tint; }
    void setGrey(bool grey) { m_grey = grey; }  // the node and all below lose their colours; taps stay
    bool grey() const { return m_grey; }
    void setTurn(float degrees);  // about the vertical axis, as a card: 90 is its edge, 180 its mirrored back
    float turn() const { return m_turn; }

    const Affine& toParent() const;  // own space to the parent's
    Affine toWorld() const;
    Vec2 worldPoint(Vec2 own) const { return toWorld().apply(own); }
    Vec2 localPoint(Vec2 world) const { return toWorld().inverse().apply(world); }
    virtual Rect box() const;            // own size in the parent's space
    virtual bool hit(Vec2 world) const;  // inside the own size
    // Whether a touch there may reach this node and all below; one that clips what it draws says no outside.
    virtual bool admits(Vec2 world) const { return true; }

    // --- time -------------------------------------------------------------------------------------------
    // Timers and actions end with the node. Actions wait while it is off stage, timers do not.
    TimerId every(double interval, std::function<void(double)> callback);
    TimerId after(double seconds, std::function<void()> callback);
    void run(std::unique_ptr<Action> action);  // begins with the next frame
    void stopActions();
    bool acting() const { return !m_actions.empty(); }
    const Life& life() const { return m_life; }

    // --- touch ------------------------------------------------------------------------------------------
    // Replaces the former listener; an empty one takes it away. While visible and on stage it is asked of
    // every touch that may reach it, wherever it lies: see hit(). Who only watches has no size, so that
    // nobody takes the touch for his: see foremostAt.
    void setTouchListener(TouchListener listener);
    // The same by overriding; the default asks the listener.
    virtual Claim touchBegan(const Touch& touch);
    virtual void touchMoved(const Touch& touch);
    virtual void touchEnded(const Touch& touch);
    virtual void touchCancelled(const Touch& touch);
    // Otherwise this node and all below are passed over.
    void setTouchable(bool touchable) { m_touchable = touchable; }
    bool touchable() const { return m_touchable; }
    // What it stands for, where that changes while the node stays: the item of a row, say, or the mail that a
    // button deletes. Whoever taps it means this.
    void setSubject(Key subject) { m_subject = subject; }
    Key subject() const { return m_subject; }

    // --- wheel and keys ---------------------------------------------------------------------------------
    // A key with this command taps the node, if a finger could.
    void setCommand(Command command) { m_command = command; }
    Command command() const { return m_command; }
    // Does so with the foremost node of this command, here or below. False: there is none within reach.
    virtual bool obey(Command command);
    // The wheel was turned over this node or one below it: {right, up} in notches. False: not mine, ask my
    // parent.
    virtual bool wheeled(Vec2 world, Vec2 notches) { return false; }
    // The foremost node, here or below, whose place says that a touch at this point is for it; or null.
    Node* foremostAt(Vec2 world);

    // --- called by the director --------------------------------------------------------------------------
    virtual void enter() {}  // came on stage, before its children
    virtual void leave() {}  // goes off stage, after its children
    void stepActions(double seconds);
    virtual void step(double seconds) {}  // every frame on stage, after all actions and before drawing
    // Draws with all below. The colour is cascaded from above and holds tint and opacity.
    virtual void visit(Canvas& canvas, const Affine& parent, Color color);
    virtual void draw(Canvas& canvas, const Affine& world, Color color) {}  // the node itself

  protected:
    virtual Affine computeToParent() const;
    void placeChanged() { m_placeValid = false; }
    virtual void childrenChanged() {}
    virtual bool takesTouchAt(Vec2 world) const;

  private:
    friend class Action;
    friend class Director;
    void setOnStage(bool onStage);
    void drawGuarded(Canvas& canvas, const Affine& world, Color color);
    void endLife();
    bool tapWhereFree();
    void insert(Ref<Node> child);
    Ref<Node> take(const Node& child);

    std::vector<Ref<Node>> m_children;
    Node* m_parent = nullptr;
    std::string m_name;
    int m_order = 0;
    Vec2 m_position, m_anchor, m_scale{1, 1};
    Size m_size;
    float m_rotation = 0, m_turn = 0, m_opacity = 1;
    Color m_tint;
    bool m_visible = true, m_grey = false, m_touchable = true, m_onStage = false, m_disposed = false;
    bool m_drawFails = false;
    Command m_command = Command::None;
    Key m_subject = 0;
    mutable bool m_placeValid = false;
    mutable Affine m_toParent;
    std::vector<std::unique_ptr<Action>> m_actions;
    std::vector<std::unique_ptr<Action>> m_stopped;  // kept until none of them can be running
    bool m_stepping = false;
    std::shared_ptr<TouchListener> m_listener;  // shared: a listener may replace itself
    Life m_life;
};

}  // namespace eng
