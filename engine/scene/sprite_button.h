#pragma once

#include <functional>
#include <string>

#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

namespace eng {

// A picture that is tapped: darker or with a picture of its own while pressed, grey while disabled.
class SpriteButton : public Sprite {
  public:
    explicit SpriteButton(std::string_view address);

    void setPressedImage(std::string_view address);
    void setTitle(const std::string& text, const TextStyle& style = {});
    const Ref<Label>& title() const { return m_title; }
    void setEnabled(bool enabled);  // a disabled button still keeps touches from what lies behind
    bool enabled() const { return m_enabled; }
    void onClick(std::function<void()> clicked) { m_clicked = std::move(clicked); }  // replaces the former

    Claim touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;

  private:
    void show(bool pressed);

    ImageRef m_normal, m_pressed;
    Ref<Label> m_title;
    std::function<void()> m_clicked;
    bool m_enabled = true;
};

}  // namespace eng
