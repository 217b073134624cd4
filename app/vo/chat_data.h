#pragma once

#include <map>
#include <string>
#include <string_view>

#include "app/game_context.h"
#include "app/utils/chat_const.h"

namespace app {

// The chat's messages by talk (see GameChat::getChid), oldest first, and the records with which positions and
// fight reports are shared in the chat.
class ChatData {
  public:
    static constexpr std::size_t MOST_MESSAGES = 500;  // of a talk; the oldest go

    void addMsg(const std::string& talk, const Value& message);
    void setHistoryMsgs(const std::string& talk, const Value& messages);  // all of a talk, the newest first
    const Value& getMsgsByChId(const Value& talk) const;
    Value getShortMsgs(const Value& talk) const;  // the last three

    // `tileGID` is the block's tile on the map's layer of areas.
    Value getSharePositionInfo(const Value& blockID, const Value& tileGID, const Value& subID = {}) const;
    static void setSharePositionTargetName(Value position, const std::string& name);
    static Value getShareFightReportInfo(const Value& mail);
    // The record in the content of a share message, which another player wrote: what can't be read is empty.
    static Value readShare(const std::string& content);
    static std::string shareText(const Value& share);  // what is shared

  private:
    std::map<std::string, Value> arrMsgs;
};

// A chat message as this player sends it. A voice message sets `voicelen`, `voiceuri` and `voicename`.
Value msg_obj(int type = CHAT_CONST::TYPE_TEXT, std::string_view content = {}, std::string_view tpl = {});

}  // namespace app
