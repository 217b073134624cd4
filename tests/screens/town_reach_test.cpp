// The town's buildings, pressed where their pictures stand, and the buttons beside them.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/ui/home/view.h"
#include "app/ui/mainscene/function_pop/view.h"
#include "app/ui/mainscene/view.h"
#include "app/vo/buildings.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "tests/screens/reach.h"
#include "tools/drive/client_driver.h"

namespace {

class TownReach : public testing::TestWithParam<int> {
  protected:
    // The screen must be open. The cast to a reference throws if its view is of another type.
    template <class View>
    View& viewOf(const char* screen) const {
        return dynamic_cast<View&>(*app::rootController->find(screen)->viewOf());
    }
    // Checks two things: that the menu stands at this building, within 15 units of the point the
    // building names for it, and that each of its buttons can be pressed.
    void expectMenuOf(const app::ui::building::BuildingNode& building) const {
        auto& menu = viewOf<app::ui::mainscene::function_pop::View>("mainscene.function_pop");
        ASSERT_TRUE(menu.button(1));
        const eng::Vec2 ring = menu.button(1)->parent()->worldPoint({});
        EXPECT_LT((ring - building.menuInWorld()).length(), 15) << "another building's menu";
        // Buttons are numbered from 1 without gaps; the first number that has none ends the loop.
        for (int number = 1; auto button = menu.button(number); ++number)
            EXPECT_TRUE(drive::hears(
                *button, button->worldPoint({button->size().width / 2, button->size().height / 2})))
                << "button " << number;
    }
    enum class Part { Picture, Board };
    // Brings the chosen part of a building between the buttons at the sides, then taps its middle
    // on the screen.
    static void tap(drive::ClientDriver& client, app::ui::building::BuildingPanorama& panorama,
                    const app::ui::building::BuildingNode& building, Part part) {
        constexpr float HUD = 260;  // its buttons at either side
        // Worked out anew at each call, as scrolling moves the building. The board's box is
        // measured in its parent, the skeleton's bounds in the skeleton itself, hence the
        // different nodes that convert them.
        const auto middle = [&] {
            const eng::Node& board = building.board();
            return eng::context().director->worldToScreen(
                part == Part::Board ? board.parent()->worldPoint(board.box().centre())
                                    : building.skeleton().worldPoint(building.skeleton().bounds().centre()));
        };
        // Back to the same start each time, so the result doesn't depend on the building tapped
        // before.
        panorama.scrollToPercent(0, 0);
        client.wait(0.1);
        // At a width of 1000 the middle has to lie from 260 to 740, or the panorama is scrolled to
        // the building.
        if (middle().x < HUD || middle().x > eng::context().director->size().width - HUD) {
            panorama.bringIntoView(building);
            client.wait(0.1);
        }
        client.engine().tap(middle());
        client.wait(1);
    }
};

TEST_P(TownReach, BuildingsOpenUnderTheFinger) {
    drive::ClientDriver client({.width = GetParam()});
    client.signInFor("mainscene@late");
    client.enterTown();
    client.wait(3);
    auto& panorama = viewOf<app::ui::mainscene::View>("mainscene").panorama();
    for (const auto& building : panorama.buildings()) {
        // Buildings without a node to hit can't be tapped and are passed over.
        if (!building->hitNode()) continue;
        SCOPED_TRACE(building->name());
        tap(client, panorama, *building, Part::Picture);
        ASSERT_TRUE(client.isOpen("mainscene.function_pop"));
        expectMenuOf(*building);
        // Closed before the next building, or its check would find this menu still open and pass
        // without a new one.
        app::rootController->closeView("mainscene.function_pop");
        client.wait(0.5);
    }
}

// What a tap on the middle of each house leads to, and one on the board with its name.
TEST_P(TownReach, EveryHouseOfTheHomeOpensWhatItIs) {
    using namespace app::buildings;
    drive::ClientDriver client({.width = GetParam()});
    client.signInFor("mainscene@late");
    client.enterTown();
    client.open("home");
    client.wait(1);
    auto expectOpens = [&](int kind, Part part) {
        auto& panorama = viewOf<app::ui::home::View>("home").panorama();
        const auto building = panorama.building(kind);
        SCOPED_TRACE(building->name() + (part == Part::Board ? ", board" : ""));
        tap(client, panorama, *building, part);
        // The last in the list is the screen opened latest. The name is kept, since the same
        // screen is closed at the end, whichever it was.
        const std::string opened = client.openScreens().back();
        // These two lead straight to a screen of their own; the others show the menu at the
        // building first.
        if (kind == KIND_COSTUMES || kind == KIND_FIELD) {
            EXPECT_EQ(opened, placeOf(kind).entrance);
        } else {
            ASSERT_EQ(opened, "mainscene.function_pop");
            expectMenuOf(*building);
        }
        app::rootController->closeView(opened);
        client.wait(0.5);
    };
    // Eight houses with two parts each make 16 taps at every width.
    for (const int kind : {KIND_RALLIES, KIND_SCIENCE, KIND_HELP, KIND_SCOUTS, KIND_HOT_SPRING, KIND_COSTUMES,
                           KIND_FIELD, KIND_BUILDERS})
        for (const Part part : {Part::Picture, Part::Board}) expectOpens(kind, part);
}

// The number is the window's width, which decides how much of the panorama is free between the
// side buttons.
INSTANTIATE_TEST_SUITE_P(Widths, TownReach, testing::Values(1000, 1334, 1624, 1800));

}  // namespace
