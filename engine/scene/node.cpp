/*
 * Keeps the tree of nodes and what runs along it: places, stage, actions, touches, keys and
 * drawing. A parent holds its children in a list sorted by order; visit() draws along that list,
 * while foremostAt() and obey() search it from the end, so what is seen on top is asked first.
 * Children point back with a plain pointer, which has to change together with the list. Nodes
 * taken out go to the director's bin, because their own handlers may still be running.
 */
#include "engine/scene/node.h"

#include <numbers>

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/draw/canvas.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace eng {

namespace {

// What leaves the tree must outlive the handlers that still run, and the frame's walk over all nodes.
void keepForThisFrame(Ref<Node> node) {
    // Without a director nothing is binned, and the node goes with its last Ref.
    if (Director* director = context().director) director->bin(std::move(node));
}

}  // namespace

Node::Node() = default;

// A child held by a Ref elsewhere outlives its parent and must not keep a pointer to it.
Node::~Node() {
    for (const Ref<Node>& child : m_children) child->m_parent = nullptr;
}

// --- tree

void Node::add(const Ref<Node>& child, int order) {
    if (!child) throw Fault("no node to add to \"" + m_name + "\"");
    if (child->m_disposed) throw Fault("node \"" + child->m_name + "\" was disposed of and cannot be added");
    // The walk starts at this node itself, so adding a node to itself is refused too.
    for (const Node* above = this; above; above = above->m_parent)
        if (above == child.get()) throw Fault("node \"" + m_name + "\" cannot be added below itself");

    Ref<Node> moved = child;  // its old parent may have been the only holder
    if (Node* former = child->m_parent) {
        former->take(*child);
        former->childrenChanged();
    }
    moved->m_parent = this;
    moved->m_order = order;
    insert(moved);
    childrenChanged();
    // Does nothing where both parents are on stage or both are off: such a move calls neither
    // enter() nor leave().
    moved->setOnStage(m_onStage);
}

// Places the child behind those of equal order: a 0 put into -1, 0, 0, 5 lands just before the 5.
// It leaves m_parent to the caller.
void Node::insert(Ref<Node> child) {
    auto place = std::upper_bound(m_children.begin(), m_children.end(), child->m_order,
                                  [](int order, const Ref<Node>& other) { return order < other->m_order; });
    m_children.insert(place, std::move(child));
}

// The child must be in the list, as the search result is used unchecked; callers ensure it by
// going through the child's m_parent. The returned Ref may be the last one, so dropping it can
// free the child.
Ref<Node> Node::take(const Node& child) {
    auto place =
        std::find_if(m_children.begin(), m_children.end(), [&](const auto& c) { return c.get() == &child; });
    Ref<Node> taken = std::move(*place);
    m_children.erase(place);
    taken->m_parent = nullptr;
    return taken;
}

void Node::removeFromParent() {
    if (!m_parent) return;
    Node* parent = m_parent;
    Ref<Node> self = parent->take(*this);
    // Binned before the handlers below run, so that the node outlives this call even if the parent
    // held the only Ref.
    keepForThisFrame(self);
    parent->childrenChanged();
    setOnStage(false);
}

void Node::removeChildren() {
    while (!m_children.empty()) m_children.back()->removeFromParent();
}

Ref<Node> Node::child(std::string_view name) const {
    for (const Ref<Node>& child : m_children)
        if (child->m_name == name) return child;
    return nullptr;
}

Ref<Node> Node::descendant(std::string_view name) const {
    for (const Ref<Node>& child : m_children) {
        if (child->m_name == name) return child;
        if (Ref<Node> found = child->descendant(name)) return found;
    }
    return nullptr;
}

void Node::setOrder(int order) {
    if (order == m_order) return;
    m_order = order;
    if (!m_parent) return;
    Node* parent = m_parent;
    Ref<Node> self = parent->take(*this);
    // take() cleared it. The node never leaves the stage here, so a new order calls neither
    // enter() nor leave().
    m_parent = parent;
    parent->insert(std::move(self));
    parent->childrenChanged();
}

bool Node::shows() const {
    for (const Node* node = this; node; node = node->m_parent)
        if (!node->m_visible) return false;
    return m_onStage;
}

// Passes the state down the tree, with enter() before the children and leave() after them. The
// flag is set first, so handlers already see the new state and a repeated call ends at once. A
// child is skipped if a handler has meanwhile moved it away or turned this node's state back.
void Node::setOnStage(bool onStage) {
    if (onStage == m_onStage) return;
    m_onStage = onStage;
    if (onStage) guarded("enter", [this] { enter(); });
    // A copy: entering and leaving nodes may change the tree.
    for (const Ref<Node>& child : std::vector(m_children))
        if (child->m_parent == this && m_onStage == onStage) child->setOnStage(onStage);
    if (!onStage) guarded("leave", [this] { leave(); });
}

void Node::dispose() {
    if (m_disposed) return;
    // Needs a node held by a Ref, as make() gives it; for one built on the stack this throws.
    Ref<Node> self = shared_from_this();
    keepForThisFrame(self);
    removeFromParent();
    setOnStage(false);  // a scene has no parent
    endLife();
}

// Marks the whole subtree, so that none of its nodes can be added again. The children stay in
// their lists until the nodes are freed.
void Node::endLife() {
    m_disposed = true;
    m_life.end();
    stopActions();
    for (const Ref<Node>& child : m_children) child->endLife();
}

// --- place

void Node::setPosition(Vec2 position) {
    m_position = position;
    m_placeValid = false;
}

void Node::setAnchor(Vec2 anchor) {
    m_anchor = anchor;
    m_placeValid = false;
}

void Node::setSize(Size size) {
    m_size = size;
    m_placeValid = false;
}

void Node::setScale(float x, float y) {
    m_scale = {x, y};
    m_placeValid = false;
}

void Node::setRotation(float degrees) {
    m_rotation = degrees;
    m_placeValid = false;
}

void Node::setTurn(float degrees) {
    m_turn = degrees;
    m_placeValid = false;
}

// Computed when first asked for after a change. Only the step to the parent is kept, so moving a
// parent leaves its children's values valid; toWorld() multiplies the chain each time.
const Affine& Node::toParent() const {
    if (!m_placeValid) {
        m_toParent = computeToParent();
        m_placeValid = true;
    }
    return m_toParent;
}

Affine Node::computeToParent() const {
    constexpr float radians = std::numbers::pi_v<float> / 180;
    Vec2 scale = m_scale;
    if (m_turn != 0) scale.x *= std::cos(m_turn * radians);
    Affine place{scale.x, 0, 0, scale.y, m_position.x, m_position.y};
    if (m_rotation != 0) {
        // Negative because y points up and degrees count clockwise: at 90 the own x axis points
        // down.
        float sine = std::sin(-m_rotation * radians), cosine = std::cos(-m_rotation * radians);
        place = {scale.x * cosine, scale.x * sine, -scale.y * sine,
                 scale.y * cosine, m_position.x,   m_position.y};
    }
    // Shifts the origin so that the anchor falls on the position. With size 100 by 40, anchor 0.5,
    // 0.5, scale 2 and position 200, 100 the origin comes to 100, 60.
    Vec2 anchor{-m_anchor.x * m_size.width, -m_anchor.y * m_size.height};
    Vec2 origin = place.apply(anchor);
    place.tx = origin.x;
    place.ty = origin.y;
    return place;
}

Affine Node::toWorld() const {
    Affine world = toParent();
    for (const Node* above = m_parent; above; above = above->m_parent) world = above->toParent() * world;
    return world;
}

Rect Node::box() const { return toParent().frame({0, 0, m_size.width, m_size.height}); }

bool Node::hit(Vec2 world) const {
    return Rect{0, 0, m_size.width, m_size.height}.contains(localPoint(world));
}

// --- time

TimerId Node::every(double interval, std::function<void(double)> callback) {
    return context().scheduler->every(interval, std::move(callback), m_life.alive());
}

TimerId Node::after(double seconds, std::function<void()> callback) {
    return context().scheduler->after(seconds, std::move(callback), m_life.alive());
}

void Node::run(std::unique_ptr<Action> action) {
    if (!m_disposed) m_actions.push_back(std::move(action));
}

// An action may call this from inside its own advance(). The stopped ones are therefore set aside
// during a step and destroyed when stepActions() is done.
void Node::stopActions() {
    std::move(m_actions.begin(), m_actions.end(), std::back_inserter(m_stopped));
    m_actions.clear();
    if (!m_stepping) m_stopped.clear();
}

// Advances each action by one frame. A negative result means it is still running; anything else
// removes it. A filled m_stopped ends the loop, because the list was emptied under it.
void Node::stepActions(double seconds) {
    if (m_actions.empty()) return;
    m_stepping = true;
    std::size_t old = m_actions.size();  // later ones begin with the next frame
    for (std::size_t i = 0; i < old && m_stopped.empty();) {
        double left = 0;
        // An action that throws leaves `left` at 0 and is removed as if finished.
        guarded("action", [&] { left = m_actions[i]->advance(*this, seconds); });
        if (left < 0 || !m_stopped.empty()) {
            ++i;
            continue;
        }
        // The next action slides into place i, so i stays and only the count shrinks.
        m_actions.erase(m_actions.begin() + static_cast<std::ptrdiff_t>(i));
        --old;
    }
    m_stepping = false;
    m_stopped.clear();
}

// --- touch

void Node::setTouchListener(TouchListener listener) {
    // A listener with neither of these two counts as empty, even if it has other handlers.
    const bool any = listener.began || listener.leave;
    m_listener = any ? std::make_shared<TouchListener>(std::move(listener)) : nullptr;
}

Claim Node::touchBegan(const Touch& touch) {
    // The local copy keeps the listener alive if its handler replaces it.
    auto listener = m_listener;
    return listener && listener->began ? listener->began(touch) : Claim::None;
}

void Node::touchMoved(const Touch& touch) {
    if (auto listener = m_listener; listener && listener->moved) listener->moved(touch);
}

void Node::touchEnded(const Touch& touch) {
    if (auto listener = m_listener; listener && listener->ended) listener->ended(touch);
}

void Node::touchCancelled(const Touch& touch) {
    if (auto listener = m_listener; listener && listener->cancelled) listener->cancelled(touch);
}

// --- wheel and keys

bool Node::takesTouchAt(Vec2 world) const {
    return m_listener && (m_listener->coversAll || (m_listener->began && hit(world)));
}

// The reverse of the drawing order in visit(): children of order 0 and above from the last, then
// the node itself, then those below 0. `next` carries on from the first loop to the second.
Node* Node::foremostAt(Vec2 world) {
    if (!m_visible || !m_touchable || !admits(world)) return nullptr;
    std::size_t next = m_children.size();
    while (next > 0 && m_children[next - 1]->m_order >= 0)
        if (Node* found = m_children[--next]->foremostAt(world)) return found;
    if (takesTouchAt(world)) return this;
    while (next > 0)
        if (Node* found = m_children[--next]->foremostAt(world)) return found;
    return nullptr;
}

bool Node::obey(Command command) {
    if (!m_visible || !m_touchable) return false;
    const auto children = m_children;  // a copy: handlers change the tree
    for (std::size_t next = children.size(); next > 0;)
        if (children[--next]->obey(command)) return true;
    // Who confirms also goes on, whichever of the two lies on top.
    if (m_command == command || (command == Command::Confirm && m_command == Command::GoOn))
        return tapWhereFree();
    const auto listener = m_listener;
    if (!listener) return false;
    // A node that covers all answers true even without acting, which keeps the key from what lies
    // behind it.
    if (command != Command::Leave || !listener->leave) return listener->coversAll;
    guarded("key", listener->leave);
    return true;
}

// In its middle or, where a window lies over that, near one of its corners.
bool Node::tapWhereFree() {
    Director& director = *context().director;
    const bool everywhere = m_listener && m_listener->coversAll;
    const Rect screen{0, 0, director.size().width, director.size().height};
    // box() is in the parent's space, hence the parent's transform. A node without a parent takes
    // the whole screen.
    const Rect area = everywhere || !m_parent ? screen : m_parent->toWorld().frame(box());
    constexpr float edge = 0.01f;
    for (const Vec2 part :
         {Vec2{0.5f, 0.5f}, {edge, edge}, {1 - edge, edge}, {edge, 1 - edge}, {1 - edge, 1 - edge}}) {
        const Vec2 point{area.x + part.x * area.width, area.y + part.y * area.height};
        // Taps only where a finger would reach this very node. For an area 200 wide from x = 100
        // the tries lie at x = 200, 102 and 298.
        if (!screen.contains(point) || director.scene()->foremostAt(point) != this) continue;
        director.touches().begin(PRESSED_BY_KEY, point, director.scene());
        director.touches().end(PRESSED_BY_KEY, point);
        return true;
    }
    return false;
}

// --- drawing

// A fault costs this node's own picture, nobody else's. It is told as it begins, not again in every frame.
void Node::drawGuarded(Canvas& canvas, const Affine& world, Color color) {
    const Canvas::Mark before = canvas.mark();
    try {
        draw(canvas, world, color);
        // A good frame resets this, so a later fault is reported again.
        m_drawFails = false;
    } catch (...) {
        // Drops what the failed draw() had already put on the canvas.
        canvas.backTo(before);
        if (!std::exchange(m_drawFails, true)) reportCurrentException("drawing of \"" + m_name + "\"");
    }
}

void Node::visit(Canvas& canvas, const Affine& parent, Color color) {
    if (!m_visible) return;
    Color own = faded(color * m_tint, m_opacity);
    // Fully transparent here means the same for all below, so the whole subtree is skipped.
    if (own.a == 0) return;
    Affine world = parent * toParent();
    if (m_grey) canvas.pushGrey();
    std::size_t next = 0;
    while (next < m_children.size() && m_children[next]->m_order < 0)
        m_children[next++]->visit(canvas, world, own);
    drawGuarded(canvas, world, own);
    while (next < m_children.size()) m_children[next++]->visit(canvas, world, own);
    if (m_grey) canvas.popGrey();
}

}  // namespace eng
