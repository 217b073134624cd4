// The client as a program: a window, the engine's services and the game. Settings come from the environment,
// see BuildSettings::fromEnvironment.
#include <iostream>

#include "app/frame/root_controller.h"
#include "app/game.h"
#include "app/screens.h"
#include "app/utils/build_settings.h"
#include "app/utils/crash_report.h"
#include "app/utils/log.h"
#include "app/utils/runtime_options.h"
#include "engine/base/context.h"
#include "engine/runtime/runtime.h"
#include "engine/scene/director.h"
#include "engine/store/files.h"
#include "engine/store/folder_lock.h"

int main(int count, char** arguments) {
    const std::string root = count > 1 ? arguments[1] : ".";  // the folder that holds res/
    eng::Runtime runtime(app::runtimeOptions({.title = "仙府", .root = root}));
    const eng::FolderLock folder(eng::context().files->writable().path());
    if (folder.taken()) {
        std::cerr << "another client plays in " << eng::context().files->writable().path() << '\n';
        return 1;
    }
    eng::context().director->showStatistics(app::build_settings().DEBUG_FPS);
    eng::setErrorHook(app::reportFault);
    app::setCrashReporter([](const std::string& message, const std::string& trace) {
        std::cerr << message << '\n' << trace;
    });

    app::log::print({"=======>>> game main start =========>>>>"});
    app::game_mgr.set(std::make_shared<app::Game>(app::allScreens()));
    runtime.onForeground([](bool foreground) { app::game_mgr->foregroundChanged(foreground); });
    app::game_mgr->onExit = [&] { runtime.quit(); };
    app::game_mgr->run();
    runtime.run();
    app::game_mgr->shutDown();  // while the engine still stands
    app::game_mgr.set(nullptr);
}
