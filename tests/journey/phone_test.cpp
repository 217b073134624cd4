// The start on a phone, which has permissions to give and a login of its own.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/game.h"
#include "app/services/network_wrap.h"
#include "app/services/upgrade_mng.h"
#include "app/utils/build_settings.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/net/network.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/test_phone.h"

using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Plays the start on a device whose answers the tests control. The fixture hands app::nativeHelper
// a test phone; operations named in its map have a reply prepared there, while the tests give
// others, such as checkPermission, by hand with answer(). ClientDriver lets time pass, taps, and
// tells which screens are open, so each test alternates between phone replies and a look at the
// client. Two tests replace the phone with one that has no prepared replies, to decide the moment
// of each reply themselves.
class Phone : public testing::Test {
  protected:
    // The body runs after both members below are constructed, so the phone reaches the helper once
    // the driver stands and before a test begins.
    Phone() { app::nativeHelper->setPhone(phone); }

    std::shared_ptr<drive::TestPhone> phone = std::make_shared<drive::TestPhone>(std::map<std::string, Value>{
        {"getPlatFormInfo", {}},
        {"sdkInit", Value::map({{"isUseSDKLogin", true}})},
        {"checkLogin", Value::map({{"logged", false}})},
        {"sdkLogin", Value::map({{"token", "of the phone"}, {"token_pt", "a"}})},
    });
    drive::ClientDriver client;
};

TEST_F(Phone, SignsInByItsOwnLoginOnceItMayStart) {
    app::game_mgr->run();
    client.wait(1.5);
    // Status 0 must hold the start at update_scene even after three seconds; status 1 is what lets
    // it go on to the login.
    phone->answer("checkPermission", Value::map({{"status", 0}}));
    client.wait(3);
    EXPECT_TRUE(client.isOpen("update_scene"));
    phone->answer("checkPermission", Value::map({{"status", 1}}));
    ASSERT_TRUE(client.untilOpen("login"));
    ASSERT_TRUE(client.untilShows("login/btnEnterGame"));
    // The token comes from the prepared sdkLogin reply, so the enter button shows without the
    // account window having opened.
    EXPECT_FALSE(client.isOpen("login.accountlogin"));
    client.tap("login/btnEnterGame");
    EXPECT_TRUE(client.untilOpen("mainscene"));
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

TEST_F(Phone, TakesItsTimeAfterTheUpdateWhileThePlayerTapsTheScreen) {
    phone = std::make_shared<drive::TestPhone>();
    // Assigning the member doesn't tell the helper, which was given the former phone in the
    // constructor.
    app::nativeHelper->setPhone(phone);
    app::game_mgr->run();
    client.wait(1.5);
    phone->answer("checkPermission", Value::map({{"status", 1}}));
    client.wait(1);
    // The phone is still being asked here, so the tap that follows falls into the gap before its
    // reply.
    ASSERT_EQ(phone->calls.back().operation, "getPlatFormInfo");
    client.engine().tap({600, 300});
    phone->answer("getPlatFormInfo");
    client.wait(0.5);
    phone->answer("sdkInit");
    ASSERT_TRUE(client.untilOpen("login"));
    client.signIn();
    client.open("mainscene");
    client.step(5);
    // A second sdkInit reply, long after the start, must not take the player out of the town.
    phone->answer("sdkInit");
    client.step(5);
    EXPECT_TRUE(client.isOpen("mainscene"));
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

TEST_F(Phone, TheOlderSignInNamesTheAccount) {
    phone = std::make_shared<drive::TestPhone>();
    app::nativeHelper->setPhone(phone);
    client.open("login");
    app::rootController->updateMsg("loginPlatform"_k, {}, "parent");
    client.step(5);
    // A reply without a token is no sign-in, so the account button stays; the next one has a token
    // and removes it.
    phone->answer("sdkLogin", Value::map({{"username", "no token"}}));
    EXPECT_TRUE(client.has("login/btnAccount"));
    phone->answer("sdkLogin", Value::map({{"token", "t"}, {"username", "阿离"}}));
    EXPECT_FALSE(client.has("login/btnAccount"));
    EXPECT_EQ(app::game_data->account->getAccountInfo().account, "阿离");
    app::nativeHelper->sdkLogout();
    EXPECT_FALSE(app::build_settings().GAME_CONFIG.isLogined);
}

TEST_F(Phone, SigningOutLeavesNothingOfTheFormerPlayer) {
    client.signIn();
    // Without buildings at this point the checks for emptiness at the end would prove nothing.
    ASSERT_FALSE(app::game_data->getBuildingData().empty());
    for (const auto& [id, building] : app::game_data->getBuildingData().entries())
        app::game_upgrade_mng->register_case(building);
    // The answer is still on its way at the sign-out. The wait afterwards gives it time to arrive,
    // and it must not fill the emptied data again.
    client.server().faults().add({.request = "build_list", .kind = dev::Fault::Kind::Slow, .value = 0.5});
    app::sendRequest(app::NOBODY, std::make_shared<app::NetParams>("build_list"));
    client.step(2);
    app::nativeHelper->sdkLogout();
    client.wait(3);
    EXPECT_TRUE(app::game_data->getUserStatusData().empty());
    EXPECT_TRUE(app::game_data->getBuildingData().empty());
}

TEST_F(Phone, TakesRecordingsIntoTheCloud) {
    client.signIn();
    std::string address;
    app::nativeHelper->uploadFileToStorage("7/voice.mp3", "/voice.mp3",
                                           [&](const Value&, const std::string& at) { address = at; });
    client.step(2);
    // The upload takes two replies in this order, initSts and then uploadWithFile, before the
    // callback gets the address.
    phone->answer("initSts");
    phone->answer("uploadWithFile", Value::map({{"upload", "0"}}));
    EXPECT_EQ(address, "https://voices.cloud.invalid/chat/7/voice.mp3");
}

}  // namespace
