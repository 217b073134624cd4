/*
 * Tells requests that merely ask from those that change something, by a binary search in a fixed
 * list. A name that is not listed counts as a change, so a forgotten one errs to the careful side:
 * dataBase then keeps its loading display and marks the model as ordered.
 */
#include "app/services/api_names.h"

#include <algorithm>

namespace app {

namespace {

// A name belongs here only if repeating the request leaves the player's goods and state as they
// were: "guild_info" does, "guild_update" does not.
constexpr std::string_view QUESTIONS[] = {
    "build_list",
    "builder_list",
    "card_open",
    "chapter_total_list",
    "chat_group_list",
    "check_main_town_badge",
    "equipment_has_exclusive",
    "fashion_list",
    "friend_detail",
    "friend_list",
    "ga_create_check",
    "get_area_to_go",
    "get_buff_list",
    "get_explore_teams",
    "get_ga_by_id",
    "get_guild_res",
    "get_guild_shop_record",
    "get_guild_skill",
    "get_guild_techs",
    "get_guild_title_fashions",
    "get_personal_techs",
    "get_power_items",
    "get_research_data",
    "get_role_explore_blocks",
    "get_search_block_options",
    "get_sts_token",
    "get_temple_battle_log",
    "guild_all_list",
    "guild_gift_list",
    "guild_help_list",
    "guild_holy_land",
    "guild_info",
    "guild_my_office",
    "guild_query",
    "guild_ranking_list",
    "guild_request_list",
    "guild_search",
    "guild_shop_list",
    "guild_suggest",
    "guild_temple_holy_land",
    "history_guild_list",
    "history_list",
    "hotspring_fast_info",
    "hotspring_index",
    "list_block_building",
    "list_email",
    "lucky_gacha_get_activity_list",
    "lucky_gacha_get_info",
    "material_list",
    "mission_list",
    "mission_team_list",
    "mystery_shop_list",
    "normal_shop_list",
    "profile_index",
    "refresh_free_open",
    "seals_list",
    "search_friend",
    "task_all_list",
    "task_daily_list",
    "team_list",
    "team_list_detail_info",
    "temple_detail",
    "vip_shop_list",
    "wild_block_action_check",
};
// Out of order, the binary search could miss names that are present, so a misplaced one stops the
// build.
static_assert(std::ranges::is_sorted(QUESTIONS));

}  // namespace

bool onlyAsks(std::string_view api) { return std::ranges::binary_search(QUESTIONS, api); }

}  // namespace app
