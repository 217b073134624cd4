// What the graphics card holds: in the town, with what is made ready there for other screens, and at most on
// a walk through all screens.
#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/screens.h"
#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/draw/atlas.h"
#include "engine/draw/fonts.h"
#include "engine/draw/window_frame.h"
#include "engine/scene/director.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

namespace {

constexpr int MOMENT = 40;  // frames

double megabytes() { return static_cast<double>(eng::textureBytes()) / 1e6; }

double mostWhile(drive::ClientDriver& client, int frames) {
    double most = 0;
    for (int i = 0; i < frames; ++i) {
        client.step();
        eng::context().director->draw();
        most = std::max(most, megabytes());
    }
    return most;
}

// A scene takes the town's place, which then opens again.
double walk(drive::ClientDriver& client) {
    double most = 0;
    for (const app::ScreenEntry& screen : app::allScreens()) {
        const eng::Value cases = drive::casesOf(screen.name);
        const auto& [name, params] = *cases.entries().begin();
        client.open(screen.name, params);
        most = std::max(most, mostWhile(client, MOMENT));
        if (app::rootController->getRootControl()->name() != "mainscene") client.open("mainscene");
        app::rootController->cleanPopStack();
    }
    return most;
}

}  // namespace

int main() {
    drive::ClientDriver client(
        {.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50, .usesThreads = true});
    eng::context().fonts->setPixelsPerPoint(1);
    client.signIn();
    client.enterTown();
    mostWhile(client, 30 * MOMENT);
    eng::WindowFrame::redraw();
    eng::context().director->draw();
    const int town =
        bench::told("textures in the town", megabytes(), "MB", 80) |
        bench::told("draw calls of the town", eng::context().director->canvas().lastFrame().draws, "", 48);
    return town | bench::told("textures on a walk through all screens", walk(client), "MB", 160);
}
