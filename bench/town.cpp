// The town at rest: all layers, nine buildings, the HUD and 28 building timers.
#include <malloc.h>

#include "app/frame/root_controller.h"
#include "app/ui/mainscene/view.h"
#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/draw/window_frame.h"
#include "engine/scene/director.h"
#include "tools/drive/client_driver.h"

namespace {

void enterTown(drive::ClientDriver& client) {
    client.signIn();
    client.open("mainscene");
    client.wait(5);
}

// With its drawing.
int measureFrames() {
    constexpr int second = 60;  // frames; each second has one tick of the timers
    drive::ClientDriver client({.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50});
    enterTown(client);
    auto drawSecond = [&] {
        for (int frame = 0; frame < second; ++frame) {
            client.engine().step();
            eng::WindowFrame::redraw();
            eng::context().director->draw();
        }
    };
    return bench::run({{.name = "drawn frame of the town at rest",
                        .ours = drawSecond,
                        .limit = 320e-6 * second,
                        .steps = second}});
}

int measureMemory() {
    constexpr double settling = 600, hour = 3600;  // seconds; at first caches fill and lists reach their size
    auto megabytes = [] { return static_cast<double>(mallinfo2().uordblks) / 1e6; };
    drive::ClientDriver client;
    enterTown(client);
    client.wait(settling);
    const double before = megabytes();
    client.wait(hour);
    return bench::told("memory after an hour in the town", megabytes() - before, "MB", 0.1);
}

// A window that nobody touches, over the town: what is drawn again of 100 frames, and how much of the screen.
int measureRest() {
    drive::ClientDriver client({.graphics = eng::Graphics::Offscreen});
    enterTown(client);
    client.open("backpack");
    client.wait(3);
    eng::Director& director = *eng::context().director;
    director.draw();
    eng::WindowFrame::wasDrawn();
    int drawn = 0;
    for (int frame = 0; frame < 100; ++frame) {
        client.step();
        director.draw();
        drawn += eng::WindowFrame::wasDrawn();
    }
    return bench::told("frames drawn of 100 under a resting window", drawn, "", 10) |
           bench::told("screenfuls a frame under a window", eng::WindowFrame::screenfuls(), "", 2.5);
}

// From the finger's release until the building's menu opens, at ten moments of the second in which all
// buildings tick.
int measureTap() {
    constexpr int MAIN_HALL = 1, second = 60;
    drive::ClientDriver client;
    enterTown(client);
    int most = 0;
    for (int moment = 0; moment < second; moment += second / 10) {
        client.step(second + second / 10);
        const auto& town =
            dynamic_cast<app::ui::mainscene::View&>(*app::rootController->find("mainscene")->viewOf());
        const eng::Node& building = *town.panorama().building(MAIN_HALL)->hitNode();
        client.engine().press(eng::context().director->worldToScreen(
            building.worldPoint({building.size().width / 2, building.size().height / 2})));
        client.engine().release();
        int frames = 1;
        while (!client.isOpen("mainscene.function_pop") && ++frames < second) client.step();
        most = std::max(most, frames);
        app::rootController->closeView("mainscene.function_pop");
    }
    return bench::told("frames until a tap in the town acts", most, "", 2);
}

}  // namespace

int main() {
    bench::fillPixelsApart();
    const int grows = measureMemory();  // first: the software rasteriser keeps memory of its own
    return measureFrames() | measureRest() | measureTap() | grows;
}
