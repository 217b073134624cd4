#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/keyboard.h"
#include "engine/ui/text.h"
#include "engine/ui/widget.h"

namespace eng {

// A field for typing. A tap gives it the keyboard; a touch elsewhere, Return (in a line) or Escape takes it
// away.
class TextInput : public Widget, public TextTarget {
  public:
    enum class Kind { Line, Lines, Number, Password };

    TextInput();
    ~TextInput() override;

    void setText(std::string_view text);  // calls no handler
    const std::string& text() const { return m_text; }
    void setPrompt(const Markup& prompt);  // shown while it is empty
    void setKind(Kind kind);
    void setMaxLength(int characters);  // 0: no limit
    void setStyle(const TextStyle& style);
    void setAlign(Align align, VAlign vertical = VAlign::Middle);

    void focus();
    void blur();
    bool focused() const { return m_focused; }

    void onBegin(std::function<void()> handler) { m_began = std::move(handler); }
    void onChange(std::function<void()> handler) { m_changed = std::move(handler); }  // the player typed
    void onEnd(std::function<void()> handler) { m_ended = std::move(handler); }       // lost the keyboard
    void onReturn(std::function<void()> handler) {
        m_returned = std::move(handler);
    }  // "done", "send", "search"

    void typed(std::string_view text) override;
    void composing(std::string_view text) override;
    void pressed(EditKey key) override;
    std::string copied() const override;
    void focusGained() override;
    void focusLost() override;
    Rect caretArea() const override;

    void leave() override;
    void update(double seconds) override;
    void draw(Canvas& canvas, const Affine& world, Color colour) override;

  protected:
    bool takesTouches() const override { return true; }
    void clicked(UiEvent& event) override;
    void sizeChanged(Size before) override;

  private:
    std::string shown() const;  // the text with what is being composed, or dots
    void insert(std::string_view text);
    void edited();

    std::string m_text, m_composing;
    std::size_t m_caret = 0;  // in characters
    bool m_allSelected = false;
    TextStyle m_style;
    Ref<Text> m_prompt;
    Align m_align = Align::Left;
    VAlign m_vertical = VAlign::Middle;
    Kind m_kind = Kind::Line;
    int m_maxLength = 0;
    bool m_focused = false;
    double m_blink = 0;
    mutable std::unique_ptr<TextLayout> m_layout;  // none: to be made at the next use
    std::function<void()> m_began, m_changed, m_ended, m_returned;
};

}  // namespace eng
