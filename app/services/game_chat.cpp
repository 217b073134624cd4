/*
 * Keeps the chat's state between the push channel, the user's cache and the red dots. Incoming
 * messages go through appendMsg(), which finds their talk, stores them, marks private news and
 * tells the screens; outgoing ones leave through proto_mgr or sendMsg(). The recent contacts and
 * the marks of unread talks live in concatList and privateHasNewMessages. initCacheData() loads
 * both, and the methods that change them write them back, so a change made past these methods
 * would be lost at the next load.
 */
#include "app/services/game_chat.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/json_text.h"
#include "app/services/push/connect_mgr.h"
#include "app/utils/chat_const.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "app/vo/reddot_data.h"
#include "engine/base/context.h"
#include "engine/base/format.h"
#include "engine/store/files.h"

namespace app {

namespace {

// Stored text of another type than the fallback is dropped, so callers can rely on getting a list
// or a map as they asked.
Value cached(const char* key, Value fallback) {
    Value stored = readJsonText(game_data->cacheData->getUserCache(key), key);
    return stored.type() == fallback.type() ? stored : fallback;
}

// Groups have an id of their own; a contact without one is a player.
Value idOf(const Value& contact) {
    const Value& group = contact["group_id"_k];
    return group.isNone() ? contact["user"_k]["uid"_k] : group;
}

// Brings the short keys of a message's sender into the form of a contact, such as `lv` to `level`,
// so that idOf() finds the player's id under `user`.
Value playerContact(const Value& sender) {
    return Value::map({{"user", Value::map({{"uid", sender["uid"_k]},
                                            {"name", sender["name"_k]},
                                            {"level", sender["lv"_k]},
                                            {"cur_avatar", sender["ico"_k]},
                                            {"cur_avatar_frame", sender["frame"_k]}})}});
}

}  // namespace

// False means that nothing went out: either the message could not be written as a frame, or the
// connection did not take it.
bool GameChat::sendMsg(int protoId, const Value& message) {
    auto frame = connect_mgr->frames().write(protoId, message);
    if (!frame) {
        log::error("%s", {frame.error()});
        return false;
    }
    if (!connect_mgr->sendToServer(std::move(*frame))) return false;
    log::info("发送完成 wsMessage >>>>>>>> funcId:%s protoName:%s",
              {protoId, ProtoMgr::getFunction(protoId)->message});
    return true;
}

// A question that has to wait for the channel leaves no mark: the next connection forgets the old marks
// anyway, and asking twice does no harm.
void GameChat::pullHistory(const Value& talk) {
    if (pullHistoryMap.contains(talk.text()))
        return log::info("已获取过与uid:%s的聊天记录, 不需要重新获取", {talk});
    if (connect_mgr->isConnected()) pullHistoryMap.insert(talk.text());
    proto_mgr->send(NOBODY, proto::chat_history, Value::map({{"chid", talk}}));
}

// Asks for the shared channels only; the history of a single talk is fetched by pullHistory().
void GameChat::channelOpened() {
    proto_mgr->send(NOBODY, proto::chat_history, Value::map({{"chid", CHAT_CONST::CH_PUB}}));
    proto_mgr->send(NOBODY, proto::chat_history, Value::map({{"chid", CHAT_CONST::CH_BP}}));
    proto_mgr->send(NOBODY, proto::ga_sync_list);
}

void GameChat::initCacheData() {
    concatList = cached(ui_const::CACHE_KEY_RecentConcat, Value::list());
    privateHasNewMessages = cached(ui_const::CACHE_KEY_NewPMessage, Value::map());
    // Marks may be stored as false, so the value decides and not the presence of the key. The key
    // above the single dots is updated once, after all of them.
    for (const auto& [talk, isNew] : privateHasNewMessages.entries())
        if (isNew.boolean()) game_data->reddotData->setRedotChatNewById(talk.toText());
    game_data->reddotData->updateKey(ui_const::RD_CHAT_NEW);
}

// --- messages

GameChat::Talk GameChat::getChid(const Value& to, const Value& fr) const {
    if (!CHAT_CONST::isCustomGroup(to.text())) return {to.text(), false};
    return {isMe(to) ? fr.text() : to.text(), true};
}

void GameChat::appendMsg(const Value& message) {
    auto [key, isPrivate] = getChid(message["to"_k], message["fr"_k]);
    // Stored before it is announced, so a screen that hears of it finds it in the chat data. The
    // player's own messages are no news.
    game_data->chatData->addMsg(key, message);
    if (isPrivate && !isMe(message["fr"_k])) setNewPrivateMessage(key, true, message);
    rootController->announce("RecvText"_k,
                             Value::map({{"ch", key}, {"message", message}, {"isPrivate", isPrivate}}));
}

void GameChat::setHistroyMsgs(const Value& chid, const Value& messages) {
    const std::string key = getChid(chid).key;
    game_data->chatData->setHistoryMsgs(key, messages);
    rootController->announce("RecvHistory"_k, key);
}

// --- news

void GameChat::setNewPrivateMessage(const Value& talk, bool isNew, const Value& message) {
    // A read talk stays in the map as false; hasNewPrivateMessage() therefore looks at the values,
    // not at the size.
    privateHasNewMessages.set(talk.text(), isNew);
    const Value& sender = message["usr"_k];
    // Only when the sender is the other side of the talk; a group's message must not put its
    // writer among the contacts.
    if (eng::sameId(sender["uid"_k], talk)) insertConcat(playerContact(sender));
    game_data->cacheData->setUserCache(ui_const::CACHE_KEY_NewPMessage, privateHasNewMessages);
}

void GameChat::clearNewPrivateMessage() {
    privateHasNewMessages.clear();
    game_data->cacheData->setUserCache(ui_const::CACHE_KEY_NewPMessage, privateHasNewMessages);
}

bool GameChat::hasNewPrivateMessage() const {
    return std::ranges::any_of(privateHasNewMessages.entries(),
                               [](const Value::Entry& talk) { return talk.value.boolean(); });
}

// Drops the marks of talks that `opens` refuses, read or unread, and clears their red dots.
void GameChat::keepNewsOf(const std::function<bool(std::string_view talk)>& opens) {
    Value kept = Value::map();
    for (const auto& [key, isNew] : privateHasNewMessages.entries()) {
        const std::string talk = key.toText();
        if (opens(talk))
            kept.set(talk, isNew);
        else
            game_data->reddotData->clearRedotChatNewById(talk);
    }
    // `kept` holds nothing but entries of the old map, so an equal size means that none was
    // dropped and nothing needs saving.
    if (kept.size() == privateHasNewMessages.size()) return;
    privateHasNewMessages = kept;
    game_data->cacheData->setUserCache(ui_const::CACHE_KEY_NewPMessage, kept);
    game_data->reddotData->updateKey(ui_const::RD_CHAT_NEW);
}

// --- contacts

void GameChat::insertConcat(const Value& contact) {
    // The contact moves to the front and its older entry goes: C put into A, B, C gives C, A, B.
    // The new record wins, so a changed name or level is taken over.
    Value contacts = Value::list({contact});
    for (const Value& known : concatList.items())
        if (!eng::sameId(idOf(known), idOf(contact))) contacts.push(known);
    concatList = contacts;
    game_data->cacheData->setUserCache(ui_const::CACHE_KEY_RecentConcat, concatList);
}

void GameChat::delConcat(const Value& id) {
    Value others = Value::list();
    for (const Value& known : concatList.items())
        if (!eng::sameId(idOf(known), id)) others.push(known);
    // An id that is no contact ends here, before a mark would be made for it below.
    if (others.size() == concatList.size()) return;
    concatList = others;
    setNewPrivateMessage(id, false);
    // With the last contact gone, the marks are emptied altogether, the one just set to false
    // included.
    if (concatList.empty()) clearNewPrivateMessage();
    game_data->cacheData->setUserCache(ui_const::CACHE_KEY_RecentConcat, concatList);
}

// Empties the stored copy alone; concatList stays, and the next change to it writes it back.
void GameChat::clearCachedConcat() {
    game_data->cacheData->setUserCache(ui_const::CACHE_KEY_RecentConcat, "");
}

void GameChat::cacheChListTop(const Value& places) {
    game_data->cacheData->setUserCache(ui_const::CACHE_KEY_CH_LIST, places);
}

Value GameChat::getCacheChListTop() const { return cached(ui_const::CACHE_KEY_CH_LIST, Value::map()); }

// --- ready-made messages

void GameChat::sendTemplateMsg(const Value& templateId, const Value& channel, const Value& arguments) {
    if (!connect_mgr->isConnected()) return addMoveTips(_("chat_unconnected"));
    const std::string id = templateId.text();
    std::string content;
    if (id == "1")
        content = eng::formatText(_("chat_tpl_msg_" + id), arguments.items());
    else if (id == ui_const::CHAT_TPL_SOUL_INVITE)  // boss, battle, player, description
        content = arguments[3].text() + "||" + arguments[0].text() + "," + arguments[1].text();
    else if (id == ui_const::CHAT_TPL_FASHION_SHARE)
        content = arguments[0].text();
    proto_mgr->send(NOBODY, proto::chat_chat,
                    Value::map({{"to", channel}, {"msg", msg_obj(CHAT_CONST::TYPE_TEXT, content, id)}}));
}

// Ends in a slash, so a file name can be appended directly; the writable path must end in one as
// well.
std::string GameChat::getAudioCacheDir() { return eng::context().files->writable().path() + "audiotemp/"; }

}  // namespace app
