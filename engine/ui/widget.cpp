/*
 * Lets UI code place things from the upper left corner with y down, while the node beneath keeps y
 * up; the conversions between own space, world and screen flip the sign of y. Changes of place and
 * size are passed on to followers, and size changes also to the subclass and the handler. A touch
 * that the widget takes is given to a TouchRoad, held until that touch ends or is cancelled.
 */
#include "engine/ui/widget.h"

#include "engine/base/context.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"
#include "engine/ui/followers.h"
#include "engine/ui/touch_road.h"
#include "engine/ui/ui_root.h"

namespace eng {

Widget::Widget() = default;
// Defined here because the unique_ptr to Followers needs the complete type to delete it.
Widget::~Widget() = default;

// --- place

void Widget::setPosition(Vec2 position) {
    if (position == this->position()) return;
    // Taken before the base stores the new position, as followers are given the old frame to
    // compare with.
    Rect before = frame();
    Node::setPosition(position);
    if (m_followers) m_followers->follow(*this, before);
}

void Widget::setSize(Size size) {
    size = {std::max(0.f, size.width), std::max(0.f, size.height)};
    // An unchanged size tells nobody, so a size handler that sets the same size again doesn't call
    // itself without end.
    if (size == this->size()) return;
    Rect before = frame();
    Node::setSize(size);
    if (m_followers) m_followers->follow(*this, before);
    sizeChanged({before.width, before.height});
    // Last, so the handler finds followers and subclass already adjusted.
    if (m_handlers) m_handlers->size("size");
}

void Widget::setPivot(Vec2 pivot, bool asAnchor) {
    m_pivot = pivot;
    m_pivotIsAnchor = asAnchor;
    placeChanged();
}

Affine Widget::computeToParent() const {
    // The node's own anchor stays at 0, so this leads the own origin to the position.
    Affine place = Node::computeToParent();
    Vec2 pivot{m_pivot.x * width(), -m_pivot.y * height()};
    // Moves the origin so that the pivot lands on the position. At 100 x 40, pivot (0.5, 0.5),
    // scale 2 and position (10, -10), the pivot is (50, -20) and the origin becomes (-90, 30),
    // with the middle at (10, -10).
    Vec2 origin = place.apply(pivot * -1);
    // Without an anchor the pivot stays where it lies unscaled: the origin of the example becomes
    // (-40, 10) and the middle (60, -30), as at scale 1.
    if (!m_pivotIsAnchor) origin = origin + pivot;
    place.tx = origin.x + m_shift.x;
    place.ty = origin.y - m_shift.y;
    return place;
}

void Widget::setShift(Vec2 shift) {
    m_shift = shift;
    placeChanged();
}

void Widget::center() {
    if (!parent()) return;
    // Only an anchor moves the point that x and y stand for. In a parent 400 wide, a widget of 100
    // anchored at 0.5 gets x = 150 + 50 = 200, and its frame still begins at 150.
    Vec2 anchor = m_pivotIsAnchor ? m_pivot : Vec2{};
    setXY((parent()->size().width - width()) / 2 + anchor.x * width(),
          (parent()->size().height - height()) / 2 + anchor.y * height());
}

Rect Widget::frame() const {
    Vec2 anchor = m_pivotIsAnchor ? m_pivot : Vec2{};
    return {x() - anchor.x * width(), y() - anchor.y * height(), width(), height()};
}

Vec2 Widget::toScreen(Vec2 own) const {
    return context().director->worldToScreen(worldPoint({own.x, -own.y}));
}

Vec2 Widget::fromScreen(Vec2 xy) const {
    Vec2 own = localPoint(context().director->screenToWorld(xy));
    return {own.x, -own.y};
}

Rect Widget::screenFrame() const {
    Rect world = toWorld().frame({0, -height(), width(), height()});
    // In the world y goes up, so the upper edge is at y + height.
    Vec2 corner = context().director->worldToScreen({world.x, world.y + world.height});
    return {corner.x, corner.y, world.width, world.height};
}

Vec2 Widget::worldMiddle() const { return worldPoint({width() / 2, -height() / 2}); }

Ref<UiRoot> Widget::root() const {
    for (const Node* node = this; node; node = node->parent())
        if (auto* root = dynamic_cast<const UiRoot*>(node))
            return std::static_pointer_cast<UiRoot>(const_cast<UiRoot*>(root)->shared_from_this());
    return nullptr;
}

Widget* Widget::parentWidget() const { return dynamic_cast<Widget*>(parent()); }

Rect Widget::box() const { return toParent().frame({0, -height(), width(), height()}); }

bool Widget::hit(Vec2 world) const {
    // The point is brought into the widget's own space, where it covers y from -height to 0, so
    // scale and rotation need no extra care.
    return Rect{0, -height(), width(), height()}.contains(localPoint(world));
}

Followers& Widget::followers() {
    if (!m_followers) m_followers = std::make_unique<Followers>();
    return *m_followers;
}

// --- look

void Widget::setVisible(bool visible) {
    m_wanted = visible;
    // Shown only if both code and page agree; each side keeps its own flag, so neither undoes the
    // other's wish.
    Node::setVisible(m_wanted && m_shownByPage);
}

void Widget::setShownByPage(bool shown) {
    m_shownByPage = shown;
    Node::setVisible(m_wanted && m_shownByPage);
}

void Widget::visit(Canvas& canvas, const Affine& parent, Color color) {
    // A widget that setGrey has already made grey isn't pushed a second time. The result is kept
    // so that push and pop stay paired.
    bool greyed = !m_enabled && visible() && !grey();
    if (greyed) canvas.pushGrey();
    Node::visit(canvas, parent, color);
    if (greyed) canvas.popGrey();
}

// --- events

Widget::Handlers& Widget::handlers() {
    if (!m_handlers) m_handlers = std::make_unique<Handlers>();
    return *m_handlers;
}

void Widget::onClick(UiHandler handler) { handlers().click = std::move(handler); }
void Widget::onTouchBegin(UiHandler handler) { handlers().begin = std::move(handler); }
void Widget::onTouchMove(UiHandler handler) { handlers().move = std::move(handler); }
void Widget::onTouchEnd(UiHandler handler) { handlers().end = std::move(handler); }
void Widget::onTouchCancel(UiHandler handler) { handlers().cancel = std::move(handler); }
void Widget::onDragEnd(UiHandler handler) { handlers().dragEnd = std::move(handler); }
void Widget::setDraggable(bool draggable) { handlers().draggable = draggable; }
void Widget::onSize(Handler<> handler) { handlers().size = std::move(handler); }
void Widget::onWheel(Handler<Vec2, float> handler) { handlers().wheel = std::move(handler); }
bool Widget::hasClick() const { return m_handlers && m_handlers->click; }

bool Widget::listens() const {
    // Handlers for cancel, drag end, size or wheel don't count: alone they let touches through.
    return m_handlers && (m_handlers->click || m_handlers->begin || m_handlers->move || m_handlers->end ||
                          m_handlers->draggable);
}

bool Widget::takesTouchAt(Vec2 world) const {
    return ((listens() || takesTouches()) && hit(world)) || Node::takesTouchAt(world);
}

bool Widget::wheeled(Vec2 world, Vec2 notches) {
    if (!m_handlers || !m_handlers->wheel || notches.y == 0) return false;
    m_handlers->wheel("wheel over " + name(), context().director->worldToScreen(world), notches.y);
    return true;
}

Claim Widget::touchBegan(const Touch& touch) {
    if ((!listens() && !takesTouches()) || !hit(touch.point)) return Node::touchBegan(touch);
    // A second finger is swallowed too but starts no road while one exists; its moves and its end
    // go to the base class.
    if (!m_road) m_road = TouchRoad::begin(*this, touch);
    return Claim::Swallow;
}

void Widget::touchMoved(const Touch& touch) {
    // Held: a scroll area may take the touch over meanwhile, which ends the road.
    if (auto road = m_road; road && road->touchId() == touch.id) return road->moved(touch);
    Node::touchMoved(touch);
}

void Widget::touchEnded(const Touch& touch) {
    // m_road is emptied before the call, so handlers run from it find the widget free for a new
    // touch, while the temporary keeps the road alive until ended() returns.
    if (m_road && m_road->touchId() == touch.id) return std::exchange(m_road, nullptr)->ended(touch);
    Node::touchEnded(touch);
}

void Widget::touchCancelled(const Touch& touch) {
    if (m_road && m_road->touchId() == touch.id) return std::exchange(m_road, nullptr)->cancelled(touch);
    Node::touchCancelled(touch);
}

Vec2 UiEvent::xy() const {
    Vec2 own = widget->localPoint(touch.point);
    return {own.x, -own.y};
}

}  // namespace eng
