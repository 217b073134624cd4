// From a task to the button that does it, in the real town.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/data_base.h"
#include "app/ui/game_skip_mng.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "tools/drive/client_driver.h"

using eng::Value;
using eng::operator""_k;

namespace {

// Both tests hand a task to the skip service and follow the ring it puts on the screen. The first
// taps what the ring surrounds and expects the window for raising the building; the second runs
// through several tasks, checks which screen each one opens, and dismisses the ring.
TEST(GoToJourney, TheRingLeadsToTheNextLevelOfABuilding) {
    drive::ClientDriver client;
    client.signIn();
    client.open("mainscene");
    client.wait(1);
    app::game_skip_mng::skipTo(Value::list({1003, 1, 9}));  // the main hall
    ASSERT_TRUE(client.untilOpen("skip_view"));
    client.wait(0.5);

    // The ring's parameters hold the corner and size of its spot. Half the size added to the
    // corner gives the middle: x 100 and width 60 make 130.
    const Value spot = app::rootController->find("skip_view")->modelBase()->params();
    auto number = [&](eng::Key key) { return static_cast<float>(spot.num(key)); };
    const eng::Vec2 middle{number("x"_k) + number("width"_k) / 2, number("y"_k) + number("height"_k) / 2};
    // The spot is given in the scene's coordinates and a tap in the window's, so it is converted
    // first.
    client.engine().tap(eng::context().director->worldToScreen(middle));
    EXPECT_TRUE(client.untilOpen("build_lvup", 2));
    EXPECT_FALSE(client.isOpen("skip_view"));
    EXPECT_THAT(client.takeReports(), testing::IsEmpty());
}

TEST(GoToJourney, TasksOfTheHomesteadPointAtWhatServesThem) {
    drive::ClientDriver client;
    client.signIn();
    client.open("mainscene");
    client.wait(1);
    const std::pair<Value, const char*> goals[] = {
        {Value::list({1017, 4}), "field"},      // sow
        {Value::list({1014, 5000}), "field"},   // harvest jade
        {Value::list({1003, 13, 9}), "field"},  // raise the treasury
        {Value::list({1010, 50}), "hot_springs"},
    };
    // One client serves all the goals, so each round must close the ring before the next opens its
    // own. Three goals share the field, which may then be open already.
    for (const auto& [goal, screen] : goals) {
        SCOPED_TRACE(goal[0].text());
        app::game_skip_mng::skipTo(goal);
        EXPECT_TRUE(client.untilOpen("skip_view"));
        EXPECT_TRUE(client.isOpen(screen));
        client.wait(0.5);  // a player has seen it
        client.engine().tap({667, 20});
        EXPECT_TRUE(client.untilClosed("skip_view"));
    }
    EXPECT_THAT(client.takeReports(), testing::IsEmpty());
}

}  // namespace
