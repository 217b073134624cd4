#pragma once

#include <string_view>
#include <vector>

#include "app/services/data_base.h"
#include "app/ui/chat/channels.h"

namespace app::ui::chat {

// What the player can speak on, and what was said there. Opened with `user`, a record with `uid`, for a
// private chat with that player, or with `ch`, a channel's id.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::vector<Channel>& getChList() const { return m_channels.list(); }
    void take(const Value& answer);  // of "chat_group_list"
    int getIndexOfChannID(std::string_view id) const { return m_channels.find(id); }
    std::string getDefaultChannelID() const;

    void topCh(int position);
    void cancelTop(int position);

    // A private chat or a group becomes a recent contact and a channel. Gives the position, or -1.
    int addConcat(const Value& group);
    int delConcat(const Value& groupId);  // gives the position that it had, or -1
    void pullChatHistory(const std::string& id) const;

    // The messages of a channel with a row {msgType: "time", ts} after every long silence.
    std::vector<Value> getMsgsByChId(std::string_view ch) const;
    const Value& getNewestMsgByChId(std::string_view ch) const;

  private:
    void onCreate() override { getData("chat_group_list"); }
    void onEnter() override { take(data()); }

    Channels m_channels;
};

}  // namespace app::ui::chat
