// What other screens need at their first opening is made ready while the player looks at the town.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "engine/base/context.h"
#include "engine/ui/packages.h"
#include "tools/drive/client_driver.h"

namespace {

TEST(Preparation, ReadsEveryPackageWithoutAComplaint) {
    drive::ClientDriver client(
        {.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50, .usesThreads = true});
    client.signIn();
    client.enterTown();
    auto ready = [](const char* package) { return eng::context().packages->loaded(package) != nullptr; };
    EXPECT_FALSE(ready("Gacha"));
    client.open("backpack");
    client.wait(20);
    EXPECT_FALSE(ready("Gacha")) << "a player who does something has all of the frame";
    app::rootController->closeView("backpack");
    client.wait(20);
    for (const char* package : {"Gacha", "Rank", "Vip"}) EXPECT_TRUE(ready(package)) << package;
    EXPECT_THAT(client.takeReports(), testing::IsEmpty());
}

}  // namespace
