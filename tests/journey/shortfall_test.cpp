// A cost that the player can't cover leads to where there is more, and back.
#include <gmock/gmock.h>

#include "app/vo/game_data.h"
#include "tools/drive/client_driver.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

// Follows one upgrade through a lack of wood: the upgrade window leads to the tips, these to the
// supplement window, and closing that one leads back to the upgrade, which then starts.
TEST(Shortfall, ABuildingRisesOnceItsWoodIsThere) {
    constexpr int building = 21;
    drive::ClientDriver client;
    client.signIn();
    client.server().skip(3600);  // the builder comes home
    // The stock is changed in the server's world, so the second sign-in comes after it.
    Value amounts = client.server().world().playerNamed("青崖")->status["res"_k];
    amounts.set("wood"_k, 500);
    client.signIn();
    client.open("mainscene");
    client.wait(1);
    auto press = [&](const char* path) {
        // Half a second on either side lets windows open or close before the next tap or check.
        client.wait(0.5);
        client.tap(path);
        client.wait(0.5);
    };

    client.open("build_lvup", Value::map({{"id", building}}));
    press("build_lvup/btn_lvup");
    ASSERT_TRUE(client.isOpen("supplement_tips"));
    press("supplement_tips/btn_main");
    press("supplement/list_materials/#0/btn_use");
    EXPECT_FALSE(client.isOpen("supplement_tips")) << "nothing is short any more";
    press("supplement/btn_win_close");
    // The last entry is the screen on top, so the second press reaches the upgrade window again.
    EXPECT_EQ(client.openScreens().back(), "build_lvup");
    press("build_lvup/btn_lvup");
    EXPECT_EQ(app::game_data->getBuildingDataBybId(building).integer("status"_k), 1) << "it is being raised";
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

}  // namespace
