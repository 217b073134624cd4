#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/rules/goods.h"
#include "engine/base/geometry.h"
#include "engine/ui/markup.h"

namespace app {

// A short message that rises over the scene and goes by itself. Plain text shows as it is.
struct Toast {
    eng::Markup text;
    bool combat = false;          // on the ground of combat power
    std::optional<eng::Vec2> at;  // of the screen, from its upper left; else in its upper part
};

// The next one pushes it away. There are two places that know nothing of each other; the second is for
// changes of combat power.
void addMoveTips(const Toast& toast);
void addMoveTips2(const Toast& toast);
inline void addMoveTips(const eng::Markup& text) { addMoveTips(Toast{.text = text}); }
// The game's own data are wrong or lack something: told as a warning, too, which fails the tests.
void showFault(const std::string& text);

// A piece of a toast about goods: their picture or their name, with how many there are, or a text.
struct ToastEntry {
    std::string text;
    rules::Goods itemIcon, itemText;
    eng::Color color{212, 255, 177};
    float fontSize = 26;
};
eng::Markup toastText(const std::vector<ToastEntry>& entries);

}  // namespace app
