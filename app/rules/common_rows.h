#pragma once

// Rows of the tables "guild_common" and "role_common", which hold single numbers of the design.
namespace app::rules {

namespace GUILD_COMMON {
inline constexpr int TECHNOLOGY_GIFT = 6;  // what a donation brings to the giver and the alliance
inline constexpr int HELP_A_DAY = 10;      // points that helping others brings at most
inline constexpr int SKILL_GIFT = 15;
inline constexpr int BUILDING_A_DAY = 17;  // points that building brings at most
inline constexpr int REPAIR_COSTS = 23;
}  // namespace GUILD_COMMON

namespace ROLE_COMMON {
inline constexpr int HARVEST_FROM = 9;  // seconds after which there is something to harvest
inline constexpr int NAME_PRICE = 10;
inline constexpr int MOST_TEAMS = 11;  // in a rally against a temple's monster
}  // namespace ROLE_COMMON

}  // namespace app::rules
