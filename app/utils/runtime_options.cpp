/*
 * Fills in the names, fonts and sizes that the engine needs and leaves the other options as the
 * caller gave them.
 */
#include "app/utils/runtime_options.h"

#include "app/utils/build_settings.h"

namespace app {

eng::RuntimeOptions runtimeOptions(eng::RuntimeOptions run) {
    const auto& font = build_settings().GAME_FONT;
    // Replaces `names` as a whole, including what the caller had set there.
    run.names = {
        .program = "client",
        .shipped = {"", "build/art"},
        .resources = "res/",
        .design = DESIGN_SIZE,
        .narrowest = DESIGN_SIZE.height * 4 / 3,
        .fonts = {{"ui_bold", font.bold},
                  {"ui_regular", font.regular},
                  {"common_fnt_title_label", font.title}},
        .font = "ui_regular",
        .boldFont = "ui_bold",
        .commonPackage = "Common",
        .icon = "icon/program.png",
    };
    return run;
}

}  // namespace app
