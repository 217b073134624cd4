/*
 * Runs the main chat window: the channel list, the messages of the selected channel and the input
 * bar, each handled by a helper object that the view creates once. What the player does in them
 * comes back through callbacks and is posted to the control, which can answer by calling the
 * public methods here. The selected id in m_channel ties it together: messages, read marks and the
 * highlighted row follow it. Selecting a channel stores the id first, then shows its messages,
 * clears its marks and redraws the list with the count of unread channels. The window has a wide
 * and a narrow state, kept in the user's cache.
 */
#include "app/ui/chat/view.h"

#include <cmath>
#include <numbers>

#include "app/services/game_chat.h"
#include "app/ui/chat/control.h"
#include "app/utils/chat_const.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"

namespace app::ui::chat {

// Steepness is limited to 15 degrees, whose tangent is about 0.268. A way of (100, 20) gives 1,
// because 20 is below 26.8; (100, 30) gives 0, and so does a way shorter than 20 in whatever
// direction, which also covers a plain tap.
int getDragDirection(eng::Vec2 way) {
    constexpr float SHORTEST = 20;
    static const float steepest = std::tan(15 * std::numbers::pi_v<float> / 180);
    if (way.length() < SHORTEST || std::abs(way.y) > std::abs(way.x) * steepest) return 0;
    return way.x > 0 ? 1 : -1;
}

void View::onCreate() {
    m_window = get<eng::Component>("chat_win");
    m_newMsgNum = m_window->get<eng::Component>("newMsgNum");
    setAutoClose(m_window);
    m_window->get<eng::Widget>("btnClose")->onClick([this] { close(); });
    m_window->get<eng::Widget>("btnChExpand")->onClick([this] { changeChExpand(); });

    // The helpers are created before showExpand and onEnter run, as refreshChList and focus go
    // straight through these pointers without a test for null.
    m_channels = std::make_unique<ChannelRows>(
        m_window->get<eng::List>("chList"), model(),
        ChannelRows::Events{.selected = [this](const Channel& channel) { post("TurnTo"_k, channel.id); },
                            .top = [this](const std::string& id) { post("top"_k, id); },
                            .del = [this](const std::string& id) { post("delGroup"_k, id); }});

    auto messages = m_window->get<eng::List>("msg_list");
    m_messages = std::make_unique<MessageRows>(
        messages,
        MessageRows::Events{.lookAt = [this](const Value& sender) { post("LookAtUser"_k, sender); },
                            .position = [this](const Value& block) { post("SkipToMine"_k, block); },
                            .report =
                                [this](const Value& mail, const Value& sender) {
                                    post("FightReport"_k, Value::map({{"mail", mail}, {"sender", sender}}));
                                }});
    messages->onTouchEnd([this](eng::UiEvent& event) {
        // A wide window changes on a drag to the right, a narrow one on a drag to the left; a drag
        // the other way, or a mostly vertical one that scrolls the list, does nothing.
        if (getDragDirection(event.touch.point - event.touch.start) == (m_expanded ? 1 : -1))
            changeChExpand();
    });

    // The messages end where the input begins.
    const float gap = m_window->get<eng::Widget>("inputCom")->y() - messages->y() - messages->height();
    // The gap was measured above, before the bar could move. With the list at 100, 800 high, and
    // the input at 910 it is 10; when the bar rises to 600 the list becomes 600 - 10 - 100 = 490
    // high. Scrolling to the end then keeps the latest messages in sight.
    m_input = std::make_unique<InputBar>(
        m_window->get<eng::Component>("inputCom"), m_window->get<eng::Widget>("btnEmojMask"),
        InputBar::Events{
            .send = [this](const std::string& text) { post("SendMsg"_k, text); },
            .voice = [this] { post("voice"_k); },
            .moved =
                [this, gap, list = messages.get()] {
                    list->setHeight(m_input->top() - gap - list->y());
                    m_messages->toEnd();
                },
            .after = [this](double seconds, std::function<void()> call) { control().after(seconds, call); }});
    getRootView()->onTouchBegin([this] { m_input->touchedScreen(); });

    // Only a stored "-1" means narrow, so a player who has never changed the width starts with the
    // wide window.
    m_expanded = game_data->cacheData->getUserCache(ui_const::CK_CHAT_EXPAND_STATUS) != "-1";
    u_view->transition(m_expanded ? "t0" : "t1").play();
    showExpand();
}

void View::onEnter() {
    adaptComponent(*m_window);
    // The helper widget's x is read after the window has been adapted. If it is above 0, the
    // window grows by that much and the mask moves to its edge, half a unit further.
    if (const float inset = m_window->get<eng::Widget>("AdaptAuxL")->x(); inset > 0) {
        get<eng::Widget>("adaptMask")->setX(inset + 0.5f);
        m_window->setWidth(m_window->width() + inset);
    }
    refreshChList();
    setUpFriendMenu();
    m_input->focus();
}

void View::setUpFriendMenu() {
    auto button = m_window->get<eng::Widget>("friendOp");
    game_data->reddotData->registerButtonWithKey(button, ui_const::RD_FRIEND_REQUEST, {},
                                                 {.right = 35, .top = 15});
    // The handlers capture raw pointers: a counted reference to the button inside the button's own
    // handler would keep it alive for good. The menu is made anew for each click, so its entry is
    // registered for the red dot each time.
    button->onClick([this, button = button.get()] {
        auto menu = createObject("Chat", "com_friend_menu_pop");
        auto friends = menu->get<eng::Widget>("myFriend");
        game_data->reddotData->registerButtonWithKey(friends, ui_const::RD_FRIEND_REQUEST, {}, {.right = 10});
        auto choose = [this, menu = menu.get()](Key msg) {
            return [this, menu, msg] {
                // The popup is closed before the message is posted, so that it does not stay over
                // whatever the control opens next.
                menu->root()->hidePopups();
                post(msg);
            };
        };
        friends->onClick(choose("myFriend"_k));
        menu->get<eng::Widget>("addFriend")->onClick(choose("addFriend"_k));
        button->root()->showPopup(menu, *button, eng::UiRoot::Side::Below);
    });
}

// The opening animation runs in reverse, and MSG_CLOSE is posted only when it has ended. The state
// is read now, so a window widened since it opened leaves the wide way.
void View::close() {
    u_view->transition(m_expanded ? "t0" : "t1").playBackwards([this] { post(MSG_CLOSE); });
}

// --- channels and messages

void View::changeToSysChannByIndex(int position) { setSelectedChData(model().getChList().at(position)); }

void View::keepChannel() {
    if (m_channel.empty()) return refreshChList();  // the player is about to speak to somebody alone
    const int position = model().getIndexOfChannID(m_channel);
    if (position < 0) clearInput();  // it was meant for others
    // A position of -1 becomes 0, the first channel. The lookup by at() throws on an empty list,
    // so at least one channel must be there.
    changeToSysChannByIndex(std::max(0, position));
}

void View::setSelectedChData(const Channel& channel) {
    m_window->get<eng::Text>("lbAimName")->setText(channel.title);
    // The exchange stores the new id and hands back the old one. It has to happen before
    // updateMessage, which reads m_channel. Choosing the same channel again neither rebuilds the
    // messages nor moves the scroll position.
    if (std::exchange(m_channel, channel.id) != channel.id) {
        updateMessage();
        m_messages->toEnd();
    }
    // The marks go before the list is redrawn, otherwise the channel just opened would still count
    // as unread.
    markRead();
    refreshChList();
}

// The channel's own marks are cleared first and the shared key is updated last, so that it
// reflects the new state.
void View::markRead() const {
    if (game_chat->hasNewPrivateMessageByUid(m_channel)) game_chat->setNewPrivateMessage(m_channel, false);
    game_data->reddotData->clearRedotChatNewById(m_channel);
    game_data->reddotData->updateKey(ui_const::RD_CHAT_NEW);
}

void View::refreshChList() {
    m_channels->refresh(m_channel);
    setNewMsg();
}

void View::updateMessage(std::string_view ch) {
    if (m_channel.empty() || (!ch.empty() && ch != m_channel)) return;
    m_messages->show(model().getMsgsByChId(m_channel), m_channel != CHAT_CONST::CH_BP);
    // Messages that arrive in the open channel are on screen at once and therefore count as read.
    markRead();
}

// --- the window's width

void View::changeChExpand() {
    m_expanded = !m_expanded;
    // One animation serves both ways: forwards to narrow the window, backwards to widen it. The
    // flag has already been flipped here, so it names the new state.
    u_view->transition("t2").play({}, {.backwards = m_expanded});
    showExpand();
    game_data->cacheData->setUserCache(ui_const::CK_CHAT_EXPAND_STATUS, m_expanded ? 1 : -1);
}

void View::showExpand() const {
    m_window->get<eng::Widget>("btnChExpand/n0")->setScale(m_expanded ? -1 : 1, 1);
    setNewMsg();
}

// On how many channels there are messages that the player has not seen.
void View::setNewMsg() const {
    // Channels are counted, not messages: ten unread messages in one channel add 1.
    const auto count = std::ranges::count_if(model().getChList(), [](const Channel& channel) {
        return game_data->reddotData->getRedotChatNewById(channel.id);
    });
    const std::string number = std::to_string(count);
    m_newMsgNum->setVisible(count > 0);
    m_newMsgNum->setTitle(number);
    m_newMsgNum->controller("c1").select(m_expanded ? 1 : 0);
    // The background depends on the number of digits. In the wide window 7 channels take the
    // picture ending in "1_1" and 12 the one ending in "1_2"; the narrow window uses "2_1" and
    // "2_2".
    const char* ground = m_expanded ? "ui://Chat/chat_newmsg_num_di_1_" : "ui://Chat/chat_newmsg_num_di_2_";
    m_newMsgNum->get<eng::Picture>(m_expanded ? "red" : "gray")
        ->setUrl(ground + std::to_string(number.size()));
}

Screen screen() { return screenOf<Model, Control, View>({.package = "Chat", .component = "Main"}); }

}  // namespace app::ui::chat
