// A new player does what the tutorial points at, from the opening's first question to the free town.
#include <gmock/gmock.h>

#include <random>

#include "app/game.h"
#include "app/services/game_guide_controller.h"
#include "app/utils/game_const.h"
#include "tools/drive/client_driver.h"

namespace {

// The parameter is the width of the window.
class NewPlayer : public testing::TestWithParam<int> {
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
            client.engine().tap({middle, 100});  // the text is complete
            client.engine().tap({middle - 273, 541});
        }
    }

    void strayTaps() {
        std::uniform_real_distribution<float> x(0, 2 * middle), y(0, 750);
        for (int i = 0; i < 2; ++i) {
            client.engine().tap({x(random), y(random)});
            client.wait(0.3);
        }
    }

    void restart() {
        app::game_mgr->restartGame();
        client.wait(1);
        client.signIn("fresh", "fresh");
        app::game_mgr->loginToMainScene();
        client.wait(3);
    }

    // What the tutorial leaves to the player: to leave a story and a settlement, and to wait for a crop.
    void goOn(int rounds) {
        if (client.isOpen("story")) return client.tap("story/btn_skip");
        if (client.isOpen("battle.settle")) client.engine().tap({middle, 700});
        if (rounds > 3) client.wait(60);
        strayTaps();
        client.follow();
    }

    const float middle = static_cast<float>(GetParam()) / 2;
    std::minstd_rand random{1};
    drive::ClientDriver client{{.width = GetParam()}};
};

TEST_P(NewPlayer, IsLedToTheEndWhateverElseIsTapped) {
    constexpr int LAST = 4304, RESTARTS_AT = 2301, MOST_ROUNDS = 12;
    answerQuestions();
    ASSERT_TRUE(client.untilOpen("story", 6));
    bool leftAFight = false, restarted = false;
    for (int last = 0, rounds = 0; step() < LAST; ++rounds) {
        if (step() != last) rounds = 0;
        last = step();
        ASSERT_LT(rounds, MOST_ROUNDS) << "nothing leads on from step " << last;
        if (client.isOpen("battle") && !std::exchange(leftAFight, true)) restart();
        if (last >= RESTARTS_AT && !std::exchange(restarted, true)) restart();
        goOn(rounds);
        client.wait(1.5);
    }
    EXPECT_TRUE(app::game_guide_controller->isOver());
}

INSTANTIATE_TEST_SUITE_P(Windows, NewPlayer, testing::Values(1000, 1334));

}  // namespace
