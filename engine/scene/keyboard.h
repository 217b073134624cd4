#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/geometry.h"

namespace eng {

enum class EditKey {
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    Backspace,
    Delete,
    Return,
    Escape,
    SelectAll,
    Space,  // only while nobody types
};

// Takes what is typed while it has the focus.
class TextTarget {
  public:
    virtual ~TextTarget() = default;
    virtual void typed(std::string_view text) = 0;
    virtual void composing(std::string_view text) {}  // not yet settled by the input method
    virtual bool pressed(EditKey key) = 0;  // false: Return or Escape may go on to the window around it
    virtual std::string copied() const { return {}; }
    virtual void focusGained() {}
    virtual void focusLost() {}
    virtual Rect caretArea() const { return {}; }  // world points, for the input method's window
};

// One text target at a time has the keyboard.
class Keyboard {
  public:
    void focus(const std::shared_ptr<TextTarget>& target);  // none takes the focus away
    std::shared_ptr<TextTarget> target() const { return m_target.lock(); }

  private:
    std::weak_ptr<TextTarget> m_target;
};

}  // namespace eng
