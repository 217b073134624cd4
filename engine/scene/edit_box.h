#pragma once

#include <functional>
#include <string>

#include "engine/draw/text.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/node.h"

namespace eng {

// A field to type into, anchored at its lower left. A tap gives it the keyboard; a tap elsewhere, the return
// key or escape take it away. Lengths count characters, not bytes.
class EditBox : public Node, public TextTarget {
  public:
    enum class Mode { SingleLine, Any, Number };  // Any: several lines; Number: digits only
    explicit EditBox(Size size);

    void setText(const std::string& text);  // cut to the greatest length; no event
    const std::string& text() const { return m_text; }
    void setStyle(TextStyle style);
    void setPlaceholder(std::string text, TextStyle style);
    void setAlign(float align);
    void setMode(Mode mode);
    void setMaxLength(int characters);  // 0: no limit
    void setPassword(bool password);
    void setEnabled(bool enabled);

    struct Events {
        std::function<void()> began, changed, ended, returned;
    };
    void setEvents(Events events) { m_events = std::move(events); }

    void focus();
    void blur();
    bool focused() const { return m_focused; }

    void typed(std::string_view text) override;
    void composing(std::string_view text) override;
    void pressed(EditKey key) override;
    std::string copied() const override;
    void focusGained() override;
    void focusLost() override;
    Rect caretArea() const override;

    void setSize(Size size) override;
    void leave() override;
    Claim touchBegan(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    void layOut();
    void moveCaret(std::size_t character);
    void replace(std::size_t from, std::size_t to, std::string_view text);
    Vec2 textOrigin() const;

    std::string m_text, m_composing, m_placeholder;
    TextStyle m_style, m_placeholderStyle;
    TextLayout m_layout, m_hint;
    float m_align = 0;
    Mode m_mode = Mode::SingleLine;
    int m_maxLength = 0;
    bool m_password = false, m_enabled = true, m_focused = false;
    std::size_t m_caret = 0;  // characters before it
    float m_scrolled = 0;     // keeps the caret in view
    Events m_events;
};

}  // namespace eng
