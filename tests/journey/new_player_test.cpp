// A new player does what the tutorial points at, from the opening's first question to the free town.
#include <gmock/gmock.h>

#include <random>
#include <set>

#include "app/frame/root_controller.h"
#include "app/game.h"
#include "app/services/game_guide_controller.h"
#include "app/utils/game_const.h"
#include "app/utils/ui_const.h"
#include "tools/drive/client_driver.h"

namespace {

struct Line {
    const char* name;
    int width = 1334;  // of the window
    double late = 0;   // seconds until an answer comes
    // In each kind of request, which the player then gives up: once, or at each step once more, when the
    // server has done what was asked.
    enum Breaks { Never, Once, AtEachStep } breaks = Never;
    bool restless = false;  // the player does everything else first, at each step
    // The push line breaks with each press: what it sends is lost, or what the server tells of it.
    enum Cut { Nothing, Orders, News } cuts = Nothing;

    friend void PrintTo(const Line& line, std::ostream* out) { *out << line.name; }
};

class NewPlayer : public testing::TestWithParam<Line> {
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

    void spoilLine() {
        client.server().answerLate(GetParam().late);
        client.server().faults().clear();
        if (GetParam().breaks == Line::Never) return;
        using enum dev::Fault::Kind;
        const auto kind = GetParam().breaks == Line::Once ? Drop : Cut;
        for (const char* request : {
#define API(name) #name,
#define ENTRANCE(name, function)
#include "devserver/handlers/api.def"
#undef API
#undef ENTRANCE
             })
            if (request != std::string_view("card_open"))  // without it nobody comes in
                client.server().faults().add({.request = request, .kind = kind});
    }

    eng::Vec2 anywhere() {
        std::uniform_real_distribution<float> x(0, 2 * middle), y(0, 750);
        return {x(random), y(random)};
    }

    void strayTaps() {
        for (int i = 0; i < 2; ++i) {
            client.engine().tap(anywhere());
            client.wait(0.3);
        }
        client.wait(0.3);  // the overlay rests after a touch that it has let through
    }

    // Whatever a hand at a desk does beside what is pointed at, and on it without pressing it.
    void fidget() {
        eng::Driver& hand = client.engine();
        const eng::Vec2 away{-200, 60}, aside{40, 0};
        const std::function<void(eng::Vec2)> slips[] = {
            [&](eng::Vec2) { strayTaps(); },
            [&](eng::Vec2 target) { hand.drag(target, target + away); },
            [&](eng::Vec2 target) { hand.drag(target + away, target); },
            [&](eng::Vec2 target) { hand.drag(target - aside, target + aside); },
            [&](eng::Vec2 target) { hand.wheel(target, -3), hand.wheel(target, 2); },
            [&](eng::Vec2) { hand.key(eng::EditKey::Escape); },
            [&](eng::Vec2) { hand.key(eng::EditKey::Return); },
        };
        for (const auto& slip : slips) {
            slip(client.pointedAt().value_or(anywhere()));
            client.wait(1);
        }
        client.wait(2);  // then the tutorial points anew at what was missed
    }

    void restart() {
        app::game_mgr->restartGame();
        client.wait(1);
        client.signIn("fresh", "fresh");
        app::game_mgr->loginToMainScene();
        client.wait(3);
    }

    void giveUpWhatFailed() {
        if (!app::rootController->find("common.game_tips", app::ui_const::CACHE_KEY::NET_ERROR)) return;
        client.tap("common.game_tips/btn_cancel");
        client.wait(1);
    }

    // What the tutorial leaves to the player: to leave a story and a settlement, and to wait for a crop.
    void goOn(int rounds) {
        giveUpWhatFailed();
        if (client.isOpen("story")) return client.tap("story/btn_skip");
        if (client.isOpen("battle.settle")) client.engine().tap({middle, 700});
        if (rounds > 3) client.wait(60);
        strayTaps();
        press();
    }

    void press() {
        dev::World& world = client.server().world();
        const auto deliver = world.deliver;
        if (GetParam().cuts == Line::News) world.deliver = [](const auto&...) {};
        if (GetParam().cuts == Line::Orders) client.server().dropLines();
        client.follow();
        if (GetParam().cuts == Line::News) client.server().dropLines();
        world.deliver = deliver;
    }

    const float middle = static_cast<float>(GetParam().width) / 2;
    std::minstd_rand random{1};
    drive::ClientDriver client{{.width = GetParam().width}};
};

TEST_P(NewPlayer, IsLedToTheEndWhateverElseIsTapped) {
    constexpr int LAST = 4304, RESTARTS_AT = 2301, MOST_ROUNDS = 12;
    answerQuestions();
    ASSERT_TRUE(client.untilOpen("story", 6));
    spoilLine();
    bool leftAFight = false, restarted = false;
    std::set<int> seen;
    for (int last = 0, rounds = 0; step() < LAST; ++rounds) {
        if (step() != last) rounds = 0;
        const bool first = seen.insert(step()).second;
        if (first && GetParam().breaks == Line::AtEachStep) spoilLine();
        if (first && GetParam().restless) fidget();
        last = step();
        ASSERT_LT(rounds, MOST_ROUNDS) << "nothing leads on from step " << last;
        if (client.isOpen("battle") && !std::exchange(leftAFight, true)) restart();
        if (last >= RESTARTS_AT && !std::exchange(restarted, true)) restart();
        goOn(rounds);
        client.wait(1.5);
    }
    EXPECT_TRUE(app::game_guide_controller->isOver());
}

INSTANTIATE_TEST_SUITE_P(Lines, NewPlayer,
                         testing::Values(Line{"good"}, Line{"narrow", 1000}, Line{.name = "late", .late = 4},
                                         Line{.name = "broken", .breaks = Line::Once},
                                         Line{.name = "lost", .breaks = Line::AtEachStep},
                                         Line{.name = "restless", .restless = true},
                                         Line{.name = "unheard", .cuts = Line::Orders},
                                         Line{.name = "untold", .cuts = Line::News}));

}  // namespace
