/*
 * Expands the list in screens.def twice, first to declare a screen() in the namespace of each
 * path, then to pair its address with a dotted name.
 */
#include "app/screens.h"

#define SCREEN(path)          \
    namespace app::ui::path { \
    Screen screen();          \
    }
#include "app/screens.def"
#undef SCREEN

namespace app {

namespace {

// "shop::new_" becomes "shop::new_::", "shop::new::", "shop.new." and at last "shop.new".
std::string nameOf(std::string path) {
    path += "::";  // an underscore before it is the namespace's alone
    for (const auto& [written, meant] : {std::pair{"_::", "::"}, {"::", "."}})
        for (std::size_t at; (at = path.find(written)) != std::string::npos;)
            path.replace(at, std::string_view(written).size(), meant);
    path.pop_back();
    return path;
}

}  // namespace

const std::vector<ScreenEntry>& allScreens() {
#define SCREEN(path) {nameOf(#path), &ui::path::screen},
    static const std::vector<ScreenEntry> screens{
#include "app/screens.def"
    };
#undef SCREEN
    return screens;
}

}  // namespace app
