// The client at a desk: what a finger does on a phone, wheel and keys do here.
#include <gmock/gmock.h>

#include "app/game.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/game_tips.h"
#include "app/utils/game_const.h"
#include "engine/ui/text_input.h"
#include "tools/drive/client_driver.h"

using eng::EditKey;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The tests drive the client by typed text and keys, and check which screens are open or which
// step of the tutorial is reached. press() waits a second after each key so that windows can open
// or close before the next one. The tutorial is switched on by the tests that need it, after
// signing in, and the fixture switches it off again at the end. It also checks there that the
// client has reported no errors.
class Desk : public testing::Test {
  protected:
    ~Desk() override {
        app::game_switches().GUIDE_SKIP = true;
        EXPECT_THAT(client.takeReports(), IsEmpty());
    }
    void press(EditKey key) {
        client.engine().key(key);
        client.wait(1);
    }

    drive::ClientDriver client;
};

TEST_F(Desk, KeysAloneSignIn) {
    app::game_mgr->run();
    ASSERT_TRUE(client.untilOpen("login.accountlogin"));
    client.wait(0.5);
    // The tab moves from the name to the password, so no field has to be tapped.
    for (const char* typed : {"early", "\t", "early"}) client.engine().type(typed);
    press(EditKey::Return);
    EXPECT_TRUE(client.untilShows("login/btnEnterGame"));
}

TEST_F(Desk, EscapeLeadsBackWindowByWindow) {
    client.signIn();
    client.enterTown();
    client.open("home");
    client.wait(1);
    client.open("profile");
    client.wait(1);
    client.open("profile.edit_nickname");
    client.wait(1);
    client.engine().type("x");  // it has the keyboard
    const auto name = client.widget("profile.edit_nickname/editbox_nickname");
    EXPECT_TRUE(dynamic_cast<eng::TextInput&>(*name).text().ends_with('x'));
    press(EditKey::Escape);  // leaves the field
    // The first Escape only took the keyboard from the field. This one closes the window, and each
    // later one closes the next window below.
    press(EditKey::Escape);
    EXPECT_THAT(client.openScreens(), ElementsAre("mainscene", "home", "profile"));
    press(EditKey::Escape);
    EXPECT_THAT(client.openScreens(), ElementsAre("mainscene", "home"));
    press(EditKey::Escape);
    // One Escape more than there are windows: the town itself must stay open.
    press(EditKey::Escape);
    EXPECT_THAT(client.openScreens(), ElementsAre("mainscene"));
}

TEST_F(Desk, AQuestionIsAnsweredByKeys) {
    client.signIn();
    client.enterTown();
    std::string answers;
    for (const EditKey key : {EditKey::Space, EditKey::Return, EditKey::Escape}) {
        app::openGameTips({.content = "?", .callback = [&](bool yes) { answers += yes ? "yes " : "no "; }});
        client.wait(1);
        press(key);
    }
    // Three questions give two answers. Space decides nothing, Return says yes and Escape says no.
    EXPECT_EQ(answers, "yes no ");
}

TEST_F(Desk, AHintGoesByAnyKey) {
    client.signIn();
    client.enterTown();
    for (const EditKey key : {EditKey::Space, EditKey::Return, EditKey::Escape}) {
        // Raised anew for each key, since the key before has closed it.
        app::game_guide_controller->setTriggerGuide(4, 401);
        ASSERT_TRUE(client.untilOpen("guide_trigger_pop"));
        client.wait(0.5);
        press(key);
        EXPECT_TRUE(client.untilClosed("guide_trigger_pop", 2));
    }
}

TEST_F(Desk, TheTutorialIsReadButNotLeftByKeys) {
    client.signIn("new", "new");
    app::game_switches().GUIDE_SKIP = false;
    app::game_guide_controller->setGuideId(19, 1901);
    client.open("mainscene");
    client.wait(1);
    const int shown = app::game_guide_controller->getGuideId();
    press(EditKey::Escape);
    EXPECT_EQ(app::game_guide_controller->getGuideId(), shown);
    // A step's number divided by 100 gives its chapter, so 1901 belongs to 19. The loop turns
    // pages until that chapter is left, and the limit of 20 keeps a stuck tutorial from looping
    // for ever.
    for (int pages = 0; app::game_guide_controller->getGuideId() / 100 == 19 && pages < 20; ++pages)
        press(EditKey::Space);
    EXPECT_EQ(app::game_guide_controller->getGuideId(), 2002);  // something is pointed at
    // From here on neither key may move the tutorial, because the player has to press what is
    // pointed at.
    press(EditKey::Space);
    press(EditKey::Escape);
    EXPECT_EQ(app::game_guide_controller->getGuideId(), 2002);
    EXPECT_THAT(client.openScreens(), ElementsAre("mainscene"));
}

TEST_F(Desk, KeysLeadPastANewBuilding) {
    client.signIn("new", "new");
    app::game_switches().GUIDE_SKIP = false;
    constexpr int presented = 2401, pointedAtNext = 2405;
    app::game_guide_controller->setGuideId(presented / 100, presented);
    client.open("mainscene");
    client.wait(5);
    // Three presses must lead from 2401 to 2405 and close the window that presents the building.
    for (int keys = 0; keys < 3; ++keys) press(EditKey::Return);
    EXPECT_EQ(app::game_guide_controller->getGuideId(), pointedAtNext);
    EXPECT_FALSE(client.isOpen("mainscene.function_new_open"));
}

}  // namespace
