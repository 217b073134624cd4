#pragma once

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <string_view>

namespace app {

// The registry of all design tables.
namespace game_config_field {
inline constexpr std::string_view NAMES[] = {
    "action_time",
    "activity_1",
    "announcement",
    "area",
    "base_attr",
    "battle_settle_tips",
    "battle_settle_type",
    "block",
    "box",
    "buff_detail",
    "build_effect_name",
    "build_lv",
    "card_library",
    "card_show",
    "card_team",
    "chapter",
    "chapter_total",
    "character_detail",
    "character_lv",
    "character_skills_lv",
    "character_star",
    "character_talent",
    "chat_emoji",
    "currency",
    "daily_task",
    "daily_task_reward",
    "drama",
    "effect",
    "enemy",
    "enemy_data",
    "enemy_show",
    "enemy_team",
    "equip",
    "equip_lv",
    "equip_suit",
    "explore_reward",
    "explore_time",
    "fashion_detail",
    "fashion_suit",
    "fashion_theme",
    "gain_effect",
    "guide",
    "guide_gacha",
    "guide_owner",
    "guide_team",
    "guild_common",
    "guild_donation_gift",
    "guild_gift",
    "guild_gift_boss_random",
    "guild_gift_box_random",
    "guild_gift_lv",
    "guild_mail",
    "guild_member_power",
    "guild_mine",
    "guild_position",
    "guild_shop",
    "guild_shop_recycle",
    "guild_skill",
    "guild_statue_cost",
    "guild_super_gift",
    "guild_tech",
    "history",
    "history_rank",
    "hot_springs",
    "item",
    "jjc_common",
    "lucky_gacha_reward",
    "mail",
    "mail_msg",
    "main_task",
    "material_lv",
    "mightiest_rank_reward",
    "mine",
    "mine_template",
    "mission_shop",
    "mystery_shop",
    "normal_shop",
    "notice",
    "npc",
    "parable",
    "pay",
    "personal_tech",
    "pet",
    "player_icon",
    "player_icon_frame",
    "produce_seed",
    "rank_reward",
    "resource_common",
    "role_common",
    "role_detail",
    "role_effect",
    "script",
    "script_detail_1",
    "seal",
    "seal_reward",
    "side_task",
    "skill_detail",
    "skill_show",
    "skip",
    "stage_rank_reward",
    "stage_reward",
    "stage_score",
    "stage_total",
    "star_reward",
    "stratum",
    "task_type",
    "task_type_relation",
    "teameffect",
    "temple",
    "temple_base",
    "temple_fight",
    "temple_runes",
    "temple_type",
    "tiled",
    "trigger_guide",
    "trigger_guide_team",
    "vip",
    "vip_shop",
    "wall",
};
}  // namespace game_config_field

// The name of a table of the registry. A literal is checked by the compiler, so a misspelt one does not
// build; a name that comes from data goes through find().
class TableName {
  public:
    consteval TableName(const char* name) : m_index(indexOf(name)) {
        if (m_index == std::size(game_config_field::NAMES)) throw std::logic_error("no such table");
    }
    static std::optional<TableName> find(std::string_view name) {
        std::size_t index = indexOf(name);
        if (index == std::size(game_config_field::NAMES)) return std::nullopt;
        return TableName(index);
    }

    constexpr std::size_t index() const { return m_index; }
    constexpr std::string_view text() const { return game_config_field::NAMES[m_index]; }

  private:
    constexpr explicit TableName(std::size_t index) : m_index(index) {}
    static constexpr std::size_t indexOf(std::string_view name) {
        return std::ranges::find(game_config_field::NAMES, name) - game_config_field::NAMES;
    }

    std::size_t m_index;
};

}  // namespace app
