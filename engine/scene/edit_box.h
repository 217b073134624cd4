#pragma once

#include <functional>
#include <string>

#include "engine/draw/text.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/node.h"

namespace eng {

// A field to type into, anchored at its lower left. A tap gives it the keyboard; a tap elsewhere, the return
// key or escape take it away. Lengths and places count characters, not bytes.
class EditBox : public Node, public TextTarget {
  public:
    enum class Mode { SingleLine, Any, Number };  // Any: several lines; Number: digits only
    explicit EditBox(Size size);

    void setText(const std::string& text);  // without an event
    const std::string& text() const { return m_text; }
    void setStyle(const TextStyle& style);
    void setPlaceholder(const std::string& text, const TextStyle& style);  // shown while empty
    void setAlign(float align);                                            // 0 left, 0.5 centred, 1 right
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
    void update(double seconds) override;
    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    std::string accepted(std::string_view text) const;  // what of it may stand here
    void replace(std::size_t first, std::size_t last, std::string_view text);
    void moveCaret(std::size_t place);
    void moveLine(float direction);
    void layOut();
    void keepCaretInView();
    Vec2 textCorner() const;  // upper left of the text in the own space

    std::string m_text, m_composing, m_hint;
    TextStyle m_style, m_hintStyle;
    TextLayout m_layout;
    Mode m_mode = Mode::SingleLine;
    float m_align = 0;
    std::size_t m_maxLength = 0;
    bool m_password = false, m_enabled = true, m_focused = false, m_allSelected = false;
    std::size_t m_caret = 0;  // characters before it
    Vec2 m_scrolled;          // how far the text was moved to show the caret
    double m_blink = 0;
    std::uint64_t m_outsideTaps = 0;
    Events m_events;
};

}  // namespace eng
