// The player's ways through the home, by taps on what shows.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/rules/building_kinds.h"
#include "app/ui/home/view.h"
#include "app/ui/mainscene/view.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

using app::buildings::KIND_HELP, app::buildings::KIND_SCOUTS, app::buildings::KIND_COSTUMES;

// Each test starts inside the home, reached by the same button that later leads back. The helpers
// look up the views on every call, so the window they ask for has to be open.
class Home : public drive::InTown {
  protected:
    Home() {
        enterTown();
        client.tap("widget/btn_go_home");
        client.wait(1);
    }
    const app::ui::home::Panorama& panorama() const {
        return dynamic_cast<app::ui::home::View&>(*app::rootController->find("home")->viewOf()).panorama();
    }
    const eng::Node& town() const {
        return dynamic_cast<app::ui::mainscene::View&>(*app::rootController->find("mainscene")->viewOf())
            .backdrop();
    }
    // Goes from the middle of the building's own hit area through world to screen coordinates. The
    // result holds for the present scroll only, so ask again after the panorama has moved.
    eng::Vec2 middleOf(int kind) const {
        const eng::Node& hit = *panorama().building(kind)->hitNode();
        return eng::context().director->worldToScreen(
            hit.worldPoint({hit.size().width / 2, hit.size().height / 2}));
    }
    void tapBuilding(int kind) {
        client.engine().tap(middleOf(kind));
        client.wait(0.6);
    }
};

TEST_F(Home, OpensOverTheTownAndLeadsBack) {
    ASSERT_TRUE(client.isOpen("home"));
    EXPECT_TRUE(panorama().avatar().visible());
    EXPECT_FALSE(town().visible()) << "nobody sees it";
    client.tap("widget/btn_go_home");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("home"));
    EXPECT_TRUE(town().visible());
}

TEST_F(Home, ABuildingOpensItsMenuAndADragOnlyScrolls) {
    const eng::Vec2 scouts = middleOf(KIND_SCOUTS);
    // The drag starts on a building on purpose: if its release counted as a tap, the menu would
    // open.
    client.engine().drag(scouts, {scouts.x - 300, scouts.y}, 0.5);
    client.wait(1);
    EXPECT_GT(panorama().offset().x, 100);
    EXPECT_FALSE(client.isOpen("mainscene.function_pop"));

    // tapBuilding() works out the place anew, as the one in scouts is out of date after the drag.
    tapBuilding(KIND_SCOUTS);
    ASSERT_TRUE(client.isOpen("mainscene.function_pop"));
    // The window wants the building's own id, which is looked up by its kind.
    client.open("build_lvup", Value::map({{"id", app::game_data->getBuildingDataById(KIND_SCOUTS)["id"_k]}}));
    client.wait(0.5);
    client.tap("build_lvup/btn_win_close");
    client.wait(0.5);
    tapBuilding(KIND_COSTUMES);  // has no menu
    EXPECT_FALSE(client.isOpen("mainscene.function_pop"));
}

TEST_F(Home, ALinkBringsABuildingOfTheFarEndIntoView) {
    app::rootController->updateMsg("lockViewPort"_k, Value::list({KIND_HELP}), "home");
    ASSERT_TRUE(client.untilOpen("mainscene.function_pop"));
    // The message has scrolled the panorama, so the middle is read only now, after the menu has
    // opened.
    const float x = middleOf(KIND_HELP).x;
    EXPECT_GT(x, 0);
    EXPECT_LT(x, 1334);
}

}  // namespace
