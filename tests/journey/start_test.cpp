// From the first frame into the town, by taps and keys alone.
#include <gmock/gmock.h>

#include <filesystem>

#include "app/frame/root_controller.h"
#include "app/game.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/base/context.h"
#include "engine/net/network.h"
#include "engine/store/credentials.h"
#include "engine/store/files.h"
#include "engine/ui/component.h"
#include "engine/ui/text.h"
#include "engine/ui/text_input.h"
#include "tools/drive/client_driver.h"

using testing::Each;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Starts the real game loop and goes through update, login and loading as a player would, with
// taps and typed text. The helpers cover the repeated steps: type an account, wait for the enter
// button, answer the dialog, spoil a request. Tests set their faults or settings, run the start
// and check which screen it ends on and what is left of the tokens. Each test ends with a check
// that no reports remain, so one that provokes them has to take them out itself.
class Start : public testing::Test {
  protected:
    // Seconds between a change of screen and the next tap, so that the two don't count as a double
    // tap.
    static constexpr double NO_DOUBLE_TAP = 0.5;
    // The body runs before the members are destroyed, so the client can still be asked.
    ~Start() override { EXPECT_THAT(client.takeReports(), IsEmpty()); }

    void typeAccount(const char* account, const char* password) {
        // A failed ASSERT leaves just this helper; the calling test goes on to its own checks.
        ASSERT_TRUE(client.untilOpen("login.accountlogin"));
        client.type("login.accountlogin/input_account", account);
        client.type("login.accountlogin/input_password", password);
        client.tap("login.accountlogin/btnLogin");
    }
    void signInAs(const char* account, const char* password) {
        typeAccount(account, password);
        // The enter button is the sign that the account was accepted.
        ASSERT_TRUE(client.untilShows("login/btnEnterGame"));
        client.wait(NO_DOUBLE_TAP);
    }
    void answer(const char* button) {
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(NO_DOUBLE_TAP);
        client.tap(std::string("common.game_tips/") + button);
    }
    void spoil(const char* request, dev::Fault::Kind kind, double value = 0) {
        // A fault added like this hits one request, so the repetition after btn_confirm gets
        // through. The value depends on the kind: a status such as 500 for Http, seconds for Slow.
        client.server().faults().add({.request = request, .kind = kind, .value = value});
    }

    drive::ClientDriver client;
};

TEST_F(Start, AKnownPlayerChoosesAServerAndReachesTheTown) {
    app::game_mgr->run();
    EXPECT_TRUE(client.isOpen("update_scene"));
    signInAs("early", "early");
    client.tap("login/comServerInfo");
    ASSERT_TRUE(client.untilOpen("login.selectserver"));
    client.tap("login.selectserver/serverList/#1");
    ASSERT_TRUE(client.untilClosed("login.selectserver"));
    // The label gets one more step after the list has closed to show the choice.
    client.step();
    EXPECT_EQ(client.text("login/comServerInfo/lbServerName"), "2区 昆仑虚");
    client.tap("login/comServerInfo");
    ASSERT_TRUE(client.untilOpen("login.selectserver"));
    client.tap("login.selectserver/serverList/#0");
    client.tap("login/btnEnterGame");
    ASSERT_TRUE(client.untilOpen("loading_scene"));
    ASSERT_TRUE(client.untilOpen("mainscene"));
    EXPECT_GT(app::game_data->getBuildingData().size(), 8u);
}

