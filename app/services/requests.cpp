/*
 * Lists the requests of the game API with what each one does and which function takes its answer.
 * The functions above the table share one form, the answer's data and the request's arguments, and
 * bring the answer into the game data, largely by way of server_news. Where an answer could be
 * overtaken by a later one, they ask isNewest under a name that related answers share. findRequest
 * looks a request up by its name, and onlyAsks and isDoneOnce build on it.
 */
#include "app/services/requests.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/root_controller.h"
#include "app/services/server_news.h"
#include "app/utils/event_mgr.h"
#include "app/vo/alliance_data.h"
#include "app/vo/buildings.h"
#include "app/vo/chapter_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"
#include "app/vo/tech_data.h"
#include "app/vo/warning_data.h"
#include "app/vo/wild_data.h"

namespace app {

namespace {

// --- buildings

void building(const Value& data, const Value&) { server_news->takeBuilding(data); }

// Here the building is one field of the answer and not the whole of it.
void buildingInside(const Value& data, const Value&) { server_news->takeBuilding(data["build"_k]); }

// The alliance may have helped a research on, which its building tells.
void hastenedResearch(const Value& building) {
    const Value& sent = building["pti"_k];
    const Research& known = game_data->player->techData->getUpgradingTechInfo();
    const std::int64_t end = sent.integer("research_complete_time"_k);
    // Only the research that is known to be running can be hastened, and only to an earlier end.
    // With a known end of 1000, a sent 900 is taken, while 1000, 1200 or 0 changes nothing.
    if (known.is_upgrading == Research::RUNNING && sent.text("config_id"_k) == known.config_id && end > 0 &&
        end < known.endtime)
        game_data->player->techData->setUpgradingTechAndRefreshUI(sent);
}

// Both loops are run without asking for the form: the one that doesn't fit the records finds
// nothing to go through.
void takeBuildings(const Value& records) {  // a list, or a map by id
    for (const Value& record : records.items()) server_news->takeBuilding(record);
    for (const auto& [id, record] : records.entries()) server_news->takeBuilding(record);
}

void allBuildings(const Value& data, const Value&) {
    // The buildings must be taken first, because the next line reads the science building back
    // from the game data.
    takeBuildings(data["build_list"_k]);
    hastenedResearch(game_data->getBuildingDataById(buildings::KIND_SCIENCE));
}

// The workshop's queue; what it has made waits there to be collected.
void production(const Value& data, const Value&) {
    // An answer that lacks either field tells nothing of the queue, and the workshop stays as it
    // is.
    if (!data.has("done"_k) || !data.has("endtime"_k)) return;
    Value material = Value::map();
    // Just these fields are picked out, so whatever else the answer holds doesn't get into the
    // building's record.
    for (Key field : {"seq"_k, "done"_k, "lefttime"_k, "endtime"_k}) material.set(field, data[field]);
    server_news->changeBuilding(buildings::KIND_WORKSHOP, Value::map({{"material", material.clone()}}));
}

void collected(const Value& data, const Value&) {
    // Here the answer brings the material ready made, and it replaces the old one whole.
    server_news->changeBuilding(buildings::KIND_WORKSHOP, Value::map({{"material", data["material"_k]}}));
}

void rested(const Value&, const Value&) {
    // The answer is not read: that it came is enough to end the soaking and to clear the list for
    // help.
    server_news->changeBuilding(buildings::KIND_HOT_SPRING,
                                Value::map({{"soak_over", false}, {"can_help", Value::list()}}));
}

void helpAsked(const Value&, const Value& arguments) {
    constexpr int RESEARCH = 2;  // for buildings nobody waits for the answer
    // What the help was asked for stands only in the arguments. A target_type of 2 empties the
    // science building's can_help; any other leaves the buildings alone.
    if (arguments.num("target_type"_k) == RESEARCH)
        server_news->changeBuilding(buildings::KIND_SCIENCE, Value::map({{"can_help", Value::list()}}));
}

// --- research

void takeResearch(const Value& record) {
    // All answers about the running research go by this one name, so that an answer overtaken by a
    // later one doesn't bring an old state back, whichever request it belongs to.
    if (server_news->isNewest("research")) game_data->player->techData->setUpgradingTechAndRefreshUI(record);
}

void research(const Value& data, const Value&) { takeResearch(data); }

void researchBegins(const Value& data, const Value&) {
    // One answer tells of both the building and the research that has begun in it.
    server_news->takeBuilding(data["build"_k]);
    takeResearch(data["pti"_k]);
}

void spedUp(const Value& data, const Value&) {
    server_news->takeBuilding(data["bd"_k]);
    // Serves the speeding up of buildings and of research alike, so the research is taken only if
    // the answer has one. Passing on a missing one would look as if no research were running.
    if (data["tech"_k].isMap()) takeResearch(data["tech"_k]);
}

// The running research is the first value in a map by id. If the map is empty the result is none,
// which the callers pass on as well, so that a finished research doesn't stay behind as running.
Value researchOf(const Value& technologies) {
    const auto running = technologies["upgrading"_k].entries();
    return running.empty() ? Value() : running.front().value;
}

void technologies(const Value& data, const Value&) { takeResearch(researchOf(data)); }

// The entry celebrates it, which news of it would cut short.
void learned(const Value& data, const Value&) {
    // Shares its name with takeResearch, so the two hold back each other's outdated answers. The
    // difference is that this one sets the research without refreshing the screens.
    if (server_news->isNewest("research")) game_data->player->techData->setUpgradingTech(researchOf(data));
}

// --- the player

void buffs(const Value& data, const Value& arguments) {
    // Which item was used stands in the arguments. Only one of the buff sort has its buff_list
    // taken; an id that the table doesn't have gives null and is passed over.
    const auto* item = config_tables->find<config::Item>(arguments.text("config_id"_k));
    if (item && item->item_sort == config::ITEM_SORT::BUFF) server_news->takeBuffs(data["buff_list"_k]);
}

void costumes(const Value& data, const Value&) {
    // Also called by stateAnew, so a single change of costume and the whole state are weighed
    // under the same name.
    if (server_news->isNewest("costumes")) game_data->setFashionData(data);
}

void redDots(const Value& data, const Value&) { server_news->takeRedDots(data); }

// All records that there are, and none of the known ones that are missing there.
Value withGone(const Value& known, const Value& all) {
    Value records = Value::map();
    // Every known id first gets an amount of 0, and what the server still has is then written over
    // it. With 5 and 7 known and only 7 sent with an amount of 3, the result has 5 at 0 and 7 at
    // 3. The other way round the zeros would wipe out what was sent.
    for (const auto& [id, record] : known.entries()) records.set(id, Value::map({{"amount", 0}}));
    for (const auto& [id, record] : all.entries()) records.set(id, record);
    return records;
}

// The whole state again, for what a bad line didn't bring. The tutorial knows itself better.
void stateAnew(const Value& data, const Value&) {
    const Player& player = *game_data->player;
    // Items and equipment are filled up with those that are gone, since an update leaves alone
    // what it doesn't mention. Characters are passed on just as they come.
    const Value records = Value::map({{"characters", data["characters"_k]},
                                      {"packages", withGone(player.getItemsData(), data["packages"_k])},
                                      {"equips", withGone(player.getAllEquip(), data["equips"_k])}});
    // Wrapped up like the changes that an ordinary answer brings along, so that takeState can deal
    // with it in the usual way.
    server_news->takeState(Value::map({{"data", Value::map({{"_client_cache_update", records}})}}));
    takeBuildings(data["builds"_k]);
    // The arguments may be empty, as costumes doesn't read them.
    costumes(data["fashion"_k], {});
    server_news->takeBuffs(data["buff_list"_k]);
    // Leaves the function when the warnings are outdated, so what doesn't depend on them has to
    // stand above this line.
    if (!server_news->isNewest("warnings")) return;
    WarningData& warnings = *player.warningData;
    // The name "warning" is the one under which the push channel's warnings are noted, so single
    // warnings that came or were cancelled there are weighed against this list.
    warnings.setWarningList(
        server_news->newestOf("warning", "warning_id"_k, warnings.getWarningList(), data["warning"_k]));
    rootController->announce(UI_EVENT::MINE_WARNING_CHANGED);
}

void summoned(const Value& data, const Value&) {
    rootController->announce("summoned"_k, data["free_status"_k]);  // of all pools
}

void campaign(const Value& data, const Value&) {
    ChapterData& progress = *game_data->player->chapter_data;
    // Without any chapter the number stays at 1. The keys are turned into numbers before they are
    // compared: 2, 9 and 10 give 10, where a comparison as text would give 9.
    std::int64_t volumes = 1;
    for (const auto& [volume, stages] : data["chapter"_k].entries())
        volumes = std::max(volumes, Value(volume.toText()).integer());
    progress.setChapterTotalMax(static_cast<int>(volumes));
    progress.setMaxPassChapterId(static_cast<int>(data.integer("max_pass_chapter_id"_k)));
}

void home(const Value& data, const Value&) {
    // Area and block belong together, so one check decides on both, and the move is announced only
    // when both are set.
    if (!server_news->isNewest("home")) return;
    game_data->wildData->updateMyArea(static_cast<int>(data.integer("role_area"_k)));
    game_data->wildData->updateBornBlock(data["block"_k]);
    rootController->announce("movedHome"_k);
}

// Ends in the same place as the list that the push channel sends, see TeamService::list_s2c.
void teams(const Value& data, const Value&) { server_news->takeTeams(data); }

void scouts(const Value& data, const Value&) {
    // There are two checks: "scouts" is for the list as a whole, and newestOf below then weighs
    // each scout under "scout", the name that the push messages about a single scout use too.
    if (!server_news->isNewest("scouts")) return;
    QueueData& queues = game_data->getQueueData();
    queues.setExploreQueue(
        server_news->newestOf("scout", "id"_k, queues.getExploreQueue(), data["explore_teams"_k]));
}

// --- the player's alliance

void alliance(const Value& record, const Value&) {
    // isNewest has to come last: an answer that is passed over for another reason must not count
    // as the newest one.
    if (!game_data->hasGuild() || record.empty() || !server_news->isNewest("alliance")) return;
    AllianceData& own = *game_data->allianceData;
    // Read before the new record replaces the old one, for the comparison below. Going from level
    // 4 to 3 announces "outdated"; coming from 0 doesn't, as there was no level to lose or gain.
    const int level = own.ownLevel();
    own.setAllianceData(record);
    // The player may do more than before, or less.
    if (level > 0 && level != own.ownLevel()) rootController->announce("outdated"_k);
}

// It may have been asked of another one, or of the one that the player has just left.
void allianceAskedFor(const Value& record, const Value& arguments) {
    // The answer is weighed by the alliance that was asked about, which only the arguments tell.
    if (AllianceData::isOwn(arguments["guild_id"_k])) alliance(record, arguments);
}

void changeAlliance(Key field, const Value& value) {
    // A field that the answer lacks must not erase the known one, and without a known record there
    // is nothing that a single field could belong to.
    if (!value.isNone() && !game_data->allianceData->getAllianceData().isNone())
        game_data->allianceData->setAllianceDataByKey(field, value);
}

// A new name comes alone.
void allianceChanged(const Value& data, const Value& arguments) {
    // The request has two kinds of answers. If a name or short name was sent, just those fields
    // are read; otherwise the answer is a whole record and goes the way of alliance.
    if (!arguments.has("name"_k) && !arguments.has("sname"_k)) return alliance(data, arguments);
    // Both names are tried, and changeAlliance passes over the one that is missing.
    for (Key name : {"name"_k, "sname"_k}) changeAlliance(name, data[name]);
}

void donated(const Value& data, const Value&) { changeAlliance("guild_coin"_k, data["guild_coin"_k]); }

void stocked(const Value& data, const Value&) {
    // The coins lie inside guild_res under another name than in the answer. As only whole fields
    // can be set, the field is fetched, changed and put back. Without a known stock nothing
    // happens.
    Value owned = game_data->allianceData->getAllianceData()["guild_res"_k];
    if (!owned.isMap()) return;
    owned.set("coin"_k, data["guild_coin"_k]);
    changeAlliance("guild_res"_k, owned);
}

// --- the table

constexpr auto ASK = RequestEntry::Does::Ask;
constexpr auto ORDER = RequestEntry::Does::Order;
constexpr auto ONCE = RequestEntry::Does::Once;
constexpr auto EACH = RequestEntry::Does::Each;
constexpr auto NOTHING = RequestEntry::NOTHING;

// Requests whose answers have the same form share a function: building serves building_levelup,
// plant_farm and plant_harvest. A new line must go where its name sorts by character codes, in
// which the underscore comes before the small letters: card_open stands before cards_open.
constexpr RequestEntry REQUESTS[] = {
    {"accelerate_tech_upgrade", ORDER, spedUp, "item_id"},
    {"activate_guild_skill", ORDER},
    {"active_personal_tech", ORDER, learned},
    {"add_and_equip_guide_fashion", ORDER, costumes},
    {"add_black", ORDER},
    {"add_request", ORDER},
    {"agree_all_request", ORDER},
    {"agree_request", ORDER},
    {"attack_miner", ORDER, nullptr, NOTHING},
    {"build_list", ASK, allBuildings},
    {"builder_list", ASK},
    {"building_fast", ORDER, spedUp, "item_id"},
    {"building_levelup", ORDER, building},
    {"buy_builder", ORDER},
    {"buy_mystery_goods", ORDER},
    {"buy_normal_goods", ORDER, nullptr, "crystal"},
    {"buy_vip_goods", ORDER},
    {"cancel_personal_tech_upgrade", ORDER, research},
    {"card_open", ASK, stateAnew},
    {"cards_open", ASK},
    {"change_area", ORDER, home},
    {"change_myitem_from_guild_shop", ORDER},
    {"chapter_total_list", ASK, campaign},
    {"character_add_equip", ORDER},
    {"character_add_skill_level", ORDER},
    {"character_addexp", EACH},
    {"character_addstar", ORDER},
    {"character_call", ORDER},
    {"character_guide_call", ONCE},
    {"character_wakeup", ORDER},
    {"chat_create_group", ONCE},
    {"chat_group_list", ASK},
    {"chat_unfollow_group", ORDER},
    {"check_main_town_badge", ASK, redDots},
    {"close_badge", ORDER, redDots},
    {"delete_all_read_email", ORDER},
    {"delete_all_request", ORDER},
    {"delete_black", ORDER},
    {"delete_email", ORDER},
    {"delete_friend", ORDER},
    {"delete_request", ORDER},
    {"donate_guild_skill", ORDER},
    {"donate_guild_tech", ORDER, donated},
    {"equip_fashion_once", ORDER, costumes},
    {"equipment_create", ORDER},
    {"equipment_delete", ORDER},
    {"equipment_has_exclusive", ASK},
    {"equipment_material_combine", ORDER, nullptr, "src_item_id"},
    {"fashion_list", ASK, costumes},
    {"friend_detail", ASK},
    {"friend_list", ASK},
    {"ga_create_check", ASK},
    {"get_annex", ONCE},
    {"get_area_to_go", ASK},
    {"get_buff_list", ASK},
    {"get_explore_reward", ONCE},
    {"get_explore_teams", ASK, scouts},
    {"get_ga_by_id", ASK},
    {"get_guild_res", ASK},
    {"get_guild_shop_record", ASK},
    {"get_guild_skill", ASK},
    {"get_guild_techs", ASK},
    {"get_guild_title_fashions", ASK},
    {"get_personal_techs", ASK, technologies},
    {"get_power_items", ASK},
    {"get_research_data", ASK},
    {"get_role_explore_blocks", ASK},
    {"get_search_block_options", ASK},
    {"get_sts_token", ASK},
    {"get_temple_battle_log", ASK},
    {"get_vip_daily_reward", ONCE},
    {"guide_first_gacha", ONCE},
    {"guide_step", ONCE},
    {"guild_add_item_to_shop", ORDER, stocked, NOTHING},
    {"guild_add_request", ORDER},
    {"guild_all_check", EACH},
    {"guild_all_list", ASK},
    {"guild_buy_item_from_shop", ORDER},
    {"guild_cancel_request", ORDER},
    {"guild_commit_request", ORDER},
    {"guild_create", ORDER},
    {"guild_delete_member", ORDER, alliance},
    {"guild_delete_request", ORDER},
    {"guild_fire", ORDER, alliance},
    {"guild_fire_cancel", ORDER, alliance},
    {"guild_gift_clear_all", ORDER},
    {"guild_gift_list", ASK},
    {"guild_gift_sure", ONCE},
    {"guild_gift_sure_all", ONCE},
    {"guild_help_all", ONCE},
    {"guild_help_list", ASK},
    {"guild_help_request", ORDER, helpAsked},
    {"guild_holy_land", ASK},
    {"guild_info", ASK, allianceAskedFor},
    {"guild_my_office", ASK},
    {"guild_query", ASK},
    {"guild_ranking_list", ASK},
    {"guild_request_list", ASK},
    {"guild_search", ASK},
    {"guild_set_official", ORDER, alliance},
    {"guild_set_title", ORDER},
    {"guild_shop_list", ASK},
    {"guild_suggest", ASK},
    {"guild_super_gift_sure", ONCE},
    {"guild_temple_holy_land", ASK},
    {"guild_update", ORDER, allianceChanged},
    {"history_clean", EACH},
    {"history_get_reward", ONCE},
    {"history_guild_list", ASK},
    {"history_list", ASK},
    {"history_skip", EACH},
    {"hotspring_change_position", ORDER},
    {"hotspring_complate", ORDER, rested},
    {"hotspring_fast", ORDER, nullptr, "config_id"},
    {"hotspring_fast_info", ASK},
    {"hotspring_index", ASK},
    {"hotspring_soak", ORDER, buildingInside},
    {"join_temple", ORDER},
    {"leave_temple", ORDER},
    {"list_block_building", ASK},
    {"list_email", ASK},
    {"login", ORDER},
    {"lucky_gacha_get_activity_list", ASK},
    {"lucky_gacha_get_extra_reward", ONCE},
    {"lucky_gacha_get_info", ASK},
    {"lucky_gacha_get_once_open", ORDER},
    {"lucky_gacha_many_once_open", ORDER},
    {"make_user", ORDER},
    {"material_create", ORDER, production, NOTHING},
    {"material_delete", ORDER, production},
    {"material_get", ORDER, collected},
    {"material_list", ASK, production},
    {"material_resolve", ORDER, nullptr, "config_id"},
    {"mission_battle_makesure", ORDER},
    {"mission_daily_reward", ONCE},
    {"mission_list", ASK},
    {"mission_team_battle", ORDER},
    {"mission_team_create", ORDER},
    {"mission_team_delete", ORDER},
    {"mission_team_list", ASK},
    {"mystery_shop_list", ASK},
    {"normal_shop_list", ASK},
    {"official_set_recommend_tech", ORDER},
    {"own_vip_gift", ONCE},
    {"package_buy_accelerate_to_final", ORDER, spedUp, "crystal"},
    {"package_buy_from_normalshop_to_final", ORDER, nullptr, "crystal"},
    {"package_character_exchange", ORDER, nullptr, "config_id"},
    {"package_item_use", ORDER, buffs, "config_id"},
    {"package_item_use_to_final", ORDER, nullptr, "config_id"},
    {"package_open_all_cards", ORDER, summoned},
    {"package_open_card", ORDER, summoned},
    {"plant_farm", ORDER, building},
    {"plant_harvest", ORDER, building},
    {"profile_index", ASK},
    {"query_token", EACH},
    {"recore_activate", ORDER},
    {"red_dot", ASK},
    {"refresh_free_open", ASK},
    {"refresh_mystery_goods_list", ORDER, nullptr, NOTHING},
    {"refresh_seal_enemy", ORDER},
    {"register", ORDER},
    {"seal_battle", ORDER, nullptr, NOTHING},
    {"seals_list", ASK},
    {"search_friend", ASK},
    {"send_guild_email", ORDER, nullptr, NOTHING},
    {"send_normal_email", ORDER, nullptr, NOTHING},
    {"set_all_email_read", ORDER},
    {"set_chat_mute", ORDER},
    {"set_email_read", ORDER},
    {"set_exclusive_country", ORDER},
    {"stage_guide_step", ONCE},
    {"task_all_list", ASK},
    {"task_daily_list", ASK},
    {"task_daily_reward", ONCE},
    {"task_daily_score_reward", ONCE},
    {"task_reward", ONCE},
    {"team_create", ORDER},
    {"team_list", ASK, teams},
    {"team_list_detail_info", ASK},
    {"temple_detail", ASK},
    {"test_add_guild_resource", EACH},
    {"test_all_task", EACH},
    {"test_building_setlevel", EACH},
    {"test_clean_my_help_request", EACH},
    {"test_create_character", EACH},
    {"test_create_fashion", EACH},
    {"test_create_item", EACH},
    {"test_delete_character", EACH},
    {"test_full_guild_skill", EACH},
    {"test_guide_step", EACH},
    {"test_guild_gift", EACH},
    {"test_guild_update", EACH},
    {"test_init_build", EACH},
    {"test_init_builder", EACH},
    {"test_init_task", EACH},
    {"test_init_temple", EACH},
    {"test_item_update", EACH},
    {"test_reset_role_explore", EACH},
    {"test_role_update", EACH},
    {"test_seal_init", EACH},
    {"test_set_fatigue_vule", EACH},
    {"test_set_guild_tech_level", EACH},
    {"test_set_personal_tech", EACH},
    {"test_set_vip_level", EACH},
    {"update_role", ORDER},
    {"upgrade_guild_tech", ORDER},
    {"upgrade_personal_tech", ORDER, researchBegins},
    {"vip_shop_list", ASK},
    {"wild_block_action_check", ASK},
};
// findRequest searches by halves and relies on this order, so a misplaced line stops the build.
// Two equal names would pass, and only the first would be found.
static_assert(std::ranges::is_sorted(REQUESTS, {}, &RequestEntry::api));

// A name that is not in the table is of no kind, so the answer is false whatever is asked.
bool does(std::string_view api, RequestEntry::Does what) {
    const RequestEntry* entry = findRequest(api);
    return entry && entry->does == what;
}

}  // namespace

const RequestEntry* findRequest(std::string_view api) {
    // Gives the first name that is not smaller, which need not be the one sought: "card" leads to
    // card_open, and the comparison below turns that into null. A pointer that is returned leads
    // into the constant table and stays valid.
    const auto* found = std::ranges::lower_bound(REQUESTS, api, {}, &RequestEntry::api);
    return found != std::end(REQUESTS) && found->api == api ? found : nullptr;
}

// False for an unknown request too, so a caller can't tell it from one that changes something.
bool onlyAsks(std::string_view api) { return does(api, ASK); }
bool isDoneOnce(std::string_view api) { return does(api, ONCE); }

}  // namespace app
