// The scenes in which developers try parts of the client.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "tools/drive/client_driver.h"

namespace {

using eng::operator""_k;

// Each check is started by a message to the root controller, as the scene's own buttons are not
// used. The results are then looked for in the client's log, and no error may have been reported.
TEST(Developers, RunEveryCheckOfTheTestScene) {
    drive::ClientDriver client;
    client.signIn();
    app::build_settings().DEBUG = 2;
    client.open("unit_test");
    ASSERT_TRUE(client.untilOpen("unit_test"));
    for (const char* check : {"touch", "render", "http", "animation", "update"})
        app::rootController->updateMsg("check"_k, check, "parent");
    client.wait(1);
    // Gives the touch check a finger to notice, so it has to come after the checks are started.
    client.engine().tap({667, 375});
    const auto lines = app::game_log->lines();
    for (const char* line : {"true", "getNetData", "update: \t1"})
        EXPECT_THAT(lines, testing::Contains(testing::HasSubstr(line)));
    EXPECT_THAT(client.takeReports(), testing::IsEmpty());
}

}  // namespace
