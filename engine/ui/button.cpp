/*
 * Gives a pressable component its states and its press effect. showPress and clicked record what a
 * touch does, showState turns the enabled, selected and down flags into a page of the controller
 * "button", and step advances the zoom and catches up with changes made elsewhere. A bound tab
 * follows its controller by asking for the page at every step, so selection by code reaches it
 * without a call.
 */
#include "engine/ui/button.h"

#include "engine/scene/action.h"
#include "engine/ui/text.h"

namespace eng {

namespace {

constexpr float PRESSED_ZOOM = 0.92f;
constexpr float SECONDS_DOWN = 0.07f, SECONDS_UP = 0.25f;
constexpr Color PRESSED_TINT{190, 190, 190, 255};

// A zoom about the middle of a widget of that size.
Affine zoomed(float zoom, Size size) {
    // The origin is the top left corner with y upwards, so the middle is (width / 2, -height / 2).
    // At width 100 and zoom 0.92 the x offset is 4, and 50 * 0.92 + 4 is 50 again.
    return {zoom, 0, 0, zoom, size.width / 2 * (1 - zoom), -size.height / 2 * (1 - zoom)};
}

}  // namespace

void Button::setSelected(bool selected) {
    m_selected = selected;
    showState();
}

void Button::bindPage(Component& owner, std::string_view controller, int page) {
    m_mode = Mode::Radio;
    // Held weakly, so that the button does not keep the owner alive. shared_from_this needs an
    // owner that a shared pointer already holds.
    auto held = std::weak_ptr(std::static_pointer_cast<Component>(owner.shared_from_this()));
    m_selectPage = [held, name = std::string(controller), page] {
        if (auto component = held.lock()) component->controller(name).select(page);
    };
    m_pageShown = [held, name = std::string(controller), page] {
        auto component = held.lock();
        return component && component->controller(name).page() == page;
    };
    setSelected(m_pageShown());
}

void Button::setTitleColor(Color color) {
    if (auto title = find<Text>("title")) title->setColor(color);
}

void Button::setTitleSize(float size) {
    if (auto title = find<Text>("title")) title->setFontSize(size);
}

// A package that gives the state no page of its own leaves the one that fits best.
void Button::showState() {
    Controller& look = controller("button");
    // Disabled goes before selected, and selected before down. A disabled button without a
    // "disabled" page falls through to the others, and in the end to page 0.
    int page = !enabled() ? look.find("disabled") : -1;
    if (page < 0 && m_selected) page = look.find("selected");
    if (page < 0 && m_down) page = look.find("down");
    look.select(std::max(page, 0));
}

bool Button::showPress(bool down) {
    m_down = down;
    m_sincePress = 0;
    showState();
    if (m_pressLook == PressLook::Tint) setTint(down ? PRESSED_TINT : Color{});
    return true;
}

void Button::clicked(UiEvent&) {
    if (m_mode == Mode::Push) return;
    // A tap on a selected radio button changes nothing and calls no handler.
    bool selected = m_mode == Mode::Radio || !m_selected;
    if (selected == m_selected) return;
    setSelected(selected);
    // The page is selected before the handler runs, so the handler finds button and controller
    // already in agreement.
    if (m_selectPage) m_selectPage();
    m_changed("button " + name(), selected);
}

void Button::step(double seconds) {
    Component::step(seconds);
    if (m_pageShown && m_pageShown() != m_selected) setSelected(!m_selected);
    if (enabled() != m_shownEnabled) {
        m_shownEnabled = enabled();
        showState();
    }
    // The starting value of 10 seconds keeps a new button still until showPress sets the time to
    // 0. After 0.035 seconds down, part is 0.5 and the zoom 0.96.
    if (m_pressLook != PressLook::Zoom || m_sincePress > SECONDS_UP) return;
    m_sincePress += static_cast<float>(seconds);
    float part = std::min(1.f, m_sincePress / (m_down ? SECONDS_DOWN : SECONDS_UP));
    m_zoom = m_down ? 1 - (1 - PRESSED_ZOOM) * part : PRESSED_ZOOM + (1 - PRESSED_ZOOM) * ease::backOut(part);
    placeChanged();
}

Affine Button::computeToParent() const { return Widget::computeToParent() * zoomed(m_zoom, size()); }

// The whole button counts, however small the press has made it.
bool Button::hit(Vec2 world) const {
    Vec2 point = zoomed(m_zoom, size()).apply(localPoint(world));
    return Rect{0, -height(), width(), height()}.contains(point);
}

}  // namespace eng
