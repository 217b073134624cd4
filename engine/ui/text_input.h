#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/handler.h"
#include "engine/scene/keyboard.h"
#include "engine/ui/text.h"
#include "engine/ui/widget.h"

namespace eng {

// A field for typing. A tap gives it the keyboard; a tap elsewhere, Return (in a line) or Escape takes it
// away. Where that key has done nothing else, it also does what it does in the window. Lengths and places
// count characters, not bytes.
class TextInput : public Widget, public TextTarget {
  public:
    enum class Kind { Line, Lines, Number, Password };  // Number: digits only

    TextInput();

    void setText(std::string_view text);  // calls no handler
    const std::string& text() const { return m_text; }
    void setPrompt(std::string prompt);           // shown while it is empty
    void setPromptStyle(const TextStyle& style);  // else the prompt is a faint text of its own style
    void setKind(Kind kind);
    void setMaxLength(int characters);  // 0: no limit
    void setStyle(const TextStyle& style);
    void setAlign(Align align);

    void focus();
    void blur();
    bool focused() const { return m_focused; }

    // Each replaces the former handler.
    void onBegin(Handler<> handler) { m_began = std::move(handler); }
    void onChange(Handler<> handler) { m_changed = std::move(handler); }   // the player typed
    void onEnd(Handler<> handler) { m_ended = std::move(handler); }        // it lost the keyboard
    void onReturn(Handler<> handler) { m_returned = std::move(handler); }  // "done", "send", "search"

    // --- called by the keyboard --------------------------------------------------------------------------
    void typed(std::string_view text) override;
    void composing(std::string_view text) override;
    bool pressed(EditKey key) override;
    std::string copied() const override;
    void focusGained() override;
    void focusLost() override;
    Rect caretArea() const override;

    bool obey(Command command) override;
    void leave() override;
    void step(double seconds) override;
    void draw(Canvas& canvas, const Affine& world, Color color) override;

  protected:
    bool takesTouches() const override { return true; }
    void clicked(UiEvent& event) override;
    void sizeChanged(Size before) override;

  private:
    void edit(EditKey key);
    bool isPassword() const { return m_kind == Kind::Password; }
    TextStyle promptStyle() const;
    std::string accepted(std::string_view text) const;  // what of it may stand here
    void replace(std::size_t first, std::size_t last, std::string_view text);
    void moveCaret(std::size_t place);
    void moveLine(float direction);
    void layOut();
    void keepCaretInView();
    Vec2 textCorner() const;  // upper left of the text in the own space

    std::string m_text, m_composing, m_prompt;
    TextStyle m_style;
    std::optional<TextStyle> m_promptStyle;
    TextLayout m_layout;
    Kind m_kind = Kind::Line;
    float m_align = 0;
    std::size_t m_maxLength = 0;
    bool m_focused = false, m_allSelected = false;
    bool m_typed = false;     // by the player, since the text was set
    std::size_t m_caret = 0;  // characters before it
    Vec2 m_scrolled;          // how far the text was moved to show the caret
    double m_blink = 0;
    std::uint64_t m_outsideTaps = 0;
    Handler<> m_began, m_changed, m_ended, m_returned;
};

}  // namespace eng
