// From the world map into a block, to a mine, and home with what it held.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/ui/mine/view.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "tools/drive/client_driver.h"

using eng::Value;

namespace {

// One team is sent to a mine through the same windows a player uses, and the server's time is then
// moved on until the team has brought its load home. The food in the client's data is compared
// before the departure, just after it and at the end.
TEST(GatheringJourney, ATeamBringsHomeWhatAMineHolds) {
    constexpr int CURRENCY = 1, FOOD = 3;
    constexpr const char* HOME = "16-16";
    drive::ClientDriver client;
    client.signIn();
    client.open("mainscene");
    client.wait(2);
    const auto food = [] { return app::game_data->player->countForType(CURRENCY, FOOD); };
    const std::int64_t before = food();

    client.open("mine", Value::map({{"map_id", HOME}}));
    client.wait(2);
    const auto& map = static_cast<app::ui::mine::View&>(*app::rootController->find("mine")->viewOf());
    // The block's middle is a place on the map. Taking off the scroll offset turns it into the
    // place on the screen where the tap must land.
    client.engine().tap(app::rules::Block::read(HOME)->middle() - map.camera().scroll().offset());
    ASSERT_TRUE(client.untilOpen("mine.detail"));
    client.wait(1);
    client.tap("mine.detail/com_map/1");
    client.wait(0.5);
    client.tap("popup/btn_mine");
    ASSERT_TRUE(client.untilOpen("formation_mul"));
    client.wait(1);
    client.tap("formation_mul/btn_action");
    ASSERT_TRUE(client.untilClosed("formation_mul"));
    ASSERT_TRUE(client.untilShows("mine.detail/com_map/1/group_avatar"));
    // Sending the team out must not pay anything yet.
    EXPECT_EQ(food(), before);

    client.server().skip(6 * 3600);
    EXPECT_TRUE(client.until([&] { return food() > before; }));
    // The wait above ends at the first rise. A second later the sum must still be exact, so
    // nothing is paid twice.
    client.wait(1);
    EXPECT_EQ(food(), before + 216000);
    client.tap("mine.detail/btn_close");
    EXPECT_TRUE(client.untilClosed("mine.detail"));
    EXPECT_TRUE(client.isOpen("mine"));
    EXPECT_THAT(client.takeReports(), testing::IsEmpty());
}

}  // namespace
