/*
 * Checks skeleton figures all the way from their JSON form to the drawn pixels. The pose tests
 * build a figure through Stage::add, set it with poseAt or with play and advance, and compare
 * points, bounds and colours with values worked out by hand. The form tests feed the reader
 * instead: broken text has to give an error that names the place, and the skeletons in the art
 * folder have to load without a report. Tests that need a figure build their own Stage, so no pose
 * carries over from one to the next.
 */
#include <filesystem>

#include "engine/draw/textures.h"
#include "engine/scene/shapes.h"
#include "tests/skeleton/stage.h"

namespace eng {
namespace {

using testing::HasSubstr;

// A hand 10 points above an elbow that stands at (0, 100).
const char* const arm = R"({
    "bones": [{"name": "elbow", "at": [0, 100]}, {"name": "hand", "parent": "elbow", "at": [0, 10]}],
    "slots": [{"name": "under", "bone": "hand", "shows": "box"}, {"name": "ring", "bone": "hand"}],
    "pieces": {"box": {"at": [5, 0]}},
    "animations": {
        "turn": {"bones": {"elbow": {"turn": [[0, 0], [1, 90]]}}},
        "fade": {"slots": {"ring": {"color": [[0, "ffffff80"]]}, "under": {"shows": [[0, "box"], [1, ""]]}}},
        "stretch": {"bones": {"hand": {"move": [[0, 0, 10]]}}}
    }
})";

// Turning goes through float sines and cosines, so points are compared within a hundredth and not
// exactly.
MATCHER_P2(Near, x, y, "") { return std::abs(arg.x - x) < 0.01f && std::abs(arg.y - y) < 0.01f; }

TEST(Pose, BonesTurnClockwiseAndCarryWhatHangsOnThem) {
    Stage stage;
    Ref<Skeleton> figure = stage.add(arm);
    figure->setPosition(300, 0);
    auto badge = make<Node>();
    badge->setPosition(0, 5);
    figure->slot("ring")->add(badge);
    // The parents add up: 300 + 0 + 0 across and 0 + 100 + 10 up. The badge hangs on the hand's
    // slot, 5 higher.
    EXPECT_THAT(figure->boneInWorld("hand"), Near(300, 110));
    EXPECT_THAT(badge->worldPoint({}), Near(300, 115));

    // A quarter turn clockwise at the elbow takes the hand's offset from (0, 10) to (10, 0), and
    // the badge's from (0, 15) to (15, 0).
    ASSERT_TRUE(figure->poseAt("turn", 1));
    EXPECT_THAT(figure->boneInWorld("hand"), Near(310, 100));
    EXPECT_THAT(badge->worldPoint({}), Near(315, 100));
    // poseAt only sets the pose; no animation counts as playing afterwards.
    EXPECT_EQ(figure->playing(), "");

    figure->setScale(-1, 1);  // mirrored, as fighters of the other side
    // The mirror works about the figure's own position: 300 - 10 across, with the height
    // unchanged.
    EXPECT_THAT(figure->boneInWorld("hand"), Near(290, 100));
}

TEST(Pose, BoundsCoverWhatShows) {
    Stage stage;
    Ref<Skeleton> figure = stage.add(arm);
    // The 10 by 20 box is centred 5 to the right of the hand at (0, 110), so it reaches from 0 to
    // 10 across and from 100 to 120 up. The empty slot adds nothing.
    EXPECT_EQ(figure->bounds(), (Rect{0, 100, 10, 20}));
    figure->poseAt("fade", 1);
    EXPECT_EQ(figure->bounds(), Rect{}) << "nothing shows";
}

TEST(Pose, TracksLieOverOneAnotherAndFadeIntoTheNext) {
    Stage stage;
    Ref<Skeleton> figure = stage.add(arm);
    figure->play("turn");
    // This goes on track 1 and leaves the turn on the default track running. Moves add to the
    // bone's own place, so the hand is 10 + 10 from the elbow, and the turn lays that out to the
    // right.
    figure->play("stretch", true, 1);
    figure->advance(1);
    EXPECT_THAT(figure->bone("hand"), Near(20, 100));
    figure->stop(1);
    EXPECT_THAT(figure->bone("hand"), Near(10, 100));

    // With a fade of 1 second the old pose is mixed with the new one. After 0.5 the angle is 45
    // degrees, half of 90, and the distance is 15, between 10 and 20. Both coordinates of the
    // offset are then 15 times the root of a half.
    figure->setFade(1);
    figure->play("stretch");
    figure->advance(0.5f);  // half way between a quarter turn and none
    EXPECT_THAT(figure->bone("hand"), Near(15 * std::sqrt(0.5f), 100 + 15 * std::sqrt(0.5f)));
}

