// The first screen: what the player is asked when the update can't simply go on, and what follows an answer.
#include <gmock/gmock.h>

#include "app/game.h"
#include "app/utils/build_settings.h"
#include "engine/base/context.h"
#include "engine/net/network.h"
#include "engine/store/files.h"
#include "tests/update/update_package.h"
#include "tools/drive/client_driver.h"

using testing::HasSubstr;
using testing::IsEmpty;

namespace {

const char* const DIALOG = "common.game_tips";

// The package must be declared before the client, which is given its folder; it is then also
// destroyed after the client.
class UpdateScene : public testing::Test {
  protected:
    static void setNetwork(eng::Connection connection) { eng::context().network->pretend(connection); }
    // Waits for the dialog first, so some tests call it only to get there.
    std::string dialogText() {
        EXPECT_TRUE(client.untilOpen(DIALOG));
        return client.text("common.game_tips/content");
    }

    UpdatePackage package;
    drive::ClientDriver client{{.update = package.folder()}};
};

TEST_F(UpdateScene, TellsWhatIsInTheWayAndTriesAgain) {
    using Kind = dev::Fault::Kind;
    struct Case {
        const char* text;
        std::function<void()> spoil;
    };
    auto answerWith = [&](Kind kind, int value) {
        // Kind and value are copied, because the parameters are gone by the time the case is run.
        return [&, kind, value] {
            client.server().faults().add({.request = "version.json", .kind = kind, .value = double(value)});
        };
    };
    const Case cases[] = {
        {"Network connect fail",
         [] {
             setNetwork({});
             app::build_settings().packageUrl = "https://updates.invalid";
         }},
        {"server error code == 503", answerWith(Kind::Http, 503)},
        {"HTTP request error(param1:requestCode)", answerWith(Kind::Drop, 0)},
        {"HTTP request error(param1:requestCode)-1", answerWith(Kind::Garbage, 0)},
        {"EngineVersion old, need apk or ipa update", [&] { package.publish("1.0.1", {}, "1.1.0"); }},
    };
    // Kept before the loop, since the first case puts another address in its place.
    const std::string address = app::build_settings().packageUrl;
    for (const Case& one : cases) {
        SCOPED_TRACE(one.text);
        one.spoil();
        client.open("update_scene");
        EXPECT_THAT(dialogText(), HasSubstr(one.text));
        // Undoes what any of the cases may have spoilt, so that trying again succeeds and the next
        // case starts clean. Removing a manifest that isn't there does no harm.
        setNetwork({.reachable = true, .wifi = true});
        app::build_settings().packageUrl = address;
        std::filesystem::remove(package.folder() + "/version.json");
        client.tap("common.game_tips/btn_confirm");
        EXPECT_TRUE(client.untilOpen("login"));
    }
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

TEST_F(UpdateScene, AServerOfThisDeviceNeedsNoWayOut) {
    // No connection at all, yet no dialog is expected, as the package comes from a folder on this
    // device.
    setNetwork({});
    app::game_mgr->run();
    EXPECT_TRUE(client.untilOpen("login"));
}

TEST_F(UpdateScene, StartsAfreshWhenThePlayerDoesNotTryAgain) {
    client.server().faults().add({.request = "version.json"});
    app::game_mgr->run();
    dialogText();
    // After a failed request, refusing starts the update scene again, and this time it gets
    // through to the login.
    client.tap("common.game_tips/btn_cancel");
    EXPECT_TRUE(client.isOpen("update_scene"));
    EXPECT_FALSE(client.isOpen(DIALOG));
    EXPECT_TRUE(client.untilOpen("login"));
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

TEST_F(UpdateScene, AsksBeforeALineThatIsPaidByTheByteAndShowsWhatCame) {
    std::string texts = *eng::context().files->read("locale/zh-Hans/login.json");
    const std::string before = "\"%s区 %s\"";
    // Without this check, a changed text would make replace throw for a position that doesn't
    // exist.
    ASSERT_NE(texts.find(before), std::string::npos);
    texts.replace(texts.find(before), before.size(), "\"%s新区 %s\"");
    package.write("locale/zh-Hans/login.json", texts);
    package.write("large", std::string(1'500'000, 'x'));
    package.publish("1.0.1", {"locale/zh-Hans/login.json", "large"});
    // Reachable, but not by wifi: this is what makes the scene ask before it loads.
    setNetwork({.reachable = true, .wifi = false});

    app::game_mgr->run();
    // The size counts a million bytes as one MB, so the 1,500,000 of "large" give 1.50; the text
    // file is too small to show.
    EXPECT_THAT(dialogText(), HasSubstr("1.50MB"));
    client.tap("common.game_tips/btn_confirm");
    ASSERT_TRUE(client.untilOpen("login.accountlogin"));
    client.type("login.accountlogin/input_account", "early");
    client.type("login.accountlogin/input_password", "early");
    client.tap("login.accountlogin/btnLogin");
    ASSERT_TRUE(client.untilShows("login/btnEnterGame"));
    // The format that came with the update is in use without a restart of the client.
    EXPECT_EQ(client.text("login/comServerInfo/lbServerName"), "1新区 不周山");
    EXPECT_THAT(client.text("login/lbVer"), HasSubstr("Res v1.0.1"));
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

TEST_F(UpdateScene, EndsWhenThePlayerRefusesTheSize) {
    package.write("large", "x");
    package.publish("1.0.1", {"large"});
    // The package is tiny this time, but the question comes all the same.
    setNetwork({.reachable = true, .wifi = false});
    bool ended = false;
    // Set before run, so that the end can't be missed. Refusing the download ends the game, unlike
    // refusing to try again.
    app::game_mgr->onExit = [&] { ended = true; };
    app::game_mgr->run();
    dialogText();
    client.tap("common.game_tips/btn_cancel");
    EXPECT_TRUE(ended);
}

}  // namespace
