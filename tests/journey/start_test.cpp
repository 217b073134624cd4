// From the first frame into the town, by taps and keys alone.
#include <gmock/gmock.h>

#include "app/game.h"
#include "app/vo/game_data.h"
#include "engine/net/network.h"
#include "tools/drive/client_driver.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Start : public testing::Test {
  protected:
    Start() { eng::pretendNetwork(eng::Network{.reachable = true, .wifi = true}); }
    ~Start() override {
        EXPECT_THAT(client.takeReports(), IsEmpty());
        eng::pretendNetwork({});
    }

    void signInAs(const char* account) {
        ASSERT_TRUE(client.untilOpen("login.accountlogin"));
        client.type("login.accountlogin/input_account", account);
        client.type("login.accountlogin/input_password", account);
        client.tap("login.accountlogin/btnLogin");
        ASSERT_TRUE(client.untilClosed("login.accountlogin"));
        ASSERT_TRUE(client.until([&] { return client.has("login/btnEnterGame"); }));
    }

    drive::ClientDriver client;
};

TEST_F(Start, AKnownPlayerReachesTheTown) {
    app::game_mgr->run();
    EXPECT_TRUE(client.isOpen("update_scene"));
    signInAs("early");
    EXPECT_THAT(client.text("login/comServerInfo/lbServerName"), testing::HasSubstr("区"));
    client.tap("login/comServerInfo");
    ASSERT_TRUE(client.untilOpen("login.selectserver"));
    client.tap("login.selectserver/serverList/#0");
    ASSERT_TRUE(client.untilClosed("login.selectserver"));
    client.tap("login/btnEnterGame");
    ASSERT_TRUE(client.untilOpen("loading_scene"));
    ASSERT_TRUE(client.untilOpen("mainscene"));
    EXPECT_GT(app::game_data->getBuildingData().size(), 8u);
    EXPECT_GT(app::game_data->getServerTime(), 0);
}

TEST_F(Start, ANewPlayerIsRegisteredOnTheWay) {
    app::game_mgr->run();
    signInAs("newcomer");
    client.tap("login/btnEnterGame");
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(Start, ARefusedAccountStaysAtTheLogin) {
    app::game_mgr->run();
    ASSERT_TRUE(client.untilOpen("login.accountlogin"));
    client.type("login.accountlogin/input_account", "early");
    client.type("login.accountlogin/input_password", "wrong");
    client.tap("login.accountlogin/btnLogin");
    client.wait(1);
    EXPECT_TRUE(client.isOpen("login.accountlogin"));
    EXPECT_FALSE(client.has("login/btnEnterGame"));
}

}  // namespace
