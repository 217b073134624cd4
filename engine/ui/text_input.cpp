#include "engine/ui/text_input.h"

namespace eng {

TextInput::TextInput() : m_box(make<EditBox>(Size{})) {
    add(m_box);
    setStyle({});
}

void TextInput::setPrompt(std::string prompt) {
    m_prompt = std::move(prompt);
    TextStyle faint = m_style;
    faint.color.a = 130;
    m_box->setPlaceholder(m_prompt, faint);
}

void TextInput::setKind(Kind kind) {
    m_box->setMode(kind == Kind::Lines    ? EditBox::Mode::Any
                   : kind == Kind::Number ? EditBox::Mode::Number
                                          : EditBox::Mode::SingleLine);
    m_box->setPassword(kind == Kind::Password);
}

void TextInput::setStyle(const TextStyle& style) {
    m_style = style;
    m_box->setStyle(style);
    setPrompt(m_prompt);
}

void TextInput::onBegin(std::function<void()> handler) {
    m_events.began = std::move(handler);
    m_box->setEvents(m_events);
}

void TextInput::onChange(std::function<void()> handler) {
    m_events.changed = std::move(handler);
    m_box->setEvents(m_events);
}

void TextInput::onEnd(std::function<void()> handler) {
    m_events.ended = std::move(handler);
    m_box->setEvents(m_events);
}

void TextInput::onReturn(std::function<void()> handler) {
    m_events.returned = std::move(handler);
    m_box->setEvents(m_events);
}

void TextInput::update(double) { m_box->setEnabled(enabled()); }

void TextInput::sizeChanged(Size) {
    m_box->setSize(size());
    m_box->setPosition(0, -height());
}

}  // namespace eng
