/*
 * Checks how the director swaps scenes, walks the tree in a frame and converts points, and how
 * tile maps are read. The tests run without graphics on the Stage fixture, whose scene is already
 * the running one, so nodes from put() are live at once. Stage fails a test that leaves reports
 * behind, so the tile map test takes its own.
 */
#include "engine/scene/director.h"

#include "engine/scene/tile_map.h"
#include "engine/store/device.h"
#include "tests/scene/stage.h"

using namespace eng;
using testing::ElementsAre;

namespace {

// Writes in its destructor too, so the vector it refers to has to outlive the last Reporter.
class Reporter : public Node {
  public:
    Reporter(std::string name, std::vector<std::string>& heard) : m_name(std::move(name)), m_heard(heard) {}
    void enter() override { m_heard.push_back(m_name + " enters"); }
    void leave() override { m_heard.push_back(m_name + " leaves"); }
    ~Reporter() override { m_heard.push_back(m_name + " ends"); }

  private:
    std::string m_name;
    std::vector<std::string>& m_heard;
};

}  // namespace

using Scenes = Stage;

TEST_F(Scenes, AreReplacedAtOnceAndReportedOnce) {
    std::vector<std::string> heard;
    auto first = make<Reporter>("first", heard);
    first->add(make<Reporter>("child", heard));
    // The second replacement is asked for inside the callback of the first. It waits until that
    // callback has returned, so "asked" comes before anything leaves, yet it is done before the
    // outer call returns.
    director().replaceScene(first, [&] {
        heard.push_back("entered");
        director().replaceScene(make<Reporter>("second", heard), [&] { heard.push_back("entered"); });
        heard.push_back("asked");
    });
    EXPECT_THAT(heard, ElementsAre("first enters", "child enters", "entered", "asked", "child leaves",
                                   "first leaves", "second enters", "entered"));
    heard.clear();
    first.reset();
    driver.step();
    EXPECT_THAT(heard, ElementsAre("first ends", "child ends"));
    heard.clear();
    // Puts the fixture's scene back so that "second" ends while heard still exists; the driver
    // outlives the locals of a test.
    director().replaceScene(scene);
    driver.step();
}

