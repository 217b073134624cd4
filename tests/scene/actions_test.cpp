/*
 * Checks the easing curves and the actions that move, scale, turn and fade a node. The curves are
 * called as plain functions and compared at their start, middle and end. The actions run on nodes
 * of a test stage whose driver advances the time, and the node is compared with an expected state
 * halfway and at the end. The remaining tests cover what cuts a chain short or holds it up: a
 * callback that stops it, a fault, a node that is off stage, and disposal.
 */
#include <iomanip>

#include "engine/scene/action.h"
#include "tests/scene/stage.h"

using namespace eng;

namespace {

// The defaults are those of an untouched node, so a case names just what its action changes, in
// the order of the fields.
struct State {
    Vec2 position;
    float scale = 1, rotation = 0, opacity = 1, turn = 0;
};

void expectState(const Node& node, const State& expected, const std::string& where) {
    EXPECT_NEAR(node.position().x, expected.position.x, 0.01) << where;
    EXPECT_NEAR(node.position().y, expected.position.y, 0.01) << where;
    EXPECT_NEAR(node.scale().x, expected.scale, 1e-4) << where;
    EXPECT_NEAR(node.rotation(), expected.rotation, 0.01) << where;
    EXPECT_NEAR(node.opacity(), expected.opacity, 1e-4) << where;
    EXPECT_NEAR(node.turn(), expected.turn, 0.01) << where;
}

}  // namespace

TEST(Easings, BeginAndEndInPlaceAndTakeTheirWay) {
    struct Case {
        const char* name;
        Easing easing;
        float half;
    };
    // The middle values follow from the formulas: quadIn gives 0.5 * 0.5 = 0.25, and sineIn gives
    // 1 - cos(45°) = 0.2929. out(2) is the square root, 0.7071, and thus not the same curve as
    // quadOut with 0.75. Curves such as backIn and backOut leave the range from 0 to 1 on their
    // way.
    const Case cases[] = {
        {"linear", ease::linear, 0.5f},
        {"quadIn", ease::quadIn, 0.25f},
        {"quadOut", ease::quadOut, 0.75f},
        {"sineIn", ease::sineIn, 0.2929f},
        {"sineOut", ease::sineOut, 0.7071f},
        {"sineInOut", ease::sineInOut, 0.5f},
        {"bounceOut", ease::bounceOut, 0.7656f},
        {"backIn", ease::backIn, -0.0877f},
        {"backOut", ease::backOut, 1.0877f},
        {"backInOut", ease::backInOut, 0.5f},
        {"elasticOut", ease::elasticOut, 1.0156f},
        {"in(2)", ease::in(2), 0.25f},
        {"out(2)", ease::out(2), 0.7071f},
    };
    for (const Case& each : cases) {
        EXPECT_NEAR(each.easing(0), 0, 1e-5) << each.name;
        EXPECT_NEAR(each.easing(0.5f), each.half, 1e-3) << each.name;
        EXPECT_NEAR(each.easing(1), 1, 1e-5) << each.name;
    }
}

using Actions = Stage;

