/*
 * Builds a screen-sized stack of layers with one layer for pop-ups among them, and keeps the open
 * pop-ups as a chain in which each may hang on the one before. Opening, touches beside them, the
 * Leave command and a vanished target all shorten this chain from its end through closeFrom(),
 * which also tells the handlers. Each new touch first empties the record of what the last one
 * closed.
 */
#include "engine/ui/ui_root.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/scene/director.h"

namespace eng {

namespace {

Ref<Component> newLayer() {
    auto layer = make<Component>();
    UiRoot::fillScreen(layer);
    return layer;
}

// Holds a pop-up of that length on the screen.
float onScreen(float at, float length, float screen) {
    // The inner max keeps the upper bound from falling below 0, which std::clamp doesn't allow; a
    // pop-up longer than the screen starts at 0. With length 200 on a screen of 800, 700 becomes
    // 600.
    return std::clamp(at, 0.f, std::max(0.f, screen - length));
}

}  // namespace

// Stands before the pop-ups. What a layer over them takes for itself doesn't come here, and leaves them open.
class UiRoot::Beside : public Node {
  public:
    explicit Beside(UiRoot& root) : m_root(root) {}
    Claim touchBegan(const Touch& touch) override {
        m_root.closeBeside(touch.point);
        return Claim::None;
    }
    // The way out of a pop-up is to close it.
    bool obey(Command command) override {
        if (command != Command::Leave || m_root.m_popups.empty()) return false;
        // Only the last one closes, so nested pop-ups need one command each.
        m_root.closeFrom(m_root.m_popups.size() - 1);
        return true;
    }

  private:
    UiRoot& m_root;
};

UiRoot::UiRoot(int layers, int overPopups) : m_popupLayer(newLayer()) {
    for (int i = 0; i < layers; ++i) {
        m_layers.push_back(newLayer());
        // With 3 layers and 1 over the pop-ups, the first two get 0 and the third gets 2, which
        // leaves 1 for the pop-ups between them.
        add(m_layers.back(), i < layers - overPopups ? 0 : 2);
    }
    add(m_popupLayer, 1);
    add(make<Beside>(*this), 1);

    Director& director = *context().director;
    setSize(director.size());
    setXY(0, -height());  // the scene counts from the lower left
    director.onResize([this] { setSize(context().director->size()); }, life().alive());

    TouchListener listener;
    listener.began = [this](const Touch& touch) {
        // Must come before Beside handles the same touch and fills the list, or closedByTouch()
        // would lose its answer at once.
        m_closedByTouch.clear();
        if (onStage()) m_anyTouch("touch of the screen", context().director->worldToScreen(touch.point));
        return Claim::None;
    };
    constexpr int beforeAll = -1000;
    director.touches().listen(beforeAll, std::move(listener), life().alive());
}

Ref<Component> UiRoot::layer(int index) const {
    return index >= 0 && index < layerCount() ? m_layers[index] : nullptr;
}

void UiRoot::fillScreen(const Ref<Component>& component) {
    // Held weakly, so that the resize handler doesn't keep the component alive.
    auto fill = [held = std::weak_ptr(component)] {
        if (auto filled = held.lock()) filled->setSize(context().director->size());
    };
    fill();
    context().director->onResize(fill, component->life().alive());
}

// --- pop-ups

void UiRoot::showPopup(const Ref<Component>& popup, const Widget& target, Side side, Handler<> hidden) {
    Rect beside = target.screenFrame();
    bool fitsBelow = beside.y + beside.height + popup->height() <= height();
    bool fitsAbove = beside.y >= popup->height();
    // On a screen 800 high, a pop-up of 300 at a target from 500 to 540 would end at 840, so Auto
    // puts it above, at 200. If neither side has room, Auto goes below and onScreen() pushes the
    // pop-up back up, over the target if need be.
    bool below = side == Side::Below || (side == Side::Auto && (fitsBelow || !fitsAbove)) ||
                 (side == Side::Above && fitsBelow && !fitsAbove);
    open({popup, target.weak_from_this(), true, std::move(hidden)});
    popup->setXY(
        onScreen(beside.centre().x - popup->width() / 2, popup->width(), width()),
        onScreen(below ? beside.y + beside.height : beside.y - popup->height(), popup->height(), height()));
}

void UiRoot::showPopupAt(const Ref<Component>& popup, Vec2 xy, Handler<> hidden) {
    open({popup, {}, false, std::move(hidden)});
    popup->setXY(onScreen(xy.x, popup->width(), width()), onScreen(xy.y, popup->height(), height()));
}

void UiRoot::open(Popup popup) {
    auto target = popup.target.lock();
    // The number of pop-ups to keep: with A, B and C open and the target in B it is 2, and only C
    // closes. Without a target it is 0 and all close.
    std::size_t holder = target ? holderOf(*target) : 0;
    // A pop-up that is already open leaves its old place first, together with those after it, so
    // it is never in the chain twice.
    hidePopup(popup.component);
    closeFrom(std::min(holder, m_popups.size()));
    m_popupLayer->add(popup.component);
    m_popups.push_back(std::move(popup));
}

std::size_t UiRoot::holderOf(const Node& node) const {
    // Begins with the node itself, so a pop-up counts as lying in itself; showsPopup() relies on
    // that.
    for (const Node* above = &node; above; above = above->parent())
        for (std::size_t i = 0; i < m_popups.size(); ++i)
            if (m_popups[i].component.get() == above) return i + 1;
    return 0;
}

void UiRoot::hidePopup(const Ref<Component>& popup) {
    for (std::size_t i = 0; i < m_popups.size(); ++i)
        if (m_popups[i].component == popup) return closeFrom(i);
}

void UiRoot::closeBeside(Vec2 touched) {
    // Goes down from the last and stops at the first one hit. Those below it stay, even if the
    // touch is outside them.
    std::size_t keep = m_popups.size();
    while (keep > 0 && !m_popups[keep - 1].component->hit(touched)) --keep;
    for (std::size_t i = keep; i < m_popups.size(); ++i) m_closedByTouch.push_back(m_popups[i].component);
    closeFrom(keep);
}

void UiRoot::closeFrom(std::size_t first) {
    if (first >= m_popups.size()) return;
    std::vector<Popup> closed(std::make_move_iterator(m_popups.begin() + static_cast<std::ptrdiff_t>(first)),
                              std::make_move_iterator(m_popups.end()));
    // The chain is shortened before any handler runs, so a handler may open or close pop-ups
    // itself. The closed ones live on in the local vector until they have been told, last opened
    // first.
    m_popups.resize(first);
    for (auto popup = closed.rbegin(); popup != closed.rend(); ++popup) {
        popup->component->removeFromParent();
        popup->hidden("hidden pop-up");
    }
}

bool UiRoot::showsPopup(const Node& popup) const { return holderOf(popup) > 0; }

bool UiRoot::closedByTouch(const Node& popup) const {
    return std::any_of(m_closedByTouch.begin(), m_closedByTouch.end(),
                       [&](const auto& closed) { return closed.lock().get() == &popup; });
}

void UiRoot::step(double seconds) {
    Component::step(seconds);
    for (std::size_t i = 0; i < m_popups.size(); ++i) {
        auto target = m_popups[i].target.lock();
        // hasTarget tells a target that has died from a pop-up shown at a point, which never had
        // one. Closing cuts the chain here, so the loop must not go on.
        if (m_popups[i].hasTarget && (!target || !target->onStage())) return closeFrom(i);
    }
}

}  // namespace eng
