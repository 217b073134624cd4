/*
 * Checks how a skeleton's clock runs through its animations and what it tells listeners on the
 * way. The fixture writes events, finished rounds and ends into one list, so the tests can compare
 * their order across all three kinds. Some tests advance the figure by hand, which gives exact
 * steps; others let the stage's driver run, as a game would. Besides plain playing they cover
 * queues, replacement from within a listener, names and files that don't exist, and animations
 * without length.
 */
#include "tests/skeleton/stage.h"

namespace eng {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// "walk" lasts 1 s and has an event at its start, one on its way and one at its end.
const char* const walker = R"({
    "bones": [{"name": "root"}],
    "animations": {
        "walk": {"length": 1, "events": [{"time": 0, "name": "start"}, {"time": 0.5, "name": "step", "int": 7, "text": "left"},
                                         {"time": 1, "name": "stop"}]},
        "jump": {"length": 0.5},
        "blink": {}
    }
})";

struct Playing : testing::Test {
    Playing() {
        figure->onEvent([this](const SkeletonEvent& event) { heard.push_back(event.name); });
        figure->onComplete([this](const SkeletonReport& report) {
            heard.push_back(report.animation + " done " + std::to_string(report.loops));
        });
        figure->onEnd([this](const SkeletonReport& report) { heard.push_back(report.animation + " ended"); });
    }
    // Empties the list as it returns it, so each check sees only what was told since the last one.
    std::vector<std::string> take() { return std::exchange(heard, {}); }

    // Declared before the figure, which is created on it: members are initialised in this order.
    Stage stage;
    Ref<Skeleton> figure = stage.add(walker);
    std::vector<std::string> heard;
};

TEST_F(Playing, TellsEachEventOncePerRoundHoweverLongAStepIs) {
    // These steps are exact in binary, so their sums reach 2 without rounding: 128, 8, 4 and 1
    // steps. The last covers both rounds in one go.
    for (float step : {1.f / 64, 0.25f, 0.5f, 2.f}) {
        figure->play("walk", true);
        // Drops what play() itself caused, such as the end of the walk from the step size before.
        take();
        for (float time = 0; time < 2; time += step) figure->advance(step);
        EXPECT_THAT(take(), ElementsAre("start", "step", "stop", "walk done 1", "start", "step", "stop",
                                        "walk done 2"))
            << step;
    }
}

TEST_F(Playing, HoldsTheLastPoseAfterOneRound) {
    figure->play("jump");
    stage.driver.wait(2);
    // No "jump ended" here: a finished round isn't an end for onEnd while nothing follows it.
    EXPECT_THAT(take(), ElementsAre("jump done 1"));
    EXPECT_EQ(figure->playing(), "jump");
    EXPECT_FLOAT_EQ(figure->time(), 0.5f);
}

TEST_F(Playing, QueuedAnimationsFollowAfterTheRound) {
    figure->play("jump");
    figure->queue("walk", true);
    // Jump takes 0.5 of the 0.7 s and walk gets the other 0.2, too little for its event at 0.5.
    figure->advance(0.7f);
    EXPECT_THAT(take(), ElementsAre("jump done 1", "jump ended", "start"));
    EXPECT_FLOAT_EQ(figure->time(), 0.2f);  // what was left of the step is not lost
}

TEST_F(Playing, WhoWaitsForAnEndAlwaysHearsOfIt) {
    int ended = 0;
    // Called in each case that can end the waiting: the round is over, another animation replaces
    // it, everything is stopped, the name is unknown, or the skeleton has no file.
    auto count = [&] { ++ended; };

    figure->play("jump", count);
    stage.driver.wait(1);
    EXPECT_EQ(ended, 1);
    stage.driver.wait(1);
    EXPECT_EQ(ended, 1) << "told once only";

    figure->play("walk", count);
    figure->play("jump");  // replaces it
    EXPECT_EQ(ended, 2);

    figure->play("walk", count);
    figure->stopAll();
    EXPECT_EQ(ended, 3);

    EXPECT_FALSE(figure->play("fly", count));
    EXPECT_EQ(ended, 3) << "not inside the call";
    take();
    // For an unknown name the call comes with the next step, so whoever calls play() isn't called
    // back before it returns.
    stage.driver.step();
    EXPECT_EQ(ended, 4);
    EXPECT_THAT(take(), ElementsAre("fly done 1"));

    Ref<Skeleton> nobody = Skeleton::load("anim/nobody");
    stage.scene->add(nobody);
    EXPECT_TRUE(nobody->empty());
    nobody->play("wait", count);
    stage.driver.step();
    EXPECT_EQ(ended, 5);
    EXPECT_THAT(stage.driver.takeReports(), ElementsAre(testing::HasSubstr("a.json: no animation \"fly\""),
                                                        testing::HasSubstr("anim/nobody.json")));
}

TEST_F(Playing, AListenerMayReplaceTheAnimationOrEndTheNode) {
    int ended = 0;
    figure->play("walk", [&] { ++ended; });
    figure->onEvent([&](const SkeletonEvent& event) {
        heard.push_back(event.name);
        // The step of 3 s would last for three rounds of walk. Replacing it at 0.5 s drops the
        // rest: "stop" isn't told, and jump doesn't use up what is left, or "jump done 1" would
        // follow.
        if (event.name == "step") figure->play("jump");
    });
    figure->advance(3);
    EXPECT_THAT(take(), ElementsAre("start", "step", "walk ended"))
        << "nothing of the old round after its end";
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(figure->playing(), "jump");

    // This listener writes nothing down, but those for rounds and ends still do, so an empty list
    // shows that the disposed figure fell silent at the first event.
    figure->onEvent([&](const SkeletonEvent&) { figure->dispose(); });
    figure->play("walk", true);
    take();
    figure->advance(3);
    EXPECT_THAT(take(), IsEmpty());
}

TEST_F(Playing, AnAnimationWithoutLengthNeitherHangsNorFloods) {
    figure->play("blink", true);
    // Any number of rounds of no length would fit into this second; one is told, even though the
    // animation loops.
    figure->advance(1);
    EXPECT_THAT(take(), ElementsAre("blink done 1"));
}

TEST_F(Playing, TimeScaleAndPauseHoldTheClock) {
    figure->play("walk", true);
    figure->setTimeScale(0.5f);
    stage.driver.wait(0.5);
    EXPECT_NEAR(figure->time(), 0.25, 0.01);
    figure->setTimeScale(0);
    stage.driver.wait(1);
    // Back to full speed before the pause, so that in the next second only the pause can hold the
    // clock at 0.25.
    figure->setTimeScale(1);
    figure->setPaused(true);
    stage.driver.wait(1);
    EXPECT_NEAR(figure->time(), 0.25, 0.01);
}

}  // namespace
}  // namespace eng
