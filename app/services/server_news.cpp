/*
 * Ranks what comes from the server, in answers and in push messages, against what was last stored
 * of the same kind and id, and hands on to the game data only what is not outdated. answered() or
 * pushed() has to come first, because it sets m_now, the moment that isNewest() compares. A check
 * that passes also notes that moment in m_known, so it belongs directly before storing and must
 * not be used as a mere question.
 */
#include "app/services/server_news.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/services/upgrade_mng.h"
#include "app/utils/event_mgr.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"
#include "app/vo/reddot_data.h"

namespace app {

void ServerNews::answered(std::uint64_t request, const Value& status, bool asks) {
    m_now = {request, status.integer("server_time"_k), asks};
}

void ServerNews::pushed(const Value& status) {
    // Without a time of its own a push message gets the client's idea of the server's time, so
    // that it can still be ranked against answers. Its request number stays 0.
    m_now = {.time = status.integer("server_time"_k, game_data->getServerTime())};
}

// --- what is newer

bool ServerNews::isNewest(std::string_view kind, std::string_view id) {
    // A record not seen before gets an entry of zeros here, against which nothing is older, so its
    // first arrival passes.
    Known& known = m_known[std::string(kind) + " " + std::string(id)];
    if (isOlder(known)) return false;
    // Besides the moment itself this keeps the highest request number given out so far. If the
    // answer to request 3 is stored while 5 is the latest, request 6 was sent with this known, but
    // 4 and 5 were not.
    known = {m_now, m_requests};
    return true;
}

bool ServerNews::isOlder(const Known& known) const {
    // The order of the tests matters: a request sent after the record was stored wins even if its
    // clock reads earlier.
    if (m_now.request > known.latestRequest) return false;
    if (m_now.time != 0 && known.time != 0 && m_now.time != known.time) return m_now.time < known.time;
    if (m_now.asks && known.request == 0) return true;  // whatever has changed since is pushed, too
    // The clocks are equal or one is missing, so the order of sending decides: the answer to 4
    // loses to that of 5. A push message, with request 0, does not lose here.
    return m_now.request != 0 && m_now.request < known.request;
}

Value ServerNews::newestOf(std::string_view kind, const Value& records) {
    Value newest = Value::map();
    for (const auto& [id, record] : records.entries())
        if (isNewest(kind, id.toText())) newest.set(id, record);
    return newest;
}

Value ServerNews::newestOf(std::string_view kind, Key idName, const Value& known, const Value& records) {
    const auto named = [&](const Value& list, const Value& id) {
        return std::ranges::find_if(list.items(),
                                    [&](const Value& one) { return eng::sameId(one[idName], id); });
    };
    Value newest = Value::list();
    for (const Value& record : records.items()) {
        const auto own = named(known, record[idName]);
        // For an outdated entry the client's own record takes its place. If the client has none,
        // the record has gone since the list was written, and it stays out.
        if (isNewest(kind, record.text(idName)))
            newest.push(record);
        else if (own != known.items().end())
            newest.push(*own);
    }
    // A record that the list lacks is dropped if the list is newer, and isNewest() then notes its
    // absence, so that a late answer doesn't bring it back. Otherwise it came after the list and
    // is kept.
    for (const Value& own : known.items())
        if (named(records, own[idName]) == records.items().end() && !isNewest(kind, own.text(idName)))
            newest.push(own);
    return newest;
}

// --- what it tells

void ServerNews::takeState(const Value& answer, bool notUpdateCurrency) {
    const Value &status = answer["user_status"_k], &data = answer["data"_k];
    const Value& changed = data["_client_cache_update"_k];
    const Value records = Value::map({{"characters", newestOf("character", changed["characters"_k])},
                                      {"packages", newestOf("item", changed["packages"_k])},
                                      {"equips", newestOf("equip", changed["equips"_k])}});
    // isNewest() stands last so that an answer without a user status doesn't count as news of it.
    const bool newest = status.isMap() && !status.empty() && isNewest("status");
    game_data->updateGameData(Value::map({{"user_status", newest ? status : Value()},
                                          {"data", Value::map({{"_client_cache_update", records}})}}),
                              notUpdateCurrency);
    if (data["badge"_k].isMap()) takeRedDots(data["badge"_k]);
}

void ServerNews::takeRedDots(const Value& redDots) {
    game_data->reddotData->updateRedDotStatus(newestOf("badge", redDots));
    game_data->reddotData->updateKeyAll();
}

void ServerNews::takeBuffs(const Value& buffs) {
    if (buffs.isList() && isNewest("buffs")) game_data->player->updateBuffList(buffs);
    rootController->announce(UI_EVENT::BUFF_LIST_CHANGED);
}

void ServerNews::takeBuilding(const Value& record) {
    if (record.isMap() && isNewest("building", record.text("id"_k))) game_upgrade_mng->register_case(record);
}

// Works only on a building that the client already has. The fields are laid over its whole record,
// because register_case() needs more than what changed.
void ServerNews::changeBuilding(int kind, const Value& fields) {
    Value record = game_data->getBuildingDataById(kind);
    if (record.empty()) return;
    record.merge(fields);
    takeBuilding(record);
}

void ServerNews::takeTeams(const Value& teams) {
    if (teams.isMap() && isNewest("teams")) game_data->getQueueData().setPublicQueueData(teams);
}

}  // namespace app
