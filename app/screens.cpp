#include "app/screens.h"

#include "app/frame/screen.h"

#define DECLARE(path)         \
    namespace app::ui::path { \
    Screen screen();          \
    }
APP_SCREENS(DECLARE)
#undef DECLARE

namespace app {

namespace {

std::string nameOf(std::string path) {
    for (std::size_t at; (at = path.find("::")) != std::string::npos;) path.replace(at, 2, ".");
    return path;
}

}  // namespace

const std::vector<ScreenEntry>& allScreens() {
#define ENTRY(path) {nameOf(#path), &ui::path::screen},
    static const std::vector<ScreenEntry> screens{APP_SCREENS(ENTRY)};
#undef ENTRY
    return screens;
}

}  // namespace app
