/*
 * Moves chat lines and histories between the push channel and game_chat, which holds the messages.
 * An incoming private message also sets a red dot.
 */
#include "app/services/game_chat.h"
#include "app/services/push/services.h"
#include "app/utils/game_sound.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"

namespace app {

void ChatService::chat_c2s(const Value& message) {
    log::info("chat_c2s ======>>> 2001");
    // Built afresh from two fields of the request, so the sender is the player's own uid whatever
    // the caller put in.
    game_chat->sendMsg(proto::chat_chat, Value::map({{"to", message["to"_k]},
                                                     {"msg", message["msg"_k]},
                                                     {"fr", game_data->player->getUid()}}));
    game_sound->playUISound("chat_msg_send");
}

void ChatService::chat_s2c(const Value& message) {
    const Value& to = message["to"_k];
    log::info("from:%s, to:%s", {message["fr"_k], to});
    if (to.text().empty()) return log::warning("a chat message without a channel was dropped");
    game_chat->appendMsg(message);
    const GameChat::Talk talk = game_chat->getChid(to, message["fr"_k]);
    // The message is already in the list here; only the red dot is skipped, for group talk and for
    // the player's own lines that come back.
    if (!talk.isPrivate || isMe(message["fr"_k])) return;
    game_data->reddotData->setRedotChatNewById(talk.key);  // where it is read, and the mark taken off
    game_data->reddotData->updateKey(ui_const::RD_CHAT_NEW);
}

void ChatService::history_c2s(const Value& message) {
    log::info("history_c2s =======>>> %s", {message["chid"_k]});
    game_chat->sendMsg(proto::chat_history, message);
}

void ChatService::history_s2c(const Value& message) {
    game_chat->setHistroyMsgs(message["chid"_k], message["msgs"_k]);
}

}  // namespace app
