/*
 * Wires the text field, the send and voice buttons and the emoji list to the callbacks in Events,
 * and slides the bar between two heights. The handlers capture `this`, so the bar must stay where
 * it is and outlive the widgets' calls.
 */
#include "app/ui/chat/input_bar.h"

namespace app::ui::chat {

namespace {

// Values of y, which grows downwards: opening the emojis lifts the bar by 670 - 476 = 194.
constexpr float LOW = 670, HIGH = 476;  // where the bar lies

}  // namespace

InputBar::InputBar(const eng::Ref<eng::Component>& bar, const eng::Ref<eng::Widget>& mask, Events events)
    : m_bar(bar),
      m_mask(mask),
      m_text(bar->get<eng::TextInput>("input")),
      m_emojis(bar->get<eng::List>("emojiList")),
      m_events(std::move(events)) {
    m_bar->get<eng::Widget>("btnSend")->onClick([this] { m_events.send(m_text->text()); });
    m_bar->get<eng::Widget>("btnVoice")->onClick([this] { m_events.voice(); });
    m_bar->get<eng::Widget>("btnEmoj")->onClick([this] { openEmojis(!m_open); });
    m_mask->onClick([this] { openEmojis(false); });
    m_text->onBegin([this] { m_editing = true; });
    // Phones tell of "return" also when a touch elsewhere has put the keyboard away.
    m_text->onReturn([this] {
        // The delay leaves time for touchedScreen() to clear m_editing if the field has lost its
        // focus; then nothing is sent.
        m_events.after(0.05, [this] {
            if (!std::exchange(m_editing, false)) return;
            m_events.send(m_text->text());
            focus();  // for the next line
        });
    });
    m_bar->setY(LOW);
    m_mask->setTouchable(false);
}

void InputBar::openEmojis(bool open) {
    m_open = open;
    m_bar->setY(open ? HIGH : LOW);
    m_mask->setTouchable(open);
    // Only the first opening fills the list; afterwards its count is 2.
    if (open && m_emojis->count() == 0) setUpEmojis();
    // Comes last, so that a listener that asks top() gets the new place.
    m_events.moved();
}

void InputBar::setUpEmojis() {
    m_emojis->onRowKind(
        [](int page) { return page == 0 ? "ui://Chat/EmojiSelectUI" : "ui://Chat/EmojiSelectUI_heart"; });
    m_emojis->onRender([this](int page, eng::Component& row) {
        if (page > 0) return;
        row.get<eng::List>("list")->onClickItem([this](int, eng::Component& emoji) {
            // The code goes to the end of the text: "hi" becomes "hi[:smile]".
            m_text->setText(m_text->text() + "[:" + emoji.get<eng::Text>("title")->text() + "]");
        });
    });
    m_emojis->setCount(2);
}

}  // namespace app::ui::chat
