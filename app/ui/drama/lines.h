#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace app::ui::drama {

// What one speaker says. The side is -1 for the left, 0 for the middle and 1 for the right.
struct Line {
    std::string text, speaker;
    std::string character;  // a row of "character_detail", who is seen speaking
    int side = 0;
};

// From the form of the table: "[text,speaker,character,side],[text,speaker,character,side]".
std::vector<Line> readLines(std::string_view detail);

}  // namespace app::ui::drama
