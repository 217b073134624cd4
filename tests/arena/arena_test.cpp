// The panels of the arena lie over everything, so they are tapped by their place.
#include <gmock/gmock.h>

#include "tools/drive/client_driver.h"

namespace {

TEST(Arena, OpensItsFightsAndNothingElseSoFar) {
    using testing::ElementsAre;
    // The four buttons stand in one row, 236 apart, from 318 to 1026.
    constexpr eng::Vec2 BACK{55, 55}, FIRST{318, 360}, SECOND{554, 360}, THIRD{790, 360}, FOURTH{1026, 360};
    drive::ClientDriver client;
    // Gives the open screens half a second after the tap, so one list shows both what has opened
    // and what has closed.
    auto screensAfter = [&](eng::Vec2 tap) {
        client.engine().tap(tap);
        client.wait(0.5);
        return client.openScreens();
    };
    client.signIn();
    client.open("mainscene");
    client.open("arena");
    client.wait(1);
    EXPECT_THAT(screensAfter(THIRD), ElementsAre("mainscene", "arena"));
    EXPECT_THAT(screensAfter(FOURTH), ElementsAre("mainscene", "arena"));
    for (eng::Vec2 button : {FIRST, SECOND}) {
        EXPECT_THAT(screensAfter(button), ElementsAre("mainscene", "arena", "arena.battle_log"));
        // The same place serves both layers: here it closes the fights and leaves the arena open,
        // after the loop it closes the arena.
        EXPECT_THAT(screensAfter(BACK), ElementsAre("mainscene", "arena"));
    }
    EXPECT_THAT(screensAfter(BACK), ElementsAre("mainscene"));
    client.tap("widget/pfb_l/btn_task");
    EXPECT_TRUE(client.untilOpen("daily")) << "nothing of the panels is left over the town";
    EXPECT_THAT(client.takeReports(), testing::IsEmpty());
}

}  // namespace
