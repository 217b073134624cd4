// What was open over the town is there again after a battle, and shows what it showed.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/frame/screen.h"
#include "app/screens.h"
#include "app/services/requests.h"
#include "tests/slow_line/shown_texts.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

using eng::Value;
using slow_line::changes;
using slow_line::textsOf;
using testing::IsEmpty;

namespace {

class ComesBack : public testing::TestWithParam<std::string> {};

TEST_P(ComesBack, AsItWas) {
    const std::string& screen = GetParam();
    const Value cases = drive::casesOf(screen);
    for (const auto& [name, params] : cases.entries()) {
        SCOPED_TRACE(name.toText());
        drive::ClientDriver client;
        client.signInFor(name.toText());
        client.enterTown();
        client.open(screen, params);
        client.wait(1);
        // The state to compare with has to be taken before the scene changes.
        const auto open = client.openScreens();
        const auto texts = textsOf(screen);
        // The count comes first: with no screens open it is 0, and front() is not reached.
        if (std::ranges::count(open, screen) != 1 || open.front() == screen)
            continue;  // another scene, the HUD, or gone by itself

        std::vector<std::string> sent;
        // Another scene takes the place of the town, as a battle would; the few steps let it
        // settle.
        client.open("unit_test1");
        client.step(3);
        // Set only now, so that it hears just the requests of the return. Those that merely ask
        // are allowed, but anything that acts would be done a second time without the player.
        client.server().world().journal = [&](const Value& what) {
            if (const std::string api = what.text("api"); !api.empty() && !app::onlyAsks(api))
                sent.push_back(api);
        };
        client.open("mainscene");
        client.wait(1);
        EXPECT_THAT(sent, IsEmpty());
        if (client.isOpen(screen)) {
            EXPECT_THAT(changes(texts, textsOf(screen)), IsEmpty());
        } else {
            // A screen may stay away only if its layout says that it doesn't come back.
            EXPECT_FALSE(std::ranges::find(app::allScreens(), screen, &app::ScreenEntry::name)
                             ->screen()
                             .layout.comesBack);
        }
        EXPECT_THAT(client.takeReports(), IsEmpty());
    }
}

TEST(Tabs, StayTurned) {
    // Tabs are paths below their screen: "mail" and "btn_menu3" are tapped as "mail/btn_menu3". A
    // screen listed twice gets a new client each time.
    const std::pair<std::string, std::string> tabs[] = {
        {"alliance.gift", "btn_tab1"},  {"alliance.main", "btn_tab2"}, {"alliance.science", "btn_tab2"},
        {"alliance.shop", "btn_tab2"},  {"chat", "chList/#1"},         {"effect_list", "btn_tab2"},
        {"equip.produce", "btn_page2"}, {"fashion", "list_tabs/#1"},   {"friend", "m_black_list"},
        {"mail", "btn_menu3"},          {"mail", "mailList/#1"},       {"chapter", "cards/chapter1"}};
    for (const auto& [screen, tab] : tabs) {
        SCOPED_TRACE(screen);
        drive::ClientDriver client;
        client.signIn();
        client.enterTown();
        client.open(screen);
        client.wait(1);
        client.tap(screen + "/" + tab);
        client.wait(1);
        const auto open = client.openScreens();
        // Read after the tab was turned, so a screen that falls back to its first tab shows up as
        // a change.
        const auto texts = textsOf(screen);
        // Builds the open screens anew without leaving the town.
        app::rootController->renewScreens();
        client.wait(1);
        EXPECT_EQ(client.openScreens(), open);
        EXPECT_THAT(changes(texts, textsOf(screen)), IsEmpty());
    }
}

TEST(Map, LeavesThePlayerInABlock) {
    drive::ClientDriver client;
    client.signIn();
    client.enterTown();
    client.open("mine");
    client.wait(1);
    // The block needs to know which one it is, so it opens with the parameters of its usual case.
    client.open("mine.detail", drive::casesOf("mine.detail")["usual"]);
    client.wait(1);
    const auto open = client.openScreens();
    // Without this, a block that never opened would pass: the list would be the same before and
    // after.
    ASSERT_EQ(open.back(), "mine.detail");
    app::rootController->renewScreens();
    client.wait(1);
    EXPECT_EQ(client.openScreens(), open);
}

INSTANTIATE_TEST_SUITE_P(Screens, ComesBack, testing::ValuesIn(drive::screenNames()), drive::testName);

}  // namespace
