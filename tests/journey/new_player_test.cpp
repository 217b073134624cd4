// A new player does what the tutorial points at, from the opening's first question to the hot spring.
#include <gmock/gmock.h>

#include "app/services/game_guide_controller.h"
#include "app/utils/game_const.h"
#include "tools/drive/client_driver.h"

namespace {

class NewPlayer : public testing::Test {
  protected:
    NewPlayer() {
        app::game_switches().GUIDE_SKIP = false;
        client.signIn("fresh", "fresh");
        client.open("cg");
    }
    ~NewPlayer() override { app::game_switches().GUIDE_SKIP = true; }

    static int step() { return app::game_guide_controller->getGuideId(); }

    void answerQuestions() {
        constexpr int QUESTIONS = 4;
        for (int question = 0; question < QUESTIONS; ++question) {
            client.wait(6);
            client.engine().tap({667, 100});  // the text is complete
            client.engine().tap({394, 541});
        }
    }

    // What the tutorial leaves to the player: to leave a story and a settlement, and to wait for a crop.
    void goOn(int rounds) {
        if (client.isOpen("story")) return client.tap("story/btn_skip");
        if (client.isOpen("battle.settle")) client.engine().tap({667, 700});
        if (rounds > 3) client.wait(60);
        client.follow();
    }

    drive::ClientDriver client;
};

TEST_F(NewPlayer, IsLedWithoutADeadEnd) {
    constexpr int HOT_SPRING = 3907, MOST_ROUNDS = 12;
    answerQuestions();
    ASSERT_TRUE(client.untilOpen("story", 6));
    for (int last = 0, rounds = 0; step() < HOT_SPRING; ++rounds) {
        if (step() != last) rounds = 0;
        last = step();
        ASSERT_LT(rounds, MOST_ROUNDS) << "nothing leads on from step " << last;
        goOn(rounds);
        client.wait(1.5);
    }
    EXPECT_TRUE(client.isOpen("hot_springs"));
}

}  // namespace
