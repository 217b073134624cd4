#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "app/game_context.h"

namespace app {

// Sends the messages of the push channel, and keeps what the chat remembers apart from the messages
// themselves: who was spoken to last, which talks have news, which channels are pinned. Those outlive the
// run, each player has their own.
class GameChat {
  public:
    // False: it waits for the channel, or the message is a wrong one. Screens send through ProtoMgr.
    bool sendMsg(int protoId, const Value& message);
    // Asks the server for a talk's messages, once a connection.
    void pullHistory(const Value& talk);
    void clearPullHistoryMapWhenClose() { pullHistoryMap.clear(); }
    void channelOpened();  // asks for what was missed

    // The talk that a message belongs to: its channel or group, or for one to this very player its sender.
    struct Talk {
        std::string key;
        bool isPrivate;
    };
    Talk getChid(const Value& to, const Value& fr = {}) const;

    void appendMsg(const Value& message);
    void setHistroyMsgs(const Value& chid, const Value& messages);

    void initCacheData();  // from the device

    // --- talks with messages not read yet
    // With the message that brings the news, a talk with one player makes them a recent contact.
    void setNewPrivateMessage(const Value& talk, bool isNew, const Value& message = {});
    void clearNewPrivateMessage();
    bool hasNewPrivateMessageByUid(const Value& talk) const {
        return privateHasNewMessages.boolean(talk.text());
    }
    bool hasNewPrivateMessage() const;
    // Forgets those of talks that can't be opened any more.
    void keepNewsOf(const std::function<bool(std::string_view talk)>& opens);

    // --- recent contacts, the latest first: groups, {group_id …}, and players, {user {uid …}}
    void insertConcat(const Value& contact);
    void delConcat(const Value& id);  // of the group or player
    const Value& getConcatList() const { return concatList; }
    void clearCachedConcat();

    // --- pinned channels: channel id → place from 1, -1 for one that is not pinned
    void cacheChListTop(const Value& places);
    Value getCacheChListTop() const;

    // --- who is online, as far as the server has told
    void setOnlineStatus(const Value& uid, const Value& status) { onelineUidMap.set(uid.text(), status); }
    int getOnlineStatus(const Value& uid) const { return onelineUidMap.integer(uid.text()); }

    // --- ready-made messages, for screens to come
    void sendTemplateMsg(const Value& templateId, const Value& channel, const Value& arguments);
    static std::string getAudioCacheDir();  // of voice messages

  private:
    std::set<std::string> pullHistoryMap;
    Value concatList = Value::list();
    Value privateHasNewMessages = Value::map();
    Value onelineUidMap = Value::map();
};

}  // namespace app
