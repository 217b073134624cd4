/*
 * Checks small helpers of the user interface on a stage with simulated touches: a group of tabs,
 * vector arithmetic, the debug overlay and a scrolling field of cells. Callbacks append letters to
 * a string, so one comparison covers both which calls were made and their order.
 */
#include <numbers>

#include "app/rules/vector2d.h"
#include "app/ui/debug_overlay.h"
#include "app/ui/menu_handler.h"
#include "app/ui/ui_tableview_mul.h"
#include "app/utils/log.h"
#include "tests/scene/stage.h"

namespace {

using namespace app;

class UiHelpers : public Stage {
  protected:
    // The overlay shows the global log, which is set here and cleared again after the test.
    UiHelpers() { game_log.set(std::make_shared<GameLog>()); }
    ~UiHelpers() override { game_log.set(nullptr); }
};

TEST_F(UiHelpers, WorkAsAGroup) {
    std::string shown;
    bool allowed = false;
    MenuHandler tabs(
        {[&](bool on) { shown += on ? "A" : "a"; }, [&](bool on) { shown += on ? "B" : "b"; }},
        [&](int) { return allowed; }, "tabs");
    EXPECT_EQ(tabs.selected(), 0);
    allowed = true;
    // Tabs count from 1, and 0 means that none is selected. Tab 2 hides the first and shows the
    // second, "aB"; tab 3 has no callback and adds nothing.
    for (int tab : {1, 1, 2, 3}) tabs.onClick(tab);
    EXPECT_EQ(shown, "AAaB");

    // A zero vector has no direction, so the length is laid along x.
    EXPECT_EQ(vector2d::setLength({}, 5), (eng::Vec2{5, 0}));
    EXPECT_NEAR(vector2d::angleBetween({2, 0}, {0, 3}), std::numbers::pi / 2, 1e-6);
    EXPECT_EQ(vector2d::screenToIso(vector2d::isoToScreen(3, 0, 1)), (eng::Vec2{3, 1}));

    game_log->add("a line");
    ShowDebugLogWin();
    ShowDebugLogWin();
    DebugPoint({5, 5}, *scene);
    // The second call opens no second window: the two children are the window and the point.
    ASSERT_EQ(scene->children().size(), 2u);
    auto window = scene->child("debugLogWin");
    // Touch y grows downwards and the position's y upwards, so 400 to 300 moves the window by
    // +100. A drag leaves it open, while a tap closes it.
    driver.drag({600, 400}, {600, 300});
    EXPECT_EQ(window->position(), (eng::Vec2{0, 100}));
    driver.tap({600, 300});
    EXPECT_TRUE(window->disposed());
}

TEST_F(UiHelpers, AFieldOfCellsTellsClicksFromLongOnes) {
    using Field = ui_tableview_mul;
    std::string heard;
    auto field = eng::make<Field>(Field::Options{
        .viewSize = {300, 200},
        .totalItem = 7,
        .column = 3,
        .row = 2,
        .itemOnClick = [&](Field::Event event, int index, auto,
                           auto&) { heard += "hucl"[static_cast<int>(event)] + std::to_string(index); },
        .isCycle = true});
    field->setXY(100, -300);
    scene->add(field);
    field->scroll().setOffset({0, 0});
    // Cells are 100 wide and the field starts at x = 100, so x = 250 lies in column 1. In row 1
    // that makes index 3 + 1 = 4.
    const eng::Vec2 fifth = {250, 600};
    driver.tap(fifth);
    EXPECT_EQ(heard, "h4u4c4");
    heard.clear();
    driver.press(fifth);
    driver.wait(0.2);
    driver.release();
    // A long press is reported while the finger is still down, and the release after it is no
    // click.
    EXPECT_EQ(heard, "h4l4u4");
}

}  // namespace
