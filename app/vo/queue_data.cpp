/*
 * Turns each report on the teams into a new TeamInfo, derives from it which teams stand on which
 * block, and announces both. Scouts are kept separately as the server's records and changed one at
 * a time. Messages share the TeamInfo object, and a new report replaces it instead of changing it.
 */
#include "app/vo/queue_data.h"

#include "app/frame/root_controller.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/ui_data.h"

namespace app {

QueueData::QueueData() : m_info(std::make_shared<TeamInfo>()) {}

void QueueData::setPublicQueueData(const Value& info) {
    m_info = std::make_shared<TeamInfo>(TeamInfo::read(info));
    game_data->uiData->setKeepQueue(m_info->teams);
    // Needs the new teams and the old cache at once, so it runs after m_info is replaced and
    // before the cache is.
    mapQueueCache = findStandingTeams();
    updateMainUIData();
    rootController->announce(ui_const::MSG_TEAM::Team_Status_Changed, Value::object(m_info));
}

void QueueData::updateMainUIData() {
    rootController->announce("update_teamlist"_k, Value::object(m_info));
    rootController->announce(ui_const::MSG_WILD::TEAM_QUEUE_CHANGED, mapQueueCache);
}

Value QueueData::findStandingTeams() const {
    Value blocks = Value::map();
    for (const Team& team : m_info->existing()) {
        std::string block = team.event_info.text("map_id"_k);
        if (block.empty()) continue;
        if (!blocks.has(block)) blocks.set(block, Value::list());
        Value teams = blocks[block];
        teams.push(Value::map({{"leaderCId", team.cpt()}, {"status", team.status}}));
    }
    // A block left since the last report gets an empty list once. If block 7 held a team, it maps
    // to an empty list now and is missing from the next report on, because empty lists are not
    // carried over.
    for (const auto& [block, teams] : mapQueueCache.entries())
        if (!teams.empty() && !blocks.has(block)) blocks.set(block, Value::list());
    return blocks;
}

int QueueData::getDefaultSelQueueIndex() const {
    for (const Team& team : m_info->teams)
        if (team.status == ui_const::TEAM_STATUS::IDLE) return team.index;
    return -1;
}

void QueueData::setExploreQueue(const Value& scouts) {
    exploreQueue = scouts.isList() ? scouts : Value::list();
}

void QueueData::updateExploreData(const Value& scout) {
    // Goes by position because the record is replaced in its place. An unknown id adds nothing,
    // yet the update is still announced.
    for (int at = 0; at < static_cast<int>(exploreQueue.size()); ++at)
        if (eng::sameId(exploreQueue[at]["id"_k], scout["id"_k])) exploreQueue.set(at, scout);
    updateMainUIData();
}

void QueueData::completeExplore(const Value& scoutId) {
    // Changes the stored record itself and announces nothing.
    for (Value scout : exploreQueue.items())
        if (eng::sameId(scout["id"_k], scoutId)) scout.set("status"_k, 0);
}

}  // namespace app
