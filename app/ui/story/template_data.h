#pragma once

#include <array>

#include "engine/base/geometry.h"

// What a dialogue can be laid out with, beside the boxes of the package "Dialog".
namespace app::ui::story::TemplateData {

struct Plate {  // with the speaker's name, from the middle of the box, y up
    const char* picture;
    eng::Vec2 at;
};

inline constexpr std::array<eng::Color, 5> BACKGROUNDS{
    {{205, 166, 253}, {180, 201, 124}, {108, 123, 199}, {48, 160, 255}, {14, 215, 113}}};
inline constexpr std::array<const char*, 3> BOXES{
    "ui/opera_new/dialog_b01.png", "ui/opera_new/dialog_b02.png", "ui/opera_new/dialog_b03.png"};
inline constexpr Plate LEFT{"ui/opera_new/dtitle_bg_left.png", {-175, 160}};
inline constexpr Plate RIGHT{"ui/opera_new/dtitle_bg_right.png", {175, 160}};
inline constexpr float CONTENT_X = -330;
inline constexpr eng::Size CONTENT{660, 150};

}  // namespace app::ui::story::TemplateData
