// Screens open, close and scroll without a stutter.

#include "engine/ui/ui.h"
#include "app/utils/runtime_options.h"
#include "bench/frame/bench.h"
#include "engine/draw/fonts.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/store/files.h"

using namespace eng;

namespace {

// A screen of 100 children, as screens are: rows of a picture, a label, a framed text and a button.
std::string screen() {
    // Each of the 25 rounds adds four children at one place, which makes the 100. The controller's
    // two pages are there for the framed text, which shows on page 0 only.
    std::string text = "<package><component name='Main' size='1334x750'><controller name='c1' pages='2'/>";
    for (int i = 0; i < 25; ++i) {
        // Five columns and five rows: i = 7 gives column 2 and row 1, so "520,150". The last panel
        // ends at 1290 by 740, still within the screen's 1334 by 750.
        std::string at = " at='" + std::to_string(i % 5 * 260) + "," + std::to_string(i / 5 * 150) + "'";
        text += "<image src='Common/panel_row' size='250x140' keep='center'" + at + "/>";
        text += "<text name='name" + std::to_string(i) + "' style='bold' text='第" + std::to_string(i) +
                "席'" + at + "/>";
        text += "<text size='240x30' style='small' text='战力 {num=12000}' show='c1:0'" + at + "/>";
        text += "<button src='Common/button_small_jade' style='buttonsmall' title='前往'" + at + "/>";
    }
    return text +
           "</component><component name='row' size='400x60'><image src='Common/panel_row' size='400x60'/>"
           "<text name='title' at='20,10' size='300x40' style='text'/></component></package>";
}

// Makes a list that differs from the other one in its number of rows alone. Titles repeat after
// 50, so row 9,999 shows 49 and the long list brings no more different texts than the short one.
// The row's look and its renderer are set before the count.
Ref<List> listOf(UiRoot& root, std::size_t rows) {
    auto list = make<List>();
    list->setSize(400, 600);
    list->setVirtual(true);
    list->setRow("ui://Bench/row");
    list->onRender([](int index, Component& row) { row.setTitle(index % 50); });
    list->setCount(rows);
    root.layer(0)->add(list);
    return list;
}

// Up and down over the same stretch, a screen's height in five frames.
void scroll(List& list, int& frame) {
    // The offset rises by 120 a frame to 2400 at frame 20 and is back at 0 at frame 40. Sixty rows
    // of 60 are 3600 high, of which 600 are in view, so even the short list can follow all the
    // way.
    float way = static_cast<float>(++frame % 40);
    list.scroll().setOffset({0, 120 * (way < 20 ? way : 40 - way)});
    list.step(0);
}

}  // namespace

int main() {
    Driver driver(app::runtimeOptions({.graphics = Graphics::None}));
    // The package has to be written before it is held below; if that fails there is nothing to
    // measure.
    if (!context().files->writable().write("Resources/ui/Bench/package.xml", screen())) return 1;
    context().packages->hold("ui/Common");
    context().packages->hold("ui/Bench");
    auto scene = make<Node>();
    auto root = make<UiRoot>();
    scene->add(root);
    context().director->replaceScene(scene);

    auto longList = listOf(*root, 10'000), shortList = listOf(*root, 60);
    // Each list has its own counter, so both go through the same offsets however often either is
    // run.
    int frame = 0, shortFrame = 0;
    return bench::run({
        {
            .name = "a component of 100 children opened and closed",
            .ours =
                [&] {
                    auto main = context().packages->create("Bench", "Main");
                    root->layer(0)->add(main);
                    main->dispose();
                    // Emptied within the measured run, so that clearing away counts as part of
                    // closing and nothing piles up from run to run.
                    context().director->emptyBin();
                },
            .limit = 300e-6,
        },
        {
            .name = "a list of 10,000 rows scrolled, against one of 60",
            .ours = [&] { scroll(*longList, frame); },
            .yardstick = [&] { scroll(*shortList, shortFrame); },
            .aim = 1.2,
        },
    });
}
