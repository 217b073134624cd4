/*
 * Turns a text, its style and its frame into a finished layout and draws that. The setters store
 * their value and then go through changed(), so the layout and the node's size follow the text.
 */
#include "engine/scene/label.h"

#include "engine/draw/canvas.h"

namespace eng {

Label::Label(std::string text, float size, std::string font) : m_text(std::move(text)) {
    m_style.font = std::move(font);
    m_style.size = size;
    setAnchor({0.5f, 0.5f});
    changed();
}

void Label::setText(std::string text) {
    if (text == m_text) return;
    m_text = std::move(text);
    changed();
}

void Label::setStyle(TextStyle style) {
    m_style = std::move(style);
    changed();
}

void Label::setColor(Color color) {
    m_style.color = color;
    changed();
}

void Label::setOutline(Color color, float width) {
    m_style.outlineColor = color;
    m_style.outline = width;
    changed();
}

void Label::setWidth(float width) {
    m_frame.width = width;
    changed();
}

void Label::setAlign(float align) {
    m_frame.align = align;
    changed();
}

void Label::setLineSpacing(float spacing) {
    m_frame.lineSpacing = spacing;
    changed();
}

// Lays out everything anew, for a colour too. A size set from outside lasts until the next change.
void Label::changed() {
    m_layout = TextLayout(m_text, m_style, m_frame);
    setSize(m_layout.size());
}

void Label::draw(Canvas& canvas, const Affine& world, Color color) {
    // The own origin is at the lower left, so the layout is moved up by the height to begin at the
    // upper edge.
    m_layout.draw(canvas, world * Affine{1, 0, 0, 1, 0, size().height}, color);
}

}  // namespace eng
