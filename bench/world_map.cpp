// The world map under the finger: every frame shows another part of it.
#include <cmath>

#include "app/frame/root_controller.h"
#include "app/ui/mine/view.h"
#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "tools/drive/client_driver.h"

namespace {

constexpr int SECOND = 60;  // frames

}  // namespace

int main() {
    bench::fillPixelsApart();
    drive::ClientDriver client({.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50});
    client.signIn();
    client.open("mainscene");
    client.wait(2);
    const int opens = bench::run({{.name = "the world map opens",
                                   .ours =
                                       [&] {
                                           // Each run closes what it opened, so that the next one
                                           // opens the map anew.
                                           client.open("mine");
                                           client.step(3);
                                           app::rootController->closeView("mine");
                                       },
                                   .limit = 5e-3}});
    client.open("mine");
    client.wait(2);
    // Belongs to the view opened just above. It is taken after the last closeView, as each opening
    // before it was closed again.
    const auto& camera =
        static_cast<app::ui::mine::View&>(*app::rootController->find("mine")->viewOf()).camera();
    // The way is kept between calls, so each second goes on where the last one ended instead of
    // showing the same stretch.
    auto drawSecond = [&, way = 0.f]() mutable {
        for (int frame = 0; frame < SECOND; ++frame) {
            way += 0.01f;
            // Stays between 100 and 4900 across and between 100 and 3100 down. The factor 1.3 puts
            // the two out of step, so the path isn't a plain ellipse. A frame moves at most about
            // 24 across.
            camera.scroll().setOffset({2500 + 2400 * std::sin(way), 1600 + 1500 * std::cos(way * 1.3f)});
            client.engine().step();
            eng::context().director->draw();
        }
    };
    // One call draws 60 frames, so the limit for a single frame is multiplied by as many.
    const int scrolls = bench::run({{.name = "drawn frame of the world map scrolling",
                                     .ours = drawSecond,
                                     .limit = 500e-6 * SECOND,
                                     .steps = SECOND}});
    // From here on the same path is drawn with the map's scale switched.
    client.tap("mine/btn_map_scale");
    client.wait(1);
    const int far = bench::run({{.name = "drawn frame of the whole world map",
                                 .ours = drawSecond,
                                 .limit = 1.7e-3 * SECOND,
                                 .steps = SECOND}});
    return opens | scrolls | far;
}
