#pragma once

#include <cstdint>

// Sorts of items that rules and screens treat specially: `item_sort` in the table "item".
namespace app::rules::ITEM_SORT {

inline constexpr int CURRENCY_RANDOM = 7;
inline constexpr int CURRENCY_CUSTOM = 8;
inline constexpr int SPEEDUP_BOX = 13;
inline constexpr int SPEEDUP_CUSTOM = 14;
inline constexpr int BUFF = 15;
inline constexpr int EQUIP_MAT = 16;
inline constexpr int EQUIP_DRAW = 17;
inline constexpr int EQUIP_DRAW_CHIP = 18;
inline constexpr int EQUIP_MAT_CUSTOM_BOX = 19;
inline constexpr int EQUIP_MAT_RANDOM = 20;
inline constexpr int EQUIP_DRAW_CHIP_CUSTOM_BOX = 21;
inline constexpr int LISTED_BOX = 22;  // tells what it may hold
inline constexpr int STAR_MATERIAL = 25;
inline constexpr int UNIVERSAL_FRAGMENT = 26;  // stands for those of any character
inline constexpr int FRAGMENT = 27;
inline constexpr int EXPERIENCE = 28;      // used on a character
inline constexpr int USED_ELSEWHERE = 29;  // its link leads there
inline constexpr int OTHER_RANDOM = 30;
inline constexpr int STAMINA = 32;

// Gives what the player chooses.
constexpr bool isChoiceBox(std::int64_t sort) {
    return sort == CURRENCY_CUSTOM || sort == SPEEDUP_CUSTOM || sort == EQUIP_MAT_CUSTOM_BOX ||
           sort == EQUIP_DRAW_CHIP_CUSTOM_BOX;
}
// Gives what chance brings.
constexpr bool isRandomBox(std::int64_t sort) {
    return sort == CURRENCY_RANDOM || sort == SPEEDUP_BOX || sort == EQUIP_MAT_RANDOM || sort == OTHER_RANDOM;
}

}  // namespace app::rules::ITEM_SORT
