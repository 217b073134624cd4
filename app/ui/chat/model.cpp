/*
 * Keeps the channel list in step with the chat service and prepares messages for display. The
 * answer to "chat_group_list" enters through take(), which builds the channels that the other
 * methods search and change. Pins and contacts are also passed on to game_chat, while messages are
 * read from game_data.
 */
#include "app/ui/chat/model.h"

#include "app/services/game_chat.h"
#include "app/utils/chat_const.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"

namespace app::ui::chat {

void Model::take(const Value& answer) {
    m_channels.build(answer, game_chat->getCacheChListTop());
    // The filter asks m_channels, so the list must be built first.
    game_chat->keepNewsOf([this](std::string_view talk) { return m_channels.find(talk) >= 0; });
}

std::string Model::getDefaultChannelID() const {
    return params()["user"_k].isMap() ? CHAT_CONST::CH_PRIVATE : params().text("ch"_k, CHAT_CONST::CH_PUB);
}

void Model::topCh(int position) {
    m_channels.pin(position);
    game_chat->cacheChListTop(m_channels.places());
}

void Model::cancelTop(int position) {
    m_channels.unpin(position);
    game_chat->cacheChListTop(m_channels.places());
}

// A refused group returns early: it is not stored as a contact and no history is fetched.
int Model::addConcat(const Value& group) {
    const int position = m_channels.add(group);
    if (position < 0) return position;
    game_chat->insertConcat(group);
    pullChatHistory(group.text("group_id"_k));
    return position;
}

int Model::delConcat(const Value& groupId) {
    game_chat->delConcat(groupId);
    return m_channels.remove(groupId.text());
}

void Model::pullChatHistory(const std::string& id) const { game_chat->pullHistory(id); }

std::vector<Value> Model::getMsgsByChId(std::string_view ch) const {
    constexpr double SILENCE = 600;
    std::vector<Value> rows;
    double last = 0;
    for (const Value& message : game_data->chatData->getMsgsByChId(ch).items()) {
        const double ts = message["msg"_k].num("ts"_k);
        // Times 1000, 1600 and 2201 give one time row, before the third message: 600 is not yet a
        // silence, 601 is. The first message never gets one.
        if (!rows.empty() && ts - last > SILENCE)
            rows.push_back(Value::map({{"msgType", "time"}, {"ts", ts}}));
        rows.push_back(message);
        last = ts;
    }
    return rows;
}

const Value& Model::getNewestMsgByChId(std::string_view ch) const {
    const Value& messages = game_data->chatData->getMsgsByChId(ch);
    // The cast comes before the subtraction, so an empty channel asks for index -1 instead of a
    // huge unsigned number.
    return messages[static_cast<int>(messages.size()) - 1];
}

}  // namespace app::ui::chat
