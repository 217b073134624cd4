#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/text.h"

// The texts of stories, which appear character by character.
namespace app::ui::story {

// Runs of "[#RRGGBB]…[/]" in their own colour, all else in that of the style. A bracket that opens no
// complete run is text.
std::vector<eng::TextRun> formatDialog(std::string_view text, const eng::TextStyle& style);

}  // namespace app::ui::story
