// The town's part of the tutorial, played by taps.
#include <gmock/gmock.h>

#include "app/services/game_guide_controller.h"
#include "app/utils/game_const.h"
#include "tools/drive/client_driver.h"

using eng::Value;
using testing::IsEmpty;

namespace {

// Plays as a new player with the guide running. GUIDE_SKIP is a switch shared by the whole
// program, so the destructor sets it back to true for the tests that come after. It also demands
// that the client has nothing left to report, so a test that provokes a report has to take it
// first.
class Tutorial : public testing::Test {
  protected:
    Tutorial() {
        client.signIn("new", "new");
        app::game_switches().GUIDE_SKIP = false;
    }
    ~Tutorial() override {
        app::game_switches().GUIDE_SKIP = true;
        EXPECT_THAT(client.takeReports(), IsEmpty());
    }
    void enterTownAt(int step) {
        // The number of the guide stands in front of the last two digits of a step: 1901 is passed
        // on as guide 19, step 1901.
        app::game_guide_controller->setGuideId(step / 100, step);
        client.open("mainscene");
        client.wait(1);
    }
    int step() { return app::game_guide_controller->getGuideId(); }

    drive::ClientDriver client;
};

TEST_F(Tutorial, ADialogueLeadsToTheBuildingThatItSpeaksOf) {
    enterTownAt(1901);
    ASSERT_TRUE(client.isOpen("guide_pop"));
    EXPECT_FALSE(client.text("guide_pop/lb_content").empty());
    // The limit of 20 taps ends the loop if the guide is stuck, and the check of the step then
    // fails. A second passes after each tap because one that follows a step too closely is
    // ignored.
    for (int taps = 0; step() / 100 == 19 && taps < 20; ++taps) {
        client.engine().tap({600, 600});
        client.wait(1);
    }
    EXPECT_EQ(step(), 2002);  // the pointer stands at the summoning hall
    client.engine().tap({20, 20});
    client.wait(1);
    EXPECT_EQ(client.openScreens(), std::vector<std::string>{"mainscene"});
}

TEST_F(Tutorial, ATapRightAfterAStepIsEaten) {
    enterTownAt(1901);
    client.engine().tap({600, 600});
    client.step(3);
    // Read after the first tap, so that the comparison concerns the second tap alone.
    const int now = step();
    client.engine().tap({600, 600});
    client.step(3);
    EXPECT_EQ(step(), now);
}

TEST_F(Tutorial, AFingerFromTheDialogueDoesNotPressWhatIsPointedAtNext) {
    bool pressed = false;
    const Value target = Value::map(
        {{"posx", 500}, {"posy", 300}, {"width", 200}, {"height", 200}, {"callback", Value([&](const Value&) {
                                                                             pressed = true;
                                                                             return Value();
                                                                         })}});
    const eng::Vec2 inside{600, 350};
    enterTownAt(1901);
    client.engine().press(inside);
    client.wait(0.1);
    // The finger is still down when the target appears beneath it. Letting go there must not
    // count, as the press began on the dialogue; the whole tap further down shows that the target
    // does react.
    app::game_guide_controller->gameGuide(app::GameGuideController::Step::Show, 20, 2002, target, 2001);
    client.wait(0.5);
    client.engine().release();
    client.wait(0.5);
    EXPECT_FALSE(pressed);
    client.engine().tap(inside);
    client.wait(0.5);
    EXPECT_TRUE(pressed);
}

TEST_F(Tutorial, ASaveThatIsSentAgainCarriesTheProgressOfThatMoment) {
    enterTownAt(1901);
    client.server().faults().add({.request = "guide_step", .kind = dev::Fault::Kind::Http, .value = 503});
    using app::GameGuideController;
    app::game_guide_controller->gameGuide(GameGuideController::Step::Send, 19, 1902);  // fails
    client.wait(0.5);
    app::game_guide_controller->gameGuide(GameGuideController::Step::Send, 20, 2003);
    client.wait(2);
    EXPECT_FALSE(client.isOpen("common.game_tips")) << "the player has asked for nothing";
    // Progress is kept by guide, with its number as text. The failed save was for guide 19, so
    // 2003 under "20" shows that the later step arrived in spite of the failure.
    const Value saved = client.server().world().playerNamed("无名道友")->guide["guide_step"];
    EXPECT_EQ(saved["20"].integer(), 2003);
}

TEST_F(Tutorial, AHintIsSavedOnceHoweverOftenItIsTapped) {
    client.open("mainscene");
    client.wait(1);
    int done = 0;
    client.server().faults().add({.request = "stage_guide_step", .kind = dev::Fault::Kind::Drop});
    app::game_guide_controller->setTriggerGuide(4, 401, {}, [&] { ++done; });
    client.wait(0.5);
    client.engine().tap({600, 300});
    ASSERT_TRUE(client.untilOpen("common.game_tips")) << "the player waits for it";
    EXPECT_TRUE(client.isOpen("guide_trigger_pop")) << "not saved yet";
    client.wait(0.5);
    // These taps fall while the save is still unconfirmed. If each of them led to a save of its
    // own, done would end above 1.
    for (int taps = 0; taps < 3; ++taps) client.engine().tap({600, 300});
    client.tap("common.game_tips/btn_confirm");
    client.wait(2);
    EXPECT_FALSE(client.isOpen("guide_trigger_pop"));
    EXPECT_EQ(done, 1);
}

TEST_F(Tutorial, TheMapStaysOpenForTheBoxThatAScoutHasFound) {
    enterTownAt(3201);
    // Stops at 3208, or after 15 moves if the guide hangs, which the assertion then tells.
    for (int steps = 0; step() < 3208 && steps < 15; ++steps) client.follow();
    ASSERT_EQ(step(), 3208);
    client.wait(12);  // the scout is away for five seconds
    EXPECT_TRUE(client.isOpen("mine"));
    client.follow();
    client.wait(1);
    EXPECT_EQ(step(), 3306) << "the box is open";
}

}  // namespace
