/*
 * Loads the player's state as a chain of requests: start asks for the first key, answered stores
 * what came and has downloadDataByKey ask for the next, and past the last key the end callback
 * learns whether all of them succeeded. It also puts together the player record for a login SDK.
 */
#include "app/services/game_data_download.h"

#include <array>

#include "app/services/network_wrap.h"
#include "app/utils/build_settings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"
#include "app/vo/user_account.h"
#include "engine/codec/json.h"

namespace app {

namespace {

// The order counts: answered takes index 0 for the cards and any other for the red dots, so a new
// key needs a branch there.
constexpr std::array KEYS{"cards_open", "red_dot"};

}  // namespace

void GameDataDownload::start(std::function<void(bool)> endCallFunc) {
    m_end = std::move(endCallFunc);
    m_complete = true;
    downloadDataByKey(0);
}

void GameDataDownload::downloadDataByKey(std::size_t index) {
    if (index == KEYS.size()) {
        // m_end is emptied before the call, so the callback may call start again without its new
        // function being wiped.
        if (m_end) std::exchange(m_end, {})(m_complete);
        return;
    }
    network_wrap->sendHttpRequest(m_life.alive(), std::make_shared<NetParams>(KEYS[index]),
                                  [this, index](const std::string& body) { answered(index, body); });
}

// A failed key does not hold up the next one.
void GameDataDownload::answered(std::size_t index, const std::string& body) {
    const auto answer = eng::parseJson(body, KEYS[index]);
    // A missing status counts as a failure: the default is -1, and only 0 passes.
    if (!answer || answer->num("status"_k, -1) != 0)
        m_complete = false;
    else if (index == 0)
        game_data->player->updateCardsOpen((*answer)["data"_k]);
    else
        game_data->reddotData->updateRedDotStatus((*answer)["data"_k]["red_dot"_k]);
    downloadDataByKey(index + 1);
}

Value GameDataDownload::sendInfotoPlatform() {
    const Value& server = game_data->account->getCurrentServer();
    const Value& status = game_data->getUserStatusData();
    const auto& config = build_settings().GAME_CONFIG;
    return Value::map({{"serverID", server["server_id"_k]},
                       {"serverName", server["name"_k]},
                       {"userName", status["show_name"_k]},
                       {"userId", status.text("uid"_k)},
                       {"userLevel", status.integer("level"_k, 1)},
                       {"sdkToken", config.sdkToken.reveal()},
                       {"sdkuserid", config.sdkUserid},
                       {"username", config.sdkUsername}});
}

}  // namespace app
