#pragma once

#include <functional>
#include <string>

#include "engine/ui/ui.h"

namespace app::ui::chat {

// Where the player writes. It moves up to uncover the emojis.
class InputBar {
  public:
    struct Events {
        std::function<void(const std::string& text)> send;
        std::function<void()> voice, moved;
        std::function<void(double seconds, std::function<void()>)> after;
    };
    // `mask` lies over everything else and takes the tap that closes the emojis.
    InputBar(const eng::Ref<eng::Component>& bar, const eng::Ref<eng::Widget>& mask, Events events);

    void clear() { m_text->setText(""); }
    void focus() { m_text->focus(); }
    void touchedScreen() { m_editing = m_text->focused(); }
    float top() const { return m_bar->y(); }

  private:
    void openEmojis(bool open);
    void setUpEmojis();

    eng::Ref<eng::Component> m_bar;
    eng::Ref<eng::Widget> m_mask;
    eng::Ref<eng::TextInput> m_text;
    eng::Ref<eng::List> m_emojis;
    Events m_events;
    bool m_open = false, m_editing = false;
};

}  // namespace app::ui::chat
