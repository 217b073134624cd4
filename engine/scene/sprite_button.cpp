/*
 * Turns a touch into a click. A press that hits is swallowed, the look then follows the finger in
 * and out, and the click comes only if the finger lifts inside an enabled button.
 */
#include "engine/scene/sprite_button.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/draw/textures.h"

namespace eng {

// The base has loaded the image by now. With a pressed picture set, show() returns to this one,
// whatever setImage() was given later.
SpriteButton::SpriteButton(std::string_view address) : Sprite(address), m_normal(image()) {}

void SpriteButton::setPressedImage(std::string_view address) {
    m_pressed = context().textures->image(address);
}

void SpriteButton::setTitle(const std::string& text, const TextStyle& style) {
    if (!m_title) add(m_title = make<Label>());
    m_title->setStyle(style);
    m_title->setText(text);
    m_title->setPosition(size().width / 2, size().height / 2);
}

void SpriteButton::setEnabled(bool enabled) {
    m_enabled = enabled;
    setGrey(!enabled);
}

void SpriteButton::show(bool pressed) {
    // setImage() also takes the picture's size, so a pressed picture of another size resizes the
    // button.
    if (m_pressed) return setImage(pressed ? m_pressed : m_normal);
    setTint(pressed ? Color{100, 100, 100, 255} : Color{});
}

Claim SpriteButton::touchBegan(const Touch& touch) {
    if (!hit(touch.point)) return Claim::None;
    if (m_enabled) show(true);
    return Claim::Swallow;
}

void SpriteButton::touchMoved(const Touch& touch) {
    if (m_enabled) show(hit(touch.point));
}

void SpriteButton::touchEnded(const Touch& touch) {
    show(false);
    auto clicked = m_clicked;  // a copy: the click may replace it
    if (m_enabled && clicked && hit(touch.point)) clicked();
}

void SpriteButton::touchCancelled(const Touch&) { show(false); }

}  // namespace eng