TEST_F(Start, ANewPlayerIsRegisteredAndNextTimeRemembered) {
    app::game_mgr->run();
    signInAs("newcomer", "guessed");
    client.tap("login/btnEnterGame");
    EXPECT_TRUE(client.untilOpen("mainscene"));

    app::game_mgr->restartGame();
    ASSERT_TRUE(client.untilOpen("login.accountlogin"));
    // Nothing is typed: the fields must already hold the account and the password from before the
    // restart.
    client.tap("login.accountlogin/btnLogin");
    ASSERT_TRUE(client.untilShows("login/btnEnterGame"));
    client.wait(NO_DOUBLE_TAP);
    client.tap("login/btnEnterGame");
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(Start, ARestartLeavesNoScreenBehind) {
    client.signIn();
    client.open("mainscene");
    // A window on top of the town is what a restart could leave behind. The check after it allows
    // no time to pass, so it must close at once.
    client.open("mainscene.function_new_open");
    app::game_mgr->restartGame();
    EXPECT_FALSE(client.isOpen("mainscene.function_new_open"));
    EXPECT_TRUE(client.untilOpen("login"));
}

TEST_F(Start, WithAutomaticLoginAStoredTokenIsEnough) {
    client.signIn();
    // The sign-in before has stored the token; with this setting the start must reach the town
    // without a tap.
    app::build_settings().GAME_CONFIG.isAutoLogin = true;
    app::game_mgr->run();
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(Start, ThePasswordComesWhenTheKeyringOpens) {
    struct LateKeyring : eng::Credentials {
        // The keyring begins closed and the test opens it by hand, so that the login window is up
        // before the password can be read.
        bool opened = false;
        bool ready() const override { return opened; }
    } keyring;
    eng::Credentials* const usual = std::exchange(eng::context().credentials, &keyring);
    app::game_data->account->save("early", eng::Secret("early"));
    client.open("login");
    ASSERT_TRUE(client.untilOpen("login.accountlogin"));
    const auto password =
        std::dynamic_pointer_cast<eng::TextInput>(client.widget("login.accountlogin/input_password"));
    EXPECT_EQ(password->text(), "");
    keyring.opened = true;
    // The window stays open throughout, so the field has to fill itself once the keyring is ready.
    client.wait(0.2);
    EXPECT_EQ(password->text(), "early");
    // The usual keyring goes back in before the local one ends with the test.
    eng::context().credentials = usual;
}

TEST_F(Start, ARefusedAccountStaysAtTheLogin) {
    app::game_mgr->run();
    typeAccount("early", "wrong");
    client.wait(1);
    // Messages gather as children of the toast, and the latest is the last one.
    const auto toast = app::rootController->getRootWin(app::ui_const::Layer_INFO)->child("toast");
    ASSERT_TRUE(toast);
    EXPECT_THAT(std::dynamic_pointer_cast<eng::Text>(toast->children().back())->text(),
                HasSubstr("密码错误"));
    EXPECT_TRUE(client.isOpen("login.accountlogin"));
    EXPECT_FALSE(client.has("login/btnEnterGame"));
}

// Everybody on such a line would hear the player's token.
TEST_F(Start, AServerWithAnOpenLineIsRefusedAtTheLogin) {
    dev::World& world = client.server().world();
    // The address in use is kept, since the second half of the test needs it again.
    const std::string address = std::exchange(world.address, "http://game.invalid");
    app::game_mgr->run();
    signInAs("early", "early");
    client.step();
    EXPECT_THAT(client.text("login/comServerInfo/lbServerName"), HasSubstr("没有加密"));
    client.tap("login/btnEnterGame");
    client.wait(1);
    // The tap on the enter button must have had no effect, so the login is still the one open
    // screen.
    EXPECT_THAT(client.openScreens(), testing::ElementsAre("login"));

    world.address = address;
    // Now the game's address is in order and the push address is the open one. This shows only
    // after entering, so the loading screen opens first and then leads back to the login.
    world.pushAddress = "ws://game.invalid/push";
    client.tap("login/btnAccount");
    client.tap("login.accountlogin/btnLogin");
    client.wait(1);
    client.tap("login/btnEnterGame");
    ASSERT_TRUE(client.untilOpen("loading_scene"));
    EXPECT_TRUE(client.untilOpen("login"));
    // The way back also has to drop the token, or a later start could use it again.
    EXPECT_TRUE(app::game_data->account->getApiToken().empty());
}

TEST_F(Start, AServerThatMisbehavesAllTheWayStillLetsThePlayerIn) {
    using enum dev::Fault::Kind;
    // One fault for each stage of the way in. The dialog before typing belongs to version.json,
    // the next two to signing in and registering, and the last one, on the loading screen, to
    // card_open. The lost push line brings no dialog.
    spoil("version.json", Garbage);
    spoil("login", Http, 500);
    spoil("register", Drop);
    spoil("make_user", Slow, 3);
    spoil("card_open", Refuse);
    spoil("push", Drop);
    app::game_mgr->run();
    answer("btn_confirm");
    typeAccount("patient", "patient");
    answer("btn_confirm");
    // The answered dialog needs a moment to go, or the next answer() could take it for the new
    // one.
    client.step(2);
    answer("btn_confirm");
    ASSERT_TRUE(client.untilShows("login/btnEnterGame"));
    client.tap("login/btnEnterGame");
    // make_user takes 3 seconds, so the overlay must be there right after the tap.
    EXPECT_TRUE(client.isOpen("loading"));
    ASSERT_TRUE(client.untilOpen("loading_scene"));
    answer("btn_confirm");
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(Start, WithoutThePlayersStateTheLoginIsTheWayBack) {
    app::game_mgr->run();
    signInAs("early", "early");
    spoil("card_open", dev::Fault::Kind::Refuse);
    client.tap("login/btnEnterGame");
    // Cancelling gives up the request for the player's state, and without that state the town
    // can't open.
    answer("btn_cancel");
    EXPECT_TRUE(client.untilOpen("login"));
    EXPECT_TRUE(app::game_data->account->getApiToken().empty());
}

TEST_F(Start, KeepsSecretsOutOfLogsAndFiles) {
    // The higher level makes the log say more, and the dropped login adds a failure to it: both
    // are chances for a secret to slip in.
    app::build_settings().DEBUG = 2;
    app::game_mgr->run();
    spoil("login", dev::Fault::Kind::Drop);
    typeAccount("careful", "Sesame-Sesame");
    answer("btn_confirm");
    ASSERT_TRUE(client.untilShows("login/btnEnterGame"));
    // The game token is read at the login and the other one after entering.
    const std::string gameToken(app::game_data->account->getGameToken().reveal());
    client.tap("login/btnEnterGame");
    ASSERT_TRUE(client.untilOpen("mainscene"));
    client.wait(1);

    // Log lines and the contents of all regular files below the writable folder go into one text,
    // which is then searched once for each secret.
    std::string kept;
    for (const std::string& line : app::game_log->lines()) kept += line + "\n";
    const std::string folder = eng::context().files->writable().path();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) kept += *eng::readFile(entry.path().string());
    // The account's name may be kept. Finding it shows that the search covers what was really
    // written, so that the absence of the secrets means something.
    EXPECT_THAT(kept, HasSubstr("careful"));
    const std::string apiToken(app::game_data->account->getApiToken().reveal());
    // Half of the password is enough to look for, so a shortened copy would be found too.
    for (const std::string& secret : {std::string("Sesame"), gameToken, apiToken})
        EXPECT_THAT(kept, Not(HasSubstr(secret)));
    client.takeReports();  // at this level the log's warnings are among them
}

}  // namespace
