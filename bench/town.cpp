// The town at rest: all layers, nine buildings, the HUD and 28 building timers.
#include <malloc.h>

#include <cstdio>

#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "tools/drive/client_driver.h"

namespace {

void enterTown(drive::ClientDriver& client) {
    client.signIn();
    client.open("mainscene");
    client.wait(5);
}

// With its drawing, into a picture so small that filling it costs nothing.
int measureFrames() {
    constexpr int second = 60;  // frames; each second has one tick of the timers
    drive::ClientDriver client({.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50});
    enterTown(client);
    auto drawSecond = [&] {
        for (int frame = 0; frame < second; ++frame) {
            client.engine().step();
            eng::context().director->draw();
        }
    };
    return bench::run({{.name = "drawn frame of the town at rest",
                        .ours = drawSecond,
                        .limit = 0.004 * second,
                        .steps = second}});
}

int measureMemory() {
    constexpr double settling = 600, hour = 3600;  // seconds; at first caches fill and lists reach their size
    constexpr double aim = 0.1;
    auto megabytes = [] { return static_cast<double>(mallinfo2().uordblks) / 1e6; };
    drive::ClientDriver client;
    enterTown(client);
    client.wait(settling);
    const double before = megabytes();
    client.wait(hour);
    const double growth = megabytes() - before;
    const bool met = growth <= aim;
    std::printf("%-44s ours %6.3f MB  yardstick %6.2f MB  %27s\n", "memory after an hour in the town", growth,
                aim, met ? "met" : "MISSED");
    return met ? 0 : 1;
}

}  // namespace

int main() {
    const int grows = measureMemory();  // first: the software rasteriser keeps memory of its own
    return measureFrames() | grows;
}
