/*
 * Joins the chat screen to the server. The constructor binds events to handlers, onCreate() pulls
 * the histories and onEnter() picks the first channel. Typed text goes through send() to
 * sendTextMessage(), and what others or the player said comes in by received(). Group requests
 * change the model in their answer and turn the view after that. Events carry channel ids, and
 * handlers look up the position when they need it, since pins and removals move it.
 */
#include "app/ui/chat/control.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/game_chat.h"
#include "app/services/push/connect_mgr.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/chat/gm_test_api.h"
#include "app/ui/chat/message_text.h"
#include "app/utils/chat_const.h"
#include "app/utils/event_mgr.h"
#include "app/utils/game_sound.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "app/vo/player.h"
#include "engine/base/text.h"

namespace app::ui::chat {

Control::Control() {
    on("SendMsg"_k, [this](const Value& typed) { send(typed.text()); });
    on("voice"_k, [] { addMoveTips(_("chat_send_voice_err")); });  // there is no recorder
    on("LookAtUser"_k, &Control::lookAt);
    onTab("TurnTo"_k, [this](const Value& channel) {
        const int position = model().getIndexOfChannID(channel.text());
        // An id that is not in the list gives -1 and leaves the view where it is.
        if (position >= 0) view().changeToSysChannByIndex(position);
    });
    on("RecvText"_k, &Control::received);
    for (Key changed : {"RecvHistory"_k, Key(UI_EVENT::NEW_DAY)})  // what was said today was said yesterday
        on(changed, [this] {
            view().updateMessage();
            view().refreshChList();
        });
    once("RecvHistory"_k);
    keepNewest("RecvText"_k, "ch"_k);
    on("ChangeToPrivate"_k, &Control::speakTo);
    on("myFriend"_k, [] { rootController->openView("friend.my_friend"); });
    on("addFriend"_k, [] { rootController->openView("friend.my_friend", Value::map({{"page", 2}})); });
    on("top"_k, [this](const Value& channel) {
        const int position = model().getIndexOfChannID(channel.text());
        if (position < 0) return;
        // One event serves both ways; the present state decides between pinning and unpinning.
        const bool pinned = model().getChList()[position].pinned();
        pinned ? model().cancelTop(position) : model().topCh(position);
        view().refreshChList();
    });
    on("delGroup"_k, &Control::leaveGroup);
    for (Key changed : {Key(ui_const::EVENT_GUILD_CHANGED), "outdated"_k})
        on(changed, [this] {
            // The view is called in the answer, after the model has taken the new list, so it does
            // not work on the old one.
            model().getNetData("chat_group_list", {}, [this](const Value& answer) {
                model().take(answer);
                view().keepChannel();
            });
        });
    on("SkipToMine"_k, &Control::goToBlock);
    on("FightReport"_k, [](const Value& shared) {
        // Merged into a fresh map, so that the sharer's name is not written into the shared mail
        // itself.
        Value report = Value::map();
        report.merge(shared["mail"_k]);
        report.set("sharer"_k, shared["sender"_k].text("name"_k));
        rootController->openView("mail.share_fight_report", report);
    });
}

void Control::onCreate() {
    const auto pullHistories = [this] {
        for (const Channel& channel : model().getChList()) model().pullChatHistory(channel.id);
    };
    pullHistories();
    // What was said while the connection was down may have been missed, so each new connection
    // pulls again.
    on(UI_EVENT::WS_CONNECT_SUCCESS, pullHistories);
}

void Control::onEnter() {
    // Pairs with resumeBGM() in onDestroy().
    game_sound->stopGroup(GameSound::Group::Bg);
    const std::string channel = model().getDefaultChannelID();
    // Here only the user is known, not a channel id: speakTo() gets the group from the server and
    // turns to it in the answer.
    if (channel == CHAT_CONST::CH_PRIVATE) return speakTo(model().params()["user"_k]);
    // An unknown channel gives -1, which becomes 0, the first in the list.
    view().changeToSysChannByIndex(std::max(0, model().getIndexOfChannID(channel)));
}

void Control::onDestroy() { game_sound->resumeBGM(); }

// --- sending

void Control::send(std::string_view typed) {
    const std::string text = sentText(eng::trim(typed));
    if (text.empty()) return;
    // On this channel the text is a command and goes no further, so it needs no connection check.
    if (view().getCurChannel() == CHAT_CONST::CH_GM) return GM_test_api::execCommand(text);
    sendTextMessage(text);
}

// The message shows when the server sends it back. What could not be sent stays in the input.
void Control::sendTextMessage(const std::string& text) {
    if (!connect_mgr->isConnected()) {
        // Only starts to connect; the text is not queued, and the player has to send it again.
        connect_mgr->connect();
        return addMoveTips(_("chat_unconnected"));
    }
    if (view().getCurChannel().empty()) return addMoveTips(_("private_no_target"));
    view().clearInput();
    // Of nobody: the same words again are no second press.
    proto_mgr->send(
        NOBODY, proto::chat_chat,
        Value::map({{"to", view().getCurChannel()}, {"msg", msg_obj(CHAT_CONST::TYPE_TEXT, text)}}));
}

void Control::testAppendMsg(const Value& record) {
    game_chat->appendMsg(record);
    view().clearInput();
}

Value Control::testNewMessage(std::string_view content, std::string_view ch) {
    // Name, vip, frame and level are those of the player now; the picture and the job are fixed.
    const Value& status = game_data->getUserStatusData();
    const Value uid = game_data->player->getUid();
    return Value::map({{"to", ch},
                       {"fr", uid},
                       {"msg", msg_obj(CHAT_CONST::TYPE_TEXT, content)},
                       {"usr", Value::map({{"uid", uid},
                                           {"name", status["nickname"_k]},
                                           {"vip", status["vip"_k]["level"_k]},
                                           {"frame", status["icon_frame"_k]},
                                           {"lv", status["level"_k]},
                                           {"ico", ""},
                                           {"job", 1}})}});
}

void Control::received(const Value& news) {
    const std::string ch = news.text("ch"_k);
    // The list may not hold this group yet, so a small record with its id and the sender's name as
    // title goes to the model before the view draws the list.
    if (CHAT_CONST::isCustomGroup(ch))
        model().addConcat(
            Value::map({{"group_id", ch}, {"group_name", news["message"_k]["usr"_k].text("name"_k)}}));
    view().updateMessage(ch);
    view().refreshChList();
}

// --- private chats and groups

void Control::creatGroup(const Value& ids, std::function<void(const Value& group)> callback) {
    model().getNetData("chat_create_group", Value::map({{"role_ids", ids}}), std::move(callback));
}

void Control::speakTo(const Value& player) {
    // `before` is taken when the request goes out, so a player who has changed channel by the time
    // of the answer is not pulled away.
    creatGroup(Value::list({player["uid"_k]}), [this, before = view().getCurChannel()](const Value& group) {
        model().addConcat(group);
        // A chat that comes back has turned to where the player was.
        if (view().getCurChannel() == before) updateMsg("TurnTo"_k, group["group_id"_k]);
    });
}

void Control::leaveGroup(const Value& groupId) {
    model().getNetData("chat_unfollow_group", Value::map({{"group_id", groupId}}),
                       [this, groupId](const Value&) {
                           // The channel leaves the list only once the server has answered. The
                           // view then turns to the one above: from position 4 to 3, while 0 stays
                           // 0 and shows the channel that moved up.
                           const int position = model().delConcat(groupId);
                           if (position >= 0) view().changeToSysChannByIndex(std::max(0, position - 1));
                       });
}

// --- ways out

void Control::lookAt(const Value& sender) {
    if (isMe(sender["uid"_k]))
        rootController->openView("profile");
    else
        rootController->openView("friend.my_friend", Value::map({{"usr", sender}}));
}

void Control::goToBlock(const Value& block) {
    closeView();
    // A mine screen that is there already only moves to the block; a new one gets the block as its
    // map_id.
    if (rootController->hasChild("mine"))
        updateMsg(Key(ui_const::MSG_WILD::MOVE_TO_SLOT), block, "mine");
    else
        openView("mine", Value::map({{"map_id", block}}));
}

}  // namespace app::ui::chat