// Handlers may change the tree that is being walked; nobody is called twice, and nobody who left.
TEST_F(Scenes, AllowEveryChangeDuringAFrame) {
    int updates = 0;
    struct Busy : Node {
        std::function<void()> does;
        void step(double) override { does(); }
    };
    auto a = put<Busy>({0, 0}), b = put<Busy>({0, 0}), c = put<Busy>({0, 0});
    a->does = [&] {
        ++updates;
        b->dispose();
        scene->add(make<Node>(), -1);
        a->add(c);  // moves there, and keeps its turn
    };
    b->does = [&] { FAIL() << "was disposed of before its turn"; };
    c->does = [&] {
        ++updates;
        scene->removeChildren();
    };
    // a counts one, b is gone before its turn, c counts two and empties the scene.
    driver.step(3);
    EXPECT_EQ(updates, 2);
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(Scenes, KeepTheirHeightInEveryWindow) {
    int told = 0;
    director().onResize([&] { ++told; }, scene->life().alive());
    driver.runtime().resize(3000, 1500);
    EXPECT_EQ(told, 1);
    // 1500 pixels for 750 points make 2 pixels a point. Window point (200, 100) is 50 points from
    // the top, and 750 - 50 = 700 from the bottom.
    EXPECT_EQ(director().size(), (Size{1500, 750}));
    EXPECT_EQ(scene->size(), director().size());
    EXPECT_EQ(director().windowToWorld({200, 100}), (Vec2{100, 700}));
    EXPECT_EQ(director().worldToWindow({100, 700}), (Vec2{200, 100}));
    EXPECT_EQ(director().worldToScreen({100, 700}), (Vec2{100, 50}));
    context().device->setInsets({.left = 40, .right = 30});
    EXPECT_EQ(director().safeArea(), (Rect{40, 0, 1430, 750}));

    // One that is narrower than the narrowest view shows all of it between two strips.
    driver.runtime().resize(500, 500);
    // 1000 points go into 500 pixels, so the view takes 375 of the 500 rows. Each strip is (500 -
    // 375) / 2 = 62.5 high, and the lower edge of the world is at 437.5.
    EXPECT_EQ(director().size(), (Size{1000, 750}));
    EXPECT_EQ(director().windowToWorld({250, 62.5f}), (Vec2{500, 750}));
    EXPECT_EQ(director().worldToWindow({1000, 0}), (Vec2{500, 437.5f}));
}

TEST_F(Scenes, ConvertPointsThroughEveryTransform) {
    auto parent = put<Node>({100, 50});
    parent->setScale(-2, 2);  // mirrored
    auto node = make<Node>();
    node->setSize({40, 20});
    node->setAnchor({0.5f, 0.5f});
    node->setPosition(10, 0);
    node->setRotation(90);  // clockwise: the own right points down
    parent->add(node);
    // Seen from the anchor the point is (20, 0); turned (0, -20); moved (10, -20); scaled (-20,
    // -40); with the parent's position (80, 10).
    Vec2 world = node->worldPoint({40, 10});
    EXPECT_NEAR(world.x, 80, 1e-3);
    EXPECT_NEAR(world.y, 10, 1e-3);
    EXPECT_NEAR(node->localPoint(world).x, 40, 1e-3);
    EXPECT_TRUE(node->hit({80, 12}));
    EXPECT_FALSE(node->hit({80, 8}));
    Rect box = node->box();
    EXPECT_NEAR(box.width, 20, 1e-3);
    EXPECT_NEAR(box.height, 40, 1e-3);
}

TEST_F(Scenes, HoldTileMapsWhoseSpritesComeOnRequest) {
    ASSERT_TRUE(static_cast<bool>(context().files->writable().write("Resources/small.tmx", R"({
        "columns": 2, "rows": 3, "tile": [150, 75], "pictures": {},
        "layers": [{"name": "ground", "tiles": [[1, 0], [21, 1], [0, 1]]}, {"name": "short", "tiles": [[1]]}]})")));
    TileMap map("small.tmx");
    // Rows overlap by half a tile, so three of them are 4 × 37.5 = 150 high. Row 1 also starts
    // half a tile, 75, further right.
    EXPECT_EQ(map.size(), (Size{300, 150}));
    auto ground = map.layer("ground");
    EXPECT_EQ(ground->number(0, 1), 21);
    EXPECT_EQ(ground->number(-1, 1), 0);
    EXPECT_EQ(ground->tile(1, 0), nullptr);
    auto tile = ground->tile(0, 1);
    EXPECT_EQ(tile->box(), (Rect{75, 37.5f, 150, 75}));
    EXPECT_EQ(ground->tile(0, 1), tile);
    // Four of the six numbers are not 0, and the tile asked for before is not made twice.
    ground->makeTiles();
    EXPECT_EQ(ground->children().size(), 4u);
    EXPECT_EQ(map.layer("no such layer"), nullptr);
    TileMap("nowhere.tmx");
    ASSERT_TRUE(static_cast<bool>(context().files->writable().write("Resources/huge.tmx", R"({
        "columns": 1000, "rows": 500, "tile": [1, 1], "layers": [{}, {}, {}]})")));
    TileMap("huge.tmx");
    // Bad maps are reported, not thrown. "short" has one tile where 2 × 3 are needed; the huge map
    // claims 1000 × 500 × 3 = 1,500,000.
    EXPECT_THAT(driver.takeReports(),
                ElementsAre(testing::HasSubstr("\"short\" has 1 tiles"), testing::HasSubstr("nowhere.tmx"),
                            testing::HasSubstr("huge.tmx: too many tiles")));
}
