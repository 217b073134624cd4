/*
 * Fills a list with chat rows: time lines, texts and shares. show() takes over the rows and sets
 * the count; the list then asks by index for the kind of each row and has it rendered from m_rows.
 * showMessage fills in the sender and either a text bubble or, through showShare, a card. Taps on
 * avatars and cards leave through Events.
 */
#include "app/ui/chat/message_rows.h"

#include <algorithm>
#include <cmath>

#include "app/ui/chat/message_text.h"
#include "app/ui/portraits.h"
#include "app/utils/chat_const.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/chat_data.h"
#include "app/vo/is_me.h"

namespace app::ui::chat {

namespace {

constexpr float TEXT_HEIGHT = 101, SHARE_HEIGHT = 194;  // of a row; a long text makes it higher
constexpr float GAP = 12;                               // below a long text

bool isTime(const Value& row) { return row["msgType"_k].view() == "time"; }
bool isOwn(const Value& row) { return isMe(row["usr"_k]["uid"_k]); }

}  // namespace

struct MessageRows::Parts {
    explicit Parts(eng::Component& row)
        : page(row.controller("c1")),
          name(row.get<eng::Text>("title")),
          content(row.get<eng::Text>("content")),
          bubble(row.get<eng::Widget>("bubble")),
          share(row.get<eng::Component>("comShareP")),
          avatar(row.get<eng::Component>("comAvatar")),
          widest(content->width()),
          border{2 * std::abs(content->x() - bubble->x()), 2 * (content->y() - bubble->y())} {}

    // The bubble is as large as its text.
    void showText(const eng::Markup& text) {
        // The full width comes back first, so that the text is measured unsqueezed by the message
        // shown before. The width is then rounded up with one point to spare, lest the last word
        // wrap: 120.3 becomes 122. The bubble follows last, because the height of the text depends
        // on its width.
        content->setWidth(widest);
        content->setText(text);
        content->setWidth(std::min(widest, std::ceil(content->textSize().width) + 1));
        bubble->setSize(content->width() + border.width, content->height() + border.height);
    }

    eng::Controller& page;
    eng::Ref<eng::Text> name, content;
    eng::Ref<eng::Widget> bubble;
    eng::Ref<eng::Component> share, avatar;
    // Both are measured from the row as laid out, so Parts must be built before showText narrows
    // anything. They must also stay declared after `content` and `bubble`, since fields are
    // initialised in the order of declaration.
    float widest;
    eng::Size border;
};

MessageRows::MessageRows(const eng::Ref<eng::List>& list, Events events)
    : m_list(list), m_events(std::move(events)) {
    m_list->onRowKind([this](int index) { return kindOf(m_rows[index]); });
    m_list->onRender([this](int index, eng::Component& row) {
        const Value& shown = m_rows[index];
        if (isTime(shown))
            row.setTitle(showChatTime(shown.num("ts"_k), time_util::serverTime()));
        else
            showMessage(shown, row);
    });
}

void MessageRows::show(std::vector<Value> rows, bool namesAlliances) {
    // Measured before the rows change, while the scroll range is still that of the old ones. Less
    // than about one text row from the end counts as being at the end: with a range of 1000, an
    // offset of 899 follows new messages and 898 stays.
    const bool reads = m_list->scroll().offset().y < m_list->scroll().range().y - TEXT_HEIGHT;
    // An own message counts only if it was not already the last one, so a mere refresh does not
    // pull the reader down.
    const bool spoke =
        !rows.empty() && isOwn(rows.back()) && (m_rows.empty() || rows.back() != m_rows.back());
    // The list's handlers index m_rows and read m_namesAlliances, so both must be new before the
    // count is set.
    m_rows = std::move(rows);
    m_namesAlliances = namesAlliances;
    m_list->setCount([this] { return std::ssize(m_rows); });
    if (!reads || spoke) toEnd();
}

void MessageRows::toEnd() { m_list->scrollTo(m_list->count() - 1); }

std::string MessageRows::kindOf(const Value& row) const {
    if (isTime(row)) return "ui://Chat/com_msg_cell_time";
    return isOwn(row) ? "ui://Chat/com_msg_cell_right" : "ui://Chat/com_msg_cell_left";
}

void MessageRows::showMessage(const Value& message, eng::Component& row) const {
    constexpr int EMOJI = 30;
    Parts& parts = row.parts<Parts>();
    const Value& sender = message["usr"_k];
    const Value& said = message["msg"_k];
    parts.name->setText(getChatItemShowName(sender, m_namesAlliances));
    updateAvatar(*parts.avatar, sender);
    // The sender is captured by value, because show() can replace m_rows before the tap comes.
    parts.avatar->onClick([this, sender] { m_events.lookAt(sender); });
    if (said.integer("type"_k) == CHAT_CONST::TYPE_SHARE) {
        parts.page.select("share");
        showShare(said.text("content"_k), sender, *parts.share);
        return row.setHeight(SHARE_HEIGHT);
    }
    parts.page.select("text");
    parts.showText(emojParse(receivedText(said.text("content"_k)), EMOJI));
    // With the bubble at y 40, a height of 90 gives 40 + 90 + 12 = 142, while a height of 40 gives
    // 92 and the row keeps 101.
    row.setHeight(std::max(TEXT_HEIGHT, parts.bubble->y() + parts.bubble->height() + GAP));
}

void MessageRows::showShare(const std::string& content, const Value& sender, eng::Component& card) const {
    const Value share = ChatData::readShare(content);
    const std::int64_t kind = share.integer("type"_k);
    const bool isReport = kind == CHAT_CONST::SHARE_REPORT;
    card.get<eng::Picture>("bg")->setUrl(isReport ? "ui://Chat/chat_share_msg_bg_fight"
                                                  : "ui://Chat/chat_share_msg_bg");
    card.setIcon(isReport ? "ui://Chat/chat_share_msg_icon_fight" : "ui://Chat/chat_share_position");
    card.setTitle(share.has("content"_k) ? share.text("title"_k) : _("chat_msg_short_3"));
    card.get<eng::Text>("content")->setText(ChatData::shareText(share));
    // A damaged share leads nowhere.
    const Value place = share["blockID"_k], report = share["emailMsg"_k];
    // A report needs its mail as a map, a position needs its block; a share of another kind cannot
    // be tapped. The click handler below does not check again and relies on setTouchable.
    const bool leads = isReport ? report.isMap() : kind == CHAT_CONST::SHARE_POSITION && !place.isNone();
    card.setTouchable(leads);
    card.onClick([this, isReport, place, report, sender] {
        isReport ? m_events.report(report, sender) : m_events.position(place);
    });
}

}  // namespace app::ui::chat
