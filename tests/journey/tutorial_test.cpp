// The town's part of the tutorial, played by taps.
#include <gmock/gmock.h>

#include "app/game_guide_controller.h"
#include "app/ui/game_const.h"
#include "tools/drive/client_driver.h"

using testing::IsEmpty;

namespace {

class Tutorial : public testing::Test {
  protected:
    Tutorial() {
        client.signIn("new", "new");
        app::game_switches().guide_partly = true;
    }
    ~Tutorial() override {
        app::game_switches().guide_partly = false;
        EXPECT_THAT(client.takeReports(), IsEmpty());
    }
    void enterTownAt(int step) {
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
    const int now = step();
    client.engine().tap({600, 600});
    client.step(3);
    EXPECT_EQ(step(), now);
}

TEST_F(Tutorial, IsOffWhereItsScreensAreMissing) {
    app::game_switches().guide_partly = false;
    enterTownAt(1901);
    EXPECT_EQ(client.isOpen("guide_pop"), app::getGuideOpen());
}

}  // namespace