// What hangs on a slot is drawn between the pictures of the slots around it, and fades with its own.
TEST(Pose, NodesAreDrawnInTheirSlotsPlace) {
    Stage stage(Graphics::Offscreen);
    auto red = std::make_shared<Texture>(10, 20, std::vector<Color>(200, Color{255, 0, 0, 255}).data());
    // The picture has to be in place before the figure is read. The atlas anim/a.atlas names
    // a.png, which is looked for in the atlas's own folder.
    context().textures->put("anim/a.png",
                            std::make_shared<Image>(Image{"red", red, {0, 0, 10, 20}, {10, 20}, nullptr}));
    Ref<Skeleton> figure = stage.add(R"({
        "bones": [{"name": "root", "at": [105, 105]}],
        "slots": [{"name": "back", "bone": "root", "shows": "box"}, {"name": "front", "bone": "root", "shows": "small"}],
        "pieces": {"box": {"scale": [4, 4]}, "small": {"image": "box"}},
        "animations": {"fade": {"slots": {"back": {"color": [[0, "ffffff80"]]}}}}
    })");
    // The back picture covers 85 to 125 across, the layer 105 to 120 and the front picture 100 to
    // 110. At 107 all three overlap, while at 115 the front one is already out of the way.
    figure->slot("back")->add(make<ColorLayer>(Color{0, 0, 255, 255}, Size{15, 15}));
    auto colorAt = [&](int x, int y) {
        // Each look draws a new frame first, so it sees what changed since the last one. The
        // picture counts its rows from the top, hence the turned y.
        stage.driver.step();
        return stage.driver.picture().at(x, 750 - y);
    };
    EXPECT_EQ(colorAt(107, 107), (Color{255, 0, 0, 255})) << "the front picture covers the node";
    EXPECT_EQ(colorAt(115, 107), (Color{0, 0, 255, 255})) << "the node covers the picture behind";
    figure->play("fade");
    // The slot's alpha of 0x80 is 128 of 255, and the layer's full blue drops to that although the
    // layer itself has no key.
    EXPECT_NEAR(colorAt(115, 107).b, 128, 2);
}

TEST(Form, BrokenFilesNameThePlace) {
    struct Case {
        const char *skeleton, *error;
    };
    const Case cases[] = {
        {R"({})", "a.json: bones: needs a bone"},
        {R"({"bones": [{"name": "a"}, {"name": "b", "parent": "c"}]})",
         "a.json: bones[1].parent: no bone \"c\""},
        {R"({"bones": [{"name": "a", "at": [1]}]})", "a.json: bones[0].at: needs 2 numbers"},
        {R"({"bones": [{"name": "a"}], "pieces": {"b": {"image": "lost"}}})",
         "a.json: pieces.b: the atlas has no image \"lost\""},
        {R"({"bones": [{"name": "a"}], "slots": [{"name": "s", "bone": "a", "color": "red"}]})",
         "a.json: slots[0].color: needs a colour"},
        {R"({"bones": [{"name": "a"}], "animations": {"x": {"bones": {"a": {"turn": [[1, 0], [0, 1]]}}}}})",
         "a.json: animations.x.bones.a.turn[1]: keys go by time"},
        {R"({"bones": [{"name": "a"}], "animations": {"x": {"bones": {"a": {"move": [[0, "far", 1]]}}}}})",
         "a.json: animations.x.bones.a.move[0][1]: needs a number"},
        {R"({"bones": [{"name": "a"}], "animations": {"x": {"length": 1, "events": [{"name": "e", "time": 2}]}}})",
         "a.json: animations.x.length: is shorter than its keys"},
    };
    for (const Case& broken : cases) {
        // Reading has to fail before error() may be asked for. ASSERT ends the test at the first
        // form that is accepted.
        auto rig = rigOf(broken.skeleton);
        ASSERT_FALSE(rig) << broken.skeleton;
        EXPECT_THAT(rig.error(), HasSubstr(broken.error));
    }
}

// The stand-in art and the reader agree on the form.
TEST(Form, EveryShippedSkeletonCanBeRead) {
    const std::string art = "build/art/res/";
    Stage stage;
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(art)) {
        if (entry.path().extension() != ".atlas") continue;
        std::string path = entry.path().string().substr(art.size());
        // The loader takes the path below the art folder without its ending; ".atlas" has 6
        // characters.
        EXPECT_FALSE(Skeleton::load(path.substr(0, path.size() - 6))->empty()) << path;
        ++count;
    }
    // An empty folder would otherwise pass without a single skeleton read.
    EXPECT_GT(count, 0);
    EXPECT_THAT(stage.driver.takeReports(), testing::IsEmpty());
}

}  // namespace
}  // namespace eng
