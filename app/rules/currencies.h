#pragma once

// Currencies by their ids in the table "currency".
namespace app::rules {

inline constexpr int STAMINA = 2;
inline constexpr int FOOD = 3;
inline constexpr int WOOD = 4;
inline constexpr int JADE = 5;
inline constexpr int DEW = 6;
inline constexpr int CRYSTAL = 7;          // buys at once
inline constexpr int PERSONAL_POINTS = 8;  // earned in the alliance
inline constexpr int ALLIANCE_COIN = 13;
inline constexpr int KEY_POINTS = 14;  // of the treasure chests of an alliance
inline constexpr int GIFT_POINTS = 15;
inline constexpr int CULTIVATION = 16;  // of an alliance technology
inline constexpr int CHARGE = 17;       // of an alliance skill
inline constexpr int PRIVILEGE_POINTS = 18;

}  // namespace app::rules
