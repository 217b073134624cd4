/*
 * Follows one battle at a time: asking for its team list makes it the watched battle, and its id
 * in uiData then decides which incoming messages still count.
 */
#include "app/frame/root_controller.h"
#include "app/services/game_chat.h"
#include "app/services/push/services.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/ui_data.h"

namespace app {

void BattleService::team_list_c2s(const Value& message, Answered callback) {
    // Set before the request goes out, because team_list_s2c() compares the answer with this id.
    game_data->uiData->setWatchBattleId(message.text("battle_id"_k));
    m_watcher = std::move(callback);
    game_chat->sendMsg(proto::battle_team_list, message);
}

void BattleService::team_list_s2c(const Value& message) {
    log::dump("team_list_s2c", message);
    const std::string battle = message.text("battle_id"_k);
    if (!battle.empty() && battle != game_data->uiData->getWatchBattleId()) return;  // left since
    // The callback stays in place, so a further list for the same battle reaches it too.
    if (m_watcher) m_watcher(message);
}

void BattleService::sync_info_s2c(const Value& message) {
    const std::string& watched = game_data->uiData->getWatchBattleId();
    if (message.text("battle_id"_k) == watched)
        return rootController->announce(ui_const::MSG_GA::BATTLE_LOG_SYNC, message);
    log::info("sync error data.battle_id::%s watching i:%s", {message["battle_id"_k], watched});
}

}  // namespace app
