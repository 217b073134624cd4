#pragma once

#include <string>

#include "app/rules/place_status.h"
#include "engine/base/geometry.h"

// Constants of goods, qualities and costumes that all screens share. Kinds of goods: app/rules/goods.h; sorts
// of items: app/config_utils/item.h.
namespace app {

// The five quality tiers.
struct Quality {
    const char* colorHex;
    const char* name;
    eng::Color color;
    eng::Color onPaper;  // where the colour itself is too light to read
};
inline constexpr Quality QUALITY_TABLE[] = {
    {"#9C9C9C", "白阶", {156, 156, 156}, {111, 102, 92}}, {"#70CE89", "黄阶", {112, 206, 137}, {45, 122, 53}},
    {"#52A3FF", "玄阶", {82, 163, 255}, {43, 105, 176}},  {"#B351FF", "地阶", {179, 81, 255}, {132, 64, 189}},
    {"#FFC051", "天阶", {255, 192, 81}, {150, 97, 15}},
};
constexpr const Quality* qualityOf(int quality) {  // 1 to 5; null for any other
    return quality >= 1 && quality <= 5 ? &QUALITY_TABLE[quality - 1] : nullptr;
}

// What a value gains, written on paper.
inline constexpr eng::Color GAIN_ON_PAPER{45, 122, 53};

// What may change while the game runs.
struct GameSwitches {
    bool GUIDE_SKIP = false;           // true stops every step of the tutorial
    double global_rhythm = 1;          // speed of the battle's playback
    double global_frame_rate = 0.033;  // seconds between its steps
};
GameSwitches& game_switches();
void setGuideOpen(bool open);  // kept on the device; the tutorial is on whatever it says, see getGuideOpen

// Labels of costumes, from 1: the text, and the colour at the place before.
std::string fashionLabel(int label);
inline constexpr eng::Color FASHION_LABLES_COLORS[] = {
    {255, 149, 146}, {225, 167, 93},  {98, 113, 214}, {214, 101, 155}, {180, 114, 239},
    {222, 136, 209}, {116, 184, 103}, {246, 126, 93}, {44, 177, 135},  {139, 136, 214},
};

namespace IDOL_TYPE = rules::IDOL_TYPE;

}  // namespace app
