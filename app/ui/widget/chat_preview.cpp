/*
 * Shows a few chat messages for each channel as pages to swipe through, with a row of dots below
 * that marks the page in view. The owner hands over finished pages through ChatPreview::refresh;
 * the list then asks showPage for each, which cuts every message to the width of one line. A tap
 * on the list or on the button runs the same callback.
 */
#include "app/ui/widget/chat_preview.h"

#include <algorithm>

#include "app/utils/chat_const.h"
#include "app/utils/ui_const.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/text.h"

namespace app::ui::widget {

namespace {

// The panel's children are numbered to match, msg1 to msg3 and dotDark1 to dotDark3, so a higher
// number needs new widgets there.
constexpr int LINES = 3, MOST_DOTS = 3;

std::string nameOf(const Value& sender) {
    const Value& alliance = sender["guild_base"_k];
    const std::string name = sender.text("name"_k);
    return alliance.num("id"_k) > 0 ? "[" + alliance.text("short_name"_k) + "]" + name : name;
}

// A share holds packed data and is turned into readable text first. Line breaks are replaced last,
// so those from a share's text go too.
std::string shortContent(const Value& message) {
    std::string content = message.text("content"_k);
    if (message.integer("type"_k) == CHAT_CONST::TYPE_SHARE)
        content = ChatData::shareText(ChatData::readShare(content));
    std::ranges::replace(content, '\n', ' ');
    return content;
}

// In one line of the page; what does not fit ends in dots.
void showLine(const Value& message, float room, eng::Text& line) {
    const auto from = eng::Markup::source("[color=#ffe2a0][b]") + nameOf(message["usr"_k]) +
                      eng::Markup::source("[/b][/color]") + ":";
    const std::string content = shortContent(message["msg"_k]);
    line.setText(from + content);
    if (line.width() <= room) return;
    // Halves the range between a count that fits and one that does not; the full length is known
    // not to. With 20 characters of which 13 fit, it tries 10, 15, 12, 13 and 14, and ends at 13.
    std::size_t fits = 0, tooLong = eng::characterCount(content);
    auto cut = [&](std::size_t count) {
        line.setText(from + std::string(eng::firstCharacters(content, count)) + "…");
        return line.width() <= room;
    };
    while (tooLong - fits > 1) {
        const std::size_t middle = (fits + tooLong) / 2;
        (cut(middle) ? fits : tooLong) = middle;
    }
    // The last count tried may have been too long, so the one that fits is set once more.
    cut(fits);
}

}  // namespace

ChatPreview::ChatPreview(const eng::Ref<eng::Component>& panel, std::function<void()> opened)
    : m_panel(panel), m_list(panel->get<eng::List>("chatList")) {
    auto button = panel->get<eng::Widget>("btn_chat");
    button->onClick(opened);
    game_data->reddotData->registerButtonWithKey(button, ui_const::RD_WIDGET_CHAT, {},
                                                 {.right = 14, .top = 8});
    m_list->onClick(opened);
    m_list->onRender([this](int index, eng::Component& page) { showPage(index, page); });
    // Pages take the list's width and texts are cut to it, so a new size means that all of it has
    // to be laid out again.
    m_list->onSize([this] { m_list->refresh(); });
    m_list->scroll().onMove([this] { showDots(); });
}

void ChatPreview::refresh(std::vector<Value> pages) {
    m_pages = std::move(pages);
    m_list->setCount([this] { return std::ssize(m_pages); });
    // Comes after the count is set, because the dots are counted from the list.
    showDots();
}

// One for each page; that of the page in view is lit.
void ChatPreview::showDots() const {
    const int count = m_list->count(), page = m_list->scroll().page();
    for (int i = 0; i < MOST_DOTS; ++i) {
        m_panel->get<eng::Widget>("dotDark" + std::to_string(i + 1))->setVisible(i < count);
        m_panel->get<eng::Widget>("dotLight" + std::to_string(i + 1))->setVisible(i < count && i == page);
    }
}

void ChatPreview::showPage(int index, eng::Component& page) const {
    // The width goes first: the lines below are cut to it.
    page.setWidth(m_list->width());
    const Value& messages = m_pages[index];
    for (int i = 0; i < LINES; ++i) {
        auto line = page.get<eng::Text>("msg" + std::to_string(i + 1));
        // A channel with fewer messages than lines hides the rest.
        line->setVisible(messages.has(i));
        if (messages.has(i)) showLine(messages[i], page.width(), *line);
    }
}

}  // namespace app::ui::widget
