// Shows every widget and form of the UI library, each reacting to the mouse.
//     gallery                   in a window
//     gallery texts shot.png    one page as a picture, without a window
#include <cstdio>
#include <string>

#include "app/gallery/pages.h"
#include "app/utils/runtime_options.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/ui/ui.h"

namespace app::gallery {

using namespace eng;

namespace {

// Needs a living Runtime or Driver, because it works through context(). The packages are held
// before anything is created from them, and the returned component lets the caller reach the
// window's controls.
Ref<Component> open() {
    context().packages->hold("ui/Common");
    context().packages->hold("ui/Gallery");

    auto scene = make<Node>();
    context().director->replaceScene(scene);
    auto root = make<UiRoot>();
    scene->add(root);
    auto main = context().packages->create("Gallery", "Main");
    UiRoot::fillScreen(main);
    root->layer(0)->add(main);

    main->get<Text>("window/txt_win_title")->setText("界面图鉴");
    fillButtons(*main->get<Component>("buttons"));
    fillTexts(*main->get<Component>("texts"));
    fillLists(*main->get<Component>("lists"));
    fillMotion(*main->get<Component>("motion"));
    fillFigures(*main->get<Component>("figures"));
    return main;
}

// Lets the chosen page run for 2.5 seconds, so that timers and movements show in the picture. The
// result is 1 if anything was reported on the way, even when the picture itself was saved.
int savePicture(const std::string& page, const std::string& file) {
    Driver driver(runtimeOptions({.graphics = Graphics::Offscreen}));
    open()->controller("page").select(page);
    driver.wait(2.5);
    std::vector<std::string> problems = driver.takeReports();
    if (Outcome saved = driver.savePicture(file); !saved) problems.push_back(saved.error());
    for (const std::string& problem : problems) std::fprintf(stderr, "%s\n", problem.c_str());
    return problems.empty() ? 0 : 1;
}

}  // namespace

int run(int count, char** arguments) {
    // The program's name counts too, so 3 means a page and a file; with any other count the window
    // opens.
    if (count == 3) return savePicture(arguments[1], arguments[2]);
    Runtime runtime(runtimeOptions({.title = "界面图鉴"}));
    auto main = open();
    // Refers to the local runtime, which stays in place while its run() below is working.
    main->get<Button>("window/btn_win_close")->onClick([&] { runtime.quit(); });
    runtime.run();
    return 0;
}

}  // namespace app::gallery

int main(int count, char** arguments) { return app::gallery::run(count, arguments); }
