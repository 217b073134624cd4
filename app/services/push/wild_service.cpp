/*
 * Sends the requests of the world map and passes what the server tells of blocks, temples, scouts
 * and warnings to the game data and to those who listen for announcements. A request that wants an
 * answer leaves its callback in a field, and the _s2c method for the answer takes it out and calls
 * it. A later request of the same kind replaces the callback. Records of scouts and warnings
 * change only if server_news finds the message to be the newest for that id.
 */
#include "app/services/push/services.h"
#include "app/services/server_news.h"

#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"
#include "app/services/game_chat.h"
#include "app/services/game_guide_controller.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"
#include "app/vo/warning_data.h"
#include "app/vo/wild_data.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

namespace app {

using namespace ui_const;

namespace {

// Calls a kept callback once. It may ask for the next answer itself.
bool answer(Answered& kept, const Value& message) {
    // Emptied before the call: if the callback asks again, its new callback lands in the field and
    // is not wiped out afterwards.
    Answered callback = std::exchange(kept, {});
    if (callback) callback(message);
    // The local copy is still filled, so this tells whether somebody was waiting.
    return static_cast<bool>(callback);
}

}  // namespace

// --- inside a block

bool WildService::entered(Entering& asked, const Value& place, const Value& message) {
    // An answer that names no place is taken for the awaited one. If block 7 was asked for and a
    // late answer names block 5, this is false and the callback goes on waiting for 7.
    const bool names = place.isNone() || eng::sameId(place, asked.place);
    return names && answer(asked.callback, message);
}

void WildService::enter_block_c2s(const Value& message, Answered callback) {
    // Kept before the sending, so that the answer finds it.
    m_enteredBlock = {message["block_id"_k], std::move(callback)};
    game_chat->sendMsg(proto::wild_enter_block, message);
}

void WildService::block_data_s2c(const Value& message) {
    // The result doesn't matter here: block data is announced whether or not somebody waited for
    // it.
    entered(m_enteredBlock, message["wild_block_data"_k]["id"_k], message);
    rootController->announce(MSG_WILD::NORMAL, message);
}

void WildService::block_building_data_s2c(const Value& message) {
    rootController->announce(MSG_WILD::BUILDING, message);
}

void WildService::block_building_person_data_s2c(const Value& message) {
    rootController->announce(MSG_WILD::BUILDING_PERSON, message);
}

// --- inside a temple

void WildService::enter_temple_map_c2s(const Value& message, Answered callback) {
    m_enteredTemple = {message["temple_id"_k], std::move(callback)};
    game_chat->sendMsg(proto::wild_enter_temple_map, message);
}

void WildService::temple_map_data_s2c(const Value& message) {
    // Unlike a block, a temple is announced only if no callback took the message.
    if (!entered(m_enteredTemple, message["temple_map_data"_k]["tid"_k], message))
        rootController->announce(MSG_WILD::TEMPLE, message);
}

void WildService::sync_runes_status_s2c(const Value& message) {
    rootController->announce(MSG_WILD::SYNC_RUNES_STATUS, message);
}

// --- the map

void WildService::search_block_c2s(const Value& message) {
    // Kept for the answer, which search_block_data_s2c marks accordingly.
    m_searchesAlliance = message.has("guild_name"_k);
    game_chat->sendMsg(proto::wild_search_block, message);
}

void WildService::search_block_data_s2c(const Value& message) {
    Value found = message;
    // The mark serves one answer; another one without a new search goes out unmarked.
    if (std::exchange(m_searchesAlliance, false)) found.set("search_guild"_k, true);
    rootController->announce(MSG_WILD::SEARCH, found);
}

void WildService::map_world_c2s(const Value& message, Answered callback) {
    askForMap(proto::wild_map_world, message, std::move(callback));
}

void WildService::map_world_area_c2s(const Value& message, Answered callback) {
    askForMap(proto::wild_map_world_area, message, std::move(callback));
}

void WildService::askForMap(int protoId, const Value& message, Answered callback) {
    // Both map requests share this callback, as the same message answers both, so the later
    // request takes over.
    m_gotMap = std::move(callback);
    m_askedForMap = eng::context().clock->monotonic();
    game_chat->sendMsg(protoId, message);
}

void WildService::map_world_s2c(const Value& message) {
    // Comes before the callback, which can then read the new map from wildData.
    game_data->wildData->updateWildData(message);
    const double seconds = eng::context().clock->monotonic() - m_askedForMap;
    // The time is taken before the callback runs, so its own work is not counted. Without a
    // waiting callback the message answers no request, and the time would mean nothing.
    if (answer(m_gotMap, message)) log::info("4020或4025请求耗时::%s", {seconds});
}

void WildService::map_world_map_data_s2c(const Value& message) {
    Value record = message["map_res_block"_k];
    if (record.isNone() && message.has("map_res_other"_k)) {
        record = message["map_res_other"_k];
        // This kind of record carries its id as tid, while syncWildBlockData is given records with
        // an id.
        record.set("id"_k, record["tid"_k]);
    }
    game_data->wildData->syncWildBlockData(record);
}

void WildService::map_world_guild_data_s2c(const Value& message) {
    log::info("4024 同步联盟数据");
    game_data->wildData->syncWildBlockData(message["map_res_block_guild_data"_k]);
}

// --- scouts and warnings

void WildService::sync_explore_world_map_s2c(const Value& message) {
    constexpr int GUIDE_SCOUT = 3206, GUIDE_TEAM = 32, GUIDE_SCOUT_SENT = 3208;
    server_news->pushed();
    // Asked for each scout by its id, so news of one doesn't hold back another. The announcement
    // below goes out even if the record is left alone.
    if (server_news->isNewest("scout", message.text("id"_k)))
        game_data->getQueueData().updateExploreData(message);
    // Only a tutorial that stands at this very step is moved on.
    if (game_guide_controller->getGuideId() == GUIDE_SCOUT)
        game_guide_controller->setGuideId(GUIDE_TEAM, GUIDE_SCOUT_SENT);
    rootController->announce(MSG_WILD::SYNC_EXPLORE, message);
}

void WildService::complete_explore_s2c(const Value& message) {
    server_news->pushed();
    if (server_news->isNewest("scout", message.text("id"_k)))
        game_data->getQueueData().completeExplore(message["id"_k]);
    rootController->announce("update_teamlist"_k);
    rootController->announce(MSG_WILD::COMPLETE_EXPLORE, message);
    rootController->announce(MSG_WILD::TEAM_QUEUE_CHANGED);
}

void WildService::guard_warning_s2c(const Value& message) {
    server_news->pushed();
    if (server_news->isNewest("warning", message.text("warning_id"_k)))
        game_data->player->warningData->addWarningItem(message);
}

void WildService::cancel_guard_warning_s2c(const Value& message) {
    server_news->pushed();
    // The results are not used: the calls are made so that server_news counts the cancelling as
    // the newest word on each of these warnings.
    for (const Value& id : message["warning_id"_k].items()) server_news->isNewest("warning", id.text());
    game_data->player->warningData->removeWarningIds(message["warning_id"_k]);
}

}  // namespace app
