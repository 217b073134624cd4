/*
 * Carries the server's answers into the player's state. take() first hands on what the envelope
 * brings, then looks the API up in a sorted table and calls the function that knows the rest of
 * its answer. These functions share the marks behind isNewest(), which hold the highest request
 * number that has spoken of a record. Asking isNewest() also sets the mark, so the other
 * conditions are tested before it: an answer that has nothing to store must not shut out one that
 * does.
 */
#include "app/services/answers.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/services/net_params.h"
#include "app/services/upgrade_mng.h"
#include "app/utils/event_mgr.h"
#include "app/vo/alliance_data.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"
#include "app/vo/reddot_data.h"
#include "app/vo/tech_data.h"

namespace app {

namespace {

void building(Answers& answers, const Value& data) { answers.takeBuilding(data); }

void buildingInside(Answers& answers, const Value& data) { answers.takeBuilding(data["build"_k]); }

// The alliance may have helped a research on, which its building tells.
void hastenedResearch(const Value& building) {
    // Only an earlier end of the same running research counts. If the known end is 5000, a sent
    // 4000 is taken, while 5000, 6000 or 0 change nothing.
    const Value& sent = building["pti"_k];
    const Research& known = game_data->player->techData->getUpgradingTechInfo();
    const std::int64_t end = sent.integer("research_complete_time"_k);
    if (known.is_upgrading == Research::RUNNING && sent.text("config_id"_k) == known.config_id && end > 0 &&
        end < known.endtime)
        game_data->player->techData->setUpgradingTechAndRefreshUI(sent);
}

void buildings(Answers& answers, const Value& data) {
    for (const Value& record : data["build_list"_k].items()) answers.takeBuilding(record);
    for (const auto& [id, record] : data["build_list"_k].entries()) answers.takeBuilding(record);
    // Comes after the loops because it reads the stored record of the science building, which they
    // may just have renewed.
    hastenedResearch(game_data->getBuildingDataById(buildings::KIND_SCIENCE));
}

void research(Answers& answers, const Value& data) {
    buildingInside(answers, data);
    // Shares its mark with speedUp(), so a late answer to either cannot undo what the other has
    // brought since.
    if (answers.isNewest("research"))
        game_data->player->techData->setUpgradingTechAndRefreshUI(data["pti"_k]);
}

void speedUp(Answers& answers, const Value& data) {
    answers.takeBuilding(data["bd"_k]);
    // An answer that sped up a building brings no `tech` map, and must then leave the mark of the
    // research alone.
    if (data["tech"_k].isMap() && answers.isNewest("research"))
        game_data->player->techData->setUpgradingTechAndRefreshUI(data["tech"_k]);
}

// What the workshop has made is no longer there to be collected.
void workshop(Answers& answers, const Value& data) {
    // The answer names only the material, so the known building is updated with it and the result
    // goes the way of other building records.
    answers.takeBuilding(game_data->updateBuildingData(buildings::KIND_WORKSHOP,
                                                       Value::map({{"material", data["material"_k]}})));
}

void buffs(Answers& answers, const Value& data) {
    if (!data["buff_list"_k].isList() || !answers.isNewest("buffs")) return;
    game_data->player->updateBuffList(data["buff_list"_k]);
    rootController->announce(UI_EVENT::BUFF_LIST_CHANGED);
}

// The answer may speak of another alliance, or of the one that the player has just left.
void alliance(Answers& answers, const Value& data) {
    const Value& id = data[data.has("guild_id"_k) ? "guild_id"_k : "id"_k];
    // The id is part of the mark, so answers about one alliance never hold back those about
    // another.
    if (game_data->hasGuild() && eng::sameId(id, game_data->getUserStatusByKey("guild_id"_k)) &&
        answers.isNewest("alliance", id.text()))
        game_data->allianceData->setAllianceData(data);
}

void teams(Answers& answers, const Value& data) {
    if (answers.isNewest("teams")) game_data->getQueueData().setPublicQueueData(data);
}

void scouts(Answers& answers, const Value& data) {
    if (answers.isNewest("scouts")) game_data->getQueueData().setExploreQueue(data["explore_teams"_k]);
}

void badges(Answers& answers, const Value& data) {
    // The marks are shared with the `badge` part that take() reads from other answers, so the
    // latest word on a dot wins whichever way it came.
    game_data->reddotData->updateRedDotStatus(answers.newestOf("badge", data));
    game_data->reddotData->updateKeyAll();
}

struct Entry {
    std::string_view api;
    void (*take)(Answers& answers, const Value& data);
};
// A new row goes to its alphabetical place, since take() finds it by binary search.
constexpr Entry ANSWERS[] = {
    {"accelerate_tech_upgrade", speedUp},
    {"build_list", buildings},
    {"building_fast", speedUp},
    {"building_levelup", building},
    {"check_main_town_badge", badges},
    {"close_badge", badges},
    {"get_explore_teams", scouts},
    {"guild_delete_member", alliance},
    {"guild_fire", alliance},
    {"guild_fire_cancel", alliance},
    {"guild_info", alliance},
    {"guild_set_official", alliance},
    {"guild_update", alliance},
    {"hotspring_soak", buildingInside},
    {"material_get", workshop},
    {"package_buy_accelerate_to_final", speedUp},
    {"package_item_use", buffs},
    {"plant_farm", building},
    {"plant_harvest", building},
    {"team_list", teams},
    {"upgrade_personal_tech", research},
};
static_assert(std::ranges::is_sorted(ANSWERS, {}, &Entry::api));

}  // namespace

void Answers::take(const NetParams& request, const Value& answer) {
    // Must come first: all that follows compares with this number.
    m_number = request.number;
    const Value& data = answer["data"_k];
    const Value& changed = data["_client_cache_update"_k];
    const Value records = Value::map({{"characters", newestOf("character", changed["characters"_k])},
                                      {"packages", newestOf("item", changed["packages"_k])},
                                      {"equips", newestOf("equip", changed["equips"_k])}});
    const Value& status = answer["user_status"_k];
    const bool newest = status.isMap() && !status.empty() && isNewest("status");
    // A missing part becomes an empty Value, not an empty map, just as an overtaken status does
    // above.
    const Value badge = data.has("badge"_k) ? newestOf("badge", data["badge"_k]) : Value();
    const Value current =
        Value::map({{"user_status", newest ? status : Value()},
                    {"data", Value::map({{"_client_cache_update", records}, {"badge", badge}})}});
    // Rewards fly into the HUD only while the screen that asked is there.
    game_data->updateGameData(current, request.notUpdateCurrency && request.owner);
    // The search ends at the first name not below the one sought: "guild_gift_list" lands on
    // "guild_info", hence the comparison that follows.
    const auto* entry = std::ranges::lower_bound(ANSWERS, request.apiName, {}, &Entry::api);
    if (entry != std::end(ANSWERS) && entry->api == request.apiName) entry->take(*this, data);
}

void Answers::takeBuilding(const Value& record) {
    if (record.isMap() && isNewest("building", record.text("id"_k))) game_upgrade_mng->register_case(record);
}

// With the mark at 9, the late answer to request 7 is refused. An equal number passes, so one
// answer may bring the same record twice. A record not yet heard of starts at 0 and lets the first
// answer through.
bool Answers::isNewest(std::string_view kind, std::string_view id) {
    std::uint64_t& newest = m_newest[std::string(kind) + " " + std::string(id)];
    if (newest > m_number) return false;
    newest = m_number;
    return true;
}

// Filters record by record: of two items in one answer, the one that a later request has already
// brought is left out and the other still counts.
Value Answers::newestOf(std::string_view kind, const Value& records) {
    Value newest = Value::map();
    for (const auto& [id, record] : records.entries())
        if (isNewest(kind, id.toText())) newest.set(id, record);
    return newest;
}

}  // namespace app