// Half a second is 30 frames; what a frame has left over goes to the next action of a sequence.
TEST_F(Actions, ReachTheirStatesInTime) {
    struct Case {
        const char* name;
        std::function<ActionPtr()> make;
        State halfway, end;
    };
    const Case cases[] = {
        {"moveTo",
         [] {
             return moveTo(0.5f, {100, 40});
         },
         {{50, 20}},
         {{100, 40}}},
        {"eased",
         [] {
             return moveTo(0.5f, {100, 0}, ease::quadIn);
         },
         {{25, 0}},
         {{100, 0}}},
        {"moveBy adds up",
         [] {
             // Two relative moves share one node. Each may add just its own step, or one would
             // wipe out what the other has done.
             return together(moveBy(0.5f, {10, 0}), moveBy(0.5f, {0, 10}));
         },
         {{5, 5}},
         {{10, 10}}},
        {"jumpTo",
         [] {
             return jumpTo(0.5f, {100, 0}, 30, 1);
         },
         {{50, 30}},
         {{100, 0}}},
        {"scaleTo", [] { return scaleTo(0.5f, 3); }, {{}, 2}, {{}, 3}},
        {"rotateBy", [] { return rotateBy(0.5f, -90); }, {{}, 1, -45}, {{}, 1, -90}},
        {"fadeTo", [] { return fadeTo(0.5f, 0.2f); }, {{}, 1, 0, 0.6f}, {{}, 1, 0, 0.2f}},
        {"flip", [] { return flip(0.5f, 180, 360); }, {{}, 1, 0, 1, 270}, {{}, 1, 0, 1, 360}},
        {"sequence",
         [] {
             // The delay takes 15 frames and each move 7.5, so the second move starts in the
             // middle of a frame. The end is reached at frame 30 only because the rest of that
             // frame is passed on.
             return sequence(delay(0.25f), moveBy(0.125f, {8, 0}), moveBy(0.125f, {8, 0}));
         },
         {{0, 0}},
         {{16, 0}}},
        {"forever",
         [] { return forever([] {
                  // One round is 6 frames up and 6 down. After 15 frames a round and half a rise
                  // are done, which gives 10; after 30 frames two rounds and a full rise give 20.
                  return sequence(moveBy(0.1f, {0, 20}), moveBy(0.1f, {0, -20}));
              }); },
         {{0, 10}},
         {{0, 20}}},
    };
    for (const Case& each : cases) {
        auto node = put<Node>({0, 0});
        node->run(each.make());
        driver.wait(0.25);
        expectState(*node, each.halfway, each.name + std::string(", halfway"));
        driver.wait(0.25);
        expectState(*node, each.end, each.name + std::string(", at the end"));
        EXPECT_EQ(node->acting(), each.name == std::string("forever")) << each.name;
    }
}

TEST_F(Actions, StopWhenACallbackSaysSo) {
    auto node = put<Node>({0, 0});
    int later = 0;
    // Stopping from inside a callback ends the sequence that is running it and also the separate
    // action started below, so neither counter call is reached.
    node->run(sequence(call([&] { node->stopActions(); }), call([&] { ++later; })));
    node->run(call([&] { ++later; }));
    driver.step(3);
    EXPECT_EQ(later, 0);
    EXPECT_FALSE(node->acting());

    node->run(sequence(disposeNode(), call([&] { ++later; })));
    driver.step(3);
    EXPECT_EQ(later, 0);
    EXPECT_FALSE(node->onStage());
}

TEST_F(Actions, GoOnAfterAFaultInACallback) {
    auto node = put<Node>({0, 0});
    // The fault ends up as one report, and the sequence goes on to its next action, which disposes
    // of the node.
    node->run(sequence(call([] { throw Fault("on purpose"); }), disposeNode()));
    driver.step(2);
    EXPECT_TRUE(node->disposed());
    EXPECT_EQ(driver.takeReports().size(), 1u);
}

TEST_F(Actions, WaitOffStageWhileTimersRun) {
    auto node = make<Node>();
    int fired = 0;
    // The node is not on the stage yet, so the move waits while the timer fires. Once added, the
    // node makes the whole move in 0.1 seconds, without a jump for the time it has missed.
    node->run(moveBy(0.1f, {10, 0}));
    node->after(0.1, [&] { ++fired; });
    driver.wait(0.5);
    EXPECT_EQ(node->position().x, 0);
    EXPECT_EQ(fired, 1);
    scene->add(node);
    driver.wait(0.1);
    EXPECT_NEAR(node->position().x, 10, 0.01);

    // Disposal cancels a pending timer, so the count stays at 1.
    node->after(0.1, [&] { ++fired; });
    node->dispose();
    driver.wait(0.5);
    EXPECT_EQ(fired, 1);
}
