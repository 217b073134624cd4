#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/edit_box.h"
#include "engine/ui/text.h"
#include "engine/ui/widget.h"

namespace eng {

// A field for typing. A tap gives it the keyboard; a tap elsewhere, Return (in a line) or Escape takes it
// away.
class TextInput : public Widget {
  public:
    enum class Kind { Line, Lines, Number, Password };

    TextInput();

    void setText(std::string_view text) { m_box->setText(std::string(text)); }  // calls no handler
    const std::string& text() const { return m_box->text(); }
    void setPrompt(std::string prompt);  // shown while it is empty
    void setKind(Kind kind);
    void setMaxLength(int characters) { m_box->setMaxLength(characters); }  // 0: no limit
    void setStyle(const TextStyle& style);
    void setAlign(Align align) { m_box->setAlign(static_cast<float>(align) / 2); }

    void focus() { m_box->focus(); }
    void blur() { m_box->blur(); }
    bool focused() const { return m_box->focused(); }

    // Each replaces the former handler.
    void onBegin(std::function<void()> handler);
    void onChange(std::function<void()> handler);  // the player typed
    void onEnd(std::function<void()> handler);     // it lost the keyboard
    void onReturn(std::function<void()> handler);  // "done", "send", "search"

    void update(double seconds) override;

  protected:
    void sizeChanged(Size before) override;

  private:
    Ref<EditBox> m_box;
    EditBox::Events m_events;
    std::string m_prompt;
    TextStyle m_style;
};

}  // namespace eng
