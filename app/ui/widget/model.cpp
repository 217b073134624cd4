/*
 * Gathers from the game data what the HUD shows of chat and scouts. The list of channels is built
 * on entering and kept; messages and scout states are read afresh at each call.
 */
#include "app/ui/widget/model.h"

#include <algorithm>

#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/queue_data.h"

namespace app::ui::widget {

void Model::updateChannels() {
    m_channels = {CHAT_CONST::CH_PUB};
    // The guild's channel goes in front, and chatMessages() keeps this order.
    if (game_data->hasGuild()) m_channels.insert(m_channels.begin(), CHAT_CONST::CH_BP);
}

bool Model::showsChannel(const std::string& channel) const {
    return std::ranges::find(m_channels, channel) != m_channels.end();
}

std::vector<Value> Model::chatMessages() const {
    std::vector<Value> messages;
    for (const std::string& channel : m_channels)
        messages.push_back(game_data->chatData->getShortMsgs(channel));
    return messages;
}

std::vector<int> Model::scoutStates() const {
    std::vector<int> states;
    // Scouts of status 0 are left out, so places in the result are not places in the queue: 1, 0,
    // 2 gives {1, 2}.
    for (const Value& scout : game_data->getQueueData().getExploreQueue().items())
        if (const auto state = scout.integer("status"_k); state != 0)
            states.push_back(static_cast<int>(state));
    return states;
}

}  // namespace app::ui::widget
