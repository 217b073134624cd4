/*
 * Draws the channel rows and tells a tap on one from a sideways slide. refresh() sets the count,
 * and show() fills a row's Parts and hooks its touch handlers. These share m_slid: the start of a
 * touch clears it, slide() sets it, and release() and the click handler read it. m_open keeps the
 * id, not the row, of the channel whose buttons are uncovered, so it outlasts a redraw or a new
 * order.
 */
#include "app/ui/chat/channel_rows.h"

#include <algorithm>

#include "app/frame/red_dot.h"
#include "app/ui/chat/channel_head.h"
#include "app/ui/chat/message_text.h"
#include "app/ui/chat/view.h"
#include "app/utils/chat_const.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"

namespace app::ui::chat {

struct ChannelRows::Parts {
    explicit Parts(eng::Component& row)
        : page(row.controller("c1")),
          face(row.get<eng::Widget>("face")),
          head(row),
          newest(row.get<eng::Text>("lbNewMsg")),
          time(row.get<eng::Text>("time")),
          buttons(row.get<eng::Component>("btnOp")),
          top(buttons->get<eng::Button>("btnTop")),
          del(buttons->get<eng::Button>("btnDel")) {}

    // What the face covers can't be pressed through it.
    void slideTo(float x) const {
        face->setShift({x, 0});
        buttons->setTouchable(x > 0);
    }
    float place() const { return face->shift().x; }

    eng::Controller& page;
    eng::Ref<eng::Widget> face;
    ChannelHead head;
    eng::Ref<eng::Text> newest, time;
    eng::Ref<eng::Component> buttons;
    eng::Ref<eng::Button> top, del;
    std::string channel;
    // slideWidth is the farthest that the face may go; slideStart is where it stood when the touch
    // began.
    float slideWidth = 0, slideStart = 0;
};

ChannelRows::ChannelRows(const eng::Ref<eng::List>& list, const Model& model, Events events)
    : m_list(list), m_model(model), m_events(std::move(events)) {
    // Looks the channel up at the time of the call, so a list in a new order needs no new
    // handlers.
    auto channelAt = [this](int index) { return m_model.getChList()[index]; };
    m_list->onRender([this, channelAt](int index, eng::Component& row) { show(channelAt(index), row); });
    m_list->onClickItem([this, channelAt](int index, eng::Component&) {
        if (!m_slid) m_events.selected(channelAt(index));
    });
}

void ChannelRows::refresh(const std::string& selected) {
    // Set before the count, since show() reads it to choose the page.
    m_selected = selected;
    m_list->setCount([this] { return std::ssize(m_model.getChList()); });
}

void ChannelRows::show(const Channel& channel, eng::Component& row) {
    Parts& parts = row.parts<Parts>();
    parts.channel = channel.id;
    parts.head.show(channel);
    showNewest(m_model.getNewestMsgByChId(channel.id), parts);
    // Selected wins over pinned.
    parts.page.select(channel.id == m_selected ? "selected" : channel.pinned() ? "pinned" : "plain");
    setRedDot(parts.face, game_data->reddotData->getRedotChatNewById(channel.id), {.right = 10});

    parts.top->setTitle(_(channel.pinned() ? "chat_cancel_top" : "chat_top"));
    parts.top->onClick([this, id = channel.id](eng::UiEvent& event) {
        event.stop();
        m_events.top(id);
    });
    parts.del->onClick([this, id = channel.id](eng::UiEvent& event) {
        event.stop();
        m_events.del(id);
    });
    const bool isGroup = CHAT_CONST::isCustomGroup(channel.id);
    parts.buttons->controller("c1").select(isGroup ? "group" : "own");
    // The face uncovers the buttons up to the end of the last one in use: del at 80 with a width
    // of 70 gives 150.
    parts.slideWidth = isGroup ? parts.del->x() + parts.del->width() : parts.top->x() + parts.top->width();
    // Set in both cases, so a row that showed the open channel before does not keep its shift.
    parts.slideTo(channel.id == m_open ? parts.slideWidth : 0);

    row.onTouchBegin([this, &parts] {
        m_slid = false;
        parts.slideStart = parts.place();
    });
    row.onTouchMove([this, &parts](eng::UiEvent& event) { slide(parts, event); });
    row.onTouchEnd([this, &parts] { release(parts); });
    row.onTouchCancel([this, &parts] { release(parts); });
}

void ChannelRows::showNewest(const Value& message, Parts& parts) {
    constexpr int EMOJI = 22;
    // Cleared first, because a channel without messages returns early and would keep the old
    // texts.
    parts.newest->setText("");
    parts.time->setText("");
    if (message.isNone()) return;
    const Value& said = message["msg"_k];
    const std::string content = said.text("content"_k);
    if (said.integer("type"_k) == CHAT_CONST::TYPE_SHARE)
        parts.newest->setText("[" + ChatData::readShare(content).text("title"_k, _("chat_msg_short_3")) +
                              "]");
    else
        parts.newest->setText(emojParse(truncatMenuMsg(content), EMOJI));
    parts.time->setText(showChatTime(said.num("ts"_k), time_util::serverTime()));
}

void ChannelRows::slide(Parts& parts, const eng::UiEvent& event) {
    const eng::Vec2 way = event.touch.point - event.touch.start;
    // Until the way has a direction the touch still counts as a tap.
    if (getDragDirection(way) == 0) return;
    m_slid = true;
    // Counted from the start of the touch, not from the last move: start 150 and way -60 give 90,
    // way -200 gives 0.
    parts.slideTo(std::clamp(parts.slideStart + way.x, 0.f, parts.slideWidth));
}

void ChannelRows::release(Parts& parts) {
    if (!m_slid) return;
    const bool opens = parts.place() > parts.slideWidth / 2;
    // A row that closes clears m_open only if it was the open one, so a short pull at another row
    // leaves that one open.
    if (opens)
        m_open = parts.channel;
    else if (m_open == parts.channel)
        m_open.clear();
    // Moves the other rows too, so that the one open before closes when a new one opens.
    m_list->eachRow([this](int, eng::Component& row) {
        const Parts& other = row.parts<Parts>();
        other.slideTo(other.channel == m_open ? other.slideWidth : 0);
    });
}

}  // namespace app::ui::chat
