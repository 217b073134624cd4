// The world map, played through the client.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/mine/view.h"
#include "app/utils/game_const.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/wild_data.h"
#include "devserver/control.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/map/world_map.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"
#include "engine/draw/textures.h"
#include "tools/drive/client_driver.h"

using app::rules::Block;
using eng::Value;
using testing::Contains;
using testing::IsEmpty;

namespace {

namespace layer = app::ui::mine::layer;

constexpr const char* FOGGED = "16-28";   // beside what the player has explored
constexpr const char* FAR_OFF = "16-60";  // deep in the fog

// Signs in with the town open and leaves the map closed, so each test chooses how it is opened.
// Tests compare the client's view with the server's world, which runs in the same process.
class WorldMapTest : public testing::Test {
  protected:
    WorldMapTest() {
        client.signIn();
        client.open("mainscene");
        client.wait(2);
        player = client.server().world().playerNamed("青崖");
    }
    // Whatever the client reported during a test fails it here. It is an EXPECT because a fatal
    // check returns from its function, which a destructor doesn't allow.
    ~WorldMapTest() override { EXPECT_THAT(client.takeReports(), IsEmpty()); }

    void open(Value params = {}) {
        client.open("mine", std::move(params));
        client.wait(1);
    }
    // The map must be open, since the result of the search is used unchecked. The reference is
    // good only until the window is closed, so the tests fetch it anew each time.
    app::ui::mine::View& view() {
        return static_cast<app::ui::mine::View&>(*app::rootController->find("mine")->viewOf());
    }
    // Turns a block into a point on the screen: its middle on the map, scaled, less how far the
    // map is scrolled. From near, a middle at (2625, 712.5) with the scroll at (2000, 400) is
    // tapped at (625, 312.5). From afar the whole width of the map shrinks to 1334. The block has
    // to be in view, or the tap lands elsewhere.
    void tap(const char* block) {
        const auto& camera = view().camera();
        const float scale = camera.isFar() ? 1334 / app::rules::MAP_SIZE.width : 1;
        const eng::Vec2 at = Block::read(block)->middle() * scale - camera.scroll().offset();
        client.engine().tap(at);
        client.wait(0.5);
    }
    // Sends a scout to the fogged block, by the same taps a player makes, and returns while it is
    // still on its way. Moving the view first matters, because the tap needs the block on the
    // screen.
    void sendScout() {
        open();
        lookAt(FOGGED);
        tap(FOGGED);
        client.tap("popup/btn_scouting");
        ASSERT_TRUE(client.untilOpen("mine.scout.select"));
        client.tap("mine.scout.select/btn_scouting");
        ASSERT_TRUE(client.untilClosed("mine.scout.select"));
        client.wait(3);
    }
    void lookAt(const char* block) { view().centerMapToPosition(*Block::read(block), false); }
    // Asks only for the middle of the block, in map coordinates. A block that merely reaches into
    // the view with its edge doesn't count.
    bool shows(const char* block) {
        const eng::Vec2 at = Block::read(block)->middle();
        const eng::Vec2 from = view().camera().topLeft(), to = view().camera().bottomRight();
        return at.x > from.x && at.x < to.x && at.y > from.y && at.y < to.y;
    }
    eng::Ref<eng::Sprite> tile(const char* layer, const char* block) {
        return view().tiles().sprite(layer, *Block::read(block));
    }
    // Collects the names of what is drawn on a block in one layer. As a set it ignores order, and
    // the same name twice counts once.
    std::set<std::string> on(const char* layer, const char* block) {
        std::set<std::string> names;
        for (const auto& child : tile(layer, block)->children()) names.insert(child->name());
        return names;
    }

    drive::ClientDriver client;
    // Belongs to the world of the client's server, so it can be used to check what the server
    // knows as long as the client lives.
    dev::Player* player = nullptr;
};

TEST_F(WorldMapTest, AScoutLiftsTheFogAndItsBoxGoesIntoTheBag) {
    sendScout();
    // While the scout travels, its mark and its countdown stand on the block and the fog stays.
    EXPECT_THAT(on(layer::TEXT, FOGGED), testing::IsSupersetOf({"scouting_view_1", "lbl_explore_countdown"}));
    EXPECT_TRUE(tile(layer::FOG, FOGGED)->visible());

    // The skip is longer than the journey, so the scout has arrived afterwards.
    client.server().skip(1000);
    client.wait(2);
    EXPECT_THAT(on(layer::TEXT, FOGGED), IsEmpty());
    EXPECT_FALSE(tile(layer::FOG, FOGGED)->visible());
    // Stops here if the server has no box, since the taps below would then have nothing to open.
    ASSERT_THAT(player->part<dev::Scouts>().boxes, Contains(FOGGED));

    tap(FOGGED);
    tap(FOGGED);  // a box that opens isn't opened again
    ASSERT_TRUE(client.untilShows("popup/btn_receive_reward"));
    // A second request for the same box would be refused with a toast. None may appear, so only
    // one request went out.
    EXPECT_FALSE(app::rootController->getRootWin(app::ui_const::Layer_INFO)->child("toast"));
    EXPECT_THAT(player->part<dev::Scouts>().boxes, testing::Not(Contains(FOGGED)));
    client.tap("popup/btn_receive_reward");
    client.wait(1);
    EXPECT_FALSE(client.has("popup/btn_receive_reward"));
    EXPECT_THAT(on(layer::BOX, FOGGED), IsEmpty());
}

TEST_F(WorldMapTest, AScoutThatArrivesWhileTheLineIsBrokenIsKnownOnceItIsBack) {
    sendScout();
    // The line is cut before the time moves, so the arrival falls into the gap and no news of it
    // can reach the client. What it shows after 3 s it must have asked for once it was back.
    client.server().dropLines();
    client.server().world().time.skip(1000);
    client.wait(3);
    EXPECT_THAT(on(layer::TEXT, FOGGED), IsEmpty());
    EXPECT_FALSE(tile(layer::FOG, FOGGED)->visible());
    EXPECT_THAT(on(layer::BOX, FOGGED), testing::Not(IsEmpty()));
}

TEST_F(WorldMapTest, OnlyFogBesideTheKnownLandCanBeExplored) {
    // The map opens at the block named in its parameters, which is the only way this far-off fog
    // comes into view without scrolling.
    open(Value::map({{"map_id", FAR_OFF}}));
    ASSERT_TRUE(shows(FAR_OFF));
    tap(FAR_OFF);
    // The button is offered here as well; it is the tap that must lead nowhere.
    client.tap("popup/btn_scouting");
    client.wait(1);
    EXPECT_FALSE(client.isOpen("mine.scout.select"));
    // The server's own rule is asked too, so that both sides are shown to agree.
    EXPECT_FALSE(dev::canExplore(client.server().world(), *player, FAR_OFF));
}

// A detail window and a second one above it would both cover the map. The message to move to a
// block must close the two and then bring the block into view.
TEST_F(WorldMapTest, APlaceToShowGetsRoom) {
    open();
    const struct {
        const char* inside;
        const char* building;
        const char* window;
        const char* block;
    } cases[] = {{"mine.detail", "com_map/flag", "mine.detail.pop", "16-16"},
                 {"mine.temple", "buildingComponent", "mine.temple.pop", "14-13"}};
    for (const auto& [inside, building, window, block] : cases) {
        client.open(inside, Value::map({{"id", block}, {"groundGID", 30}}));
        client.wait(1);
        client.tap(std::string(inside) + "/" + building);
        ASSERT_TRUE(client.untilOpen(window));
        app::rootController->updateMsg(app::ui_const::MSG_WILD::MOVE_TO_SLOT, FOGGED, "mine");
        client.wait(1);
        EXPECT_FALSE(client.isOpen(inside));
        EXPECT_FALSE(client.isOpen(window));
        EXPECT_TRUE(shows(FOGGED));
    }
}

TEST_F(WorldMapTest, AFoundBlockUnderFogHasItsBubble) {
    open();
    app::rootController->updateMsg(app::ui_const::MSG_WILD::SEARCH, Value::map({{"block_id", FAR_OFF}}),
                                   "mine");
    ASSERT_TRUE(client.untilShows("popup/btn_scouting"));
    // The map is near here, so the scale is 1 and taking off the scroll is enough to get a point
    // on the screen, comparable with the frame of the button.
    const eng::Vec2 block = Block::read(FAR_OFF)->middle() - view().camera().scroll().offset();
    const eng::Vec2 bubble = client.widget("popup/btn_scouting")->screenFrame().centre();
    // The bubble sits beside its block and not on its middle, so the check is loose: less than 200
    // away.
    EXPECT_LT((bubble - block).length(), 200);
}

TEST_F(WorldMapTest, ItsPicturesLeaveTheMemoryWithIt) {
    // Counts the textures held from the map's own folder. It is asked anew each time, as the list
    // changes.
    const auto kept = [] {
        return std::ranges::count_if(eng::context().textures->list(), [](const std::string& file) {
            return file.find("res/textures/mine/") != file.npos;
        });
    };
    open();
    // Without this the check at the end would also pass if the path matched nothing at all.
    EXPECT_GT(kept(), 0);
    app::rootController->closeView("mine");
    // The textures are given some frames to go after the window has closed.
    client.wait(0.5);
    EXPECT_EQ(kept(), 0);
}

TEST_F(WorldMapTest, FromAfarATapLeadsToItsBlock) {
    open();
    const eng::Vec2 before = view().camera().topLeft();
    client.tap("mine/btn_map_scale");
    client.wait(1);
    ASSERT_TRUE(view().camera().isFar());
    client.tap("mine/btn_back_to_nomal");
    client.wait(1);
    // Going far and back by the buttons must return to exactly the same place.
    EXPECT_EQ(view().camera().topLeft(), before);

    client.tap("mine/btn_map_scale");
    client.wait(1);
    // This tap uses the far scale in tap(), since the camera is far at this moment.
    tap("35-67");
    EXPECT_FALSE(view().camera().isFar());
    EXPECT_TRUE(shows("35-67"));
    // A tap from afar only moves the view; it doesn't also choose the block and open its bubble.
    EXPECT_FALSE(client.has("popup/btn_scouting"));
}

TEST_F(WorldMapTest, AWheelLeadsAwayAndBackToThePlaceUnderThePointer) {
    open();
    // Turning the wheel down leads away. The pointer is somewhere else than for the way back, so
    // the old position can't pass for the right one.
    client.engine().wheel({400, 300}, -1);
    client.wait(1);
    ASSERT_TRUE(view().camera().isFar());
    // Taken while the map is still far: this place must lie under the same point of the screen
    // once the map is near again.
    const eng::Vec2 place = view().camera().mapPoint({700, 400});
    client.engine().wheel({700, 400}, 1);
    client.wait(1);
    EXPECT_FALSE(view().camera().isFar());
    // The change of scale may round, so the two places may differ by less than one.
    EXPECT_LT((view().camera().mapPoint({700, 400}) - place).length(), 1);
}

TEST_F(WorldMapTest, ShowsWhoHoldsABlockAndWhatHappensThere) {
    open();
    constexpr const char* BLOCK = "17-18";
    // A block's record as the server would send it, and what must then be seen: coloured ground or
    // not, and the names drawn in the layers for forts and icons.
    struct Case {
        const char* record;
        bool coloured;
        std::set<std::string> fort, icons;
    };
    // The four go to the same block one after another, so each also checks that the marks of the
    // one before are gone. For that reason the last one sets its fields to zero or empty instead
    // of leaving them out. The third has a guild icon that names no real picture, and the ground
    // must be coloured all the same.
    for (const Case& c : {
             Case{R"({"guild_id":2,"guild_icon":"3_2","status":3,"is_linked":1,"guild_num":2})",
                  true,
                  {},
                  {"guild_mining_num_1", "guild_mining_num_2"}},
             Case{R"({"status":2,"guild_num":0,"is_guild_building":1})",
                  false,
                  {},
                  {"mine_block_action_icon_type_2"}},
             Case{R"({"status":4,"is_guild_conflict":1,"is_fort":1,"guild_icon":"99_nonsense"})",
                  true,
                  {"castleSp"},
                  {"mine_block_action_icon_type_1", "mine_block_action_icon_type_5"}},
             Case{R"({"status":0,"guild_id":0,"guild_icon":"","is_fort":0,"is_guild_conflict":0})",
                  false,
                  {},
                  {}},
         }) {
        Value update = *eng::parseJson(c.record, "case");
        // The id is added here so that the records above need only hold what differs.
        update.set("id", BLOCK);
        app::game_data->wildData->syncWildBlockData(update);
        client.wait(0.1);
        EXPECT_EQ(tile(layer::GROUND, BLOCK)->visible(), c.coloured) << c.record;
        EXPECT_EQ(on(layer::FORT, BLOCK), c.fort) << c.record;
        EXPECT_EQ(on(layer::ICON, BLOCK), c.icons) << c.record;
    }
}

TEST_F(WorldMapTest, HearsOfChangesWhereThePlayerLooks) {
    open();
    // Reads the client's data, while change() below alters the server's world. The difference
    // between the two is what the test is about.
    auto status = [](const char* block) {
        return app::game_data->wildData->getMineDataById(block).num("status");
    };
    auto change = [this](const char* block, int status) {
        dev::changeBlock(client.server().world(), block, Value::map({{"status", status}}));
        client.wait(0.5);
    };
    change("17-18", 4);
    // This block is far outside the view at the start, so its change isn't passed on and the
    // client keeps 0.
    change("35-67", 4);
    EXPECT_EQ(status("17-18"), 4);
    EXPECT_EQ(status("35-67"), 0);
    app::rootController->closeView("mine");
    client.wait(0.5);
    change("17-18", 3);
    // With the map closed, even the block near home is no longer followed: the server has 3, the
    // client still the 4 it heard before.
    EXPECT_EQ(status("17-18"), 4);
}

TEST_F(WorldMapTest, FindsAnAlliancesLand) {
    open();
    client.tap("mine/btn_search");
    ASSERT_TRUE(client.untilOpen("mine.search"));
    client.tap("mine.search/list_search_types/#4");
    client.wait(0.3);
    // The alliance holds land around 36-24, and finding it must bring that block into view.
    client.type("mine.search/inputfiled_guild_name", "归墟渡");
    client.tap("mine.search/com_search_tips/btn_search");
    client.wait(1);
    EXPECT_TRUE(shows("36-24"));
    // No alliance has this name. The search finds nothing and the view must stay where the last
    // one led.
    client.type("mine.search/inputfiled_guild_name", "没有这个仙门");
    client.tap("mine.search/com_search_tips/btn_search");
    client.wait(1);
    EXPECT_TRUE(shows("36-24"));

    // Another kind of search, now by level. Here the find opens its detail window instead of only
    // moving the map.
    client.tap("mine.search/list_search_types/#1");
    client.wait(0.3);
    client.tap("mine.search/btn_slider_level_plus");
    client.tap("mine.search/com_search_tips/btn_search");
    ASSERT_TRUE(client.untilOpen("mine.detail"));
}

TEST_F(WorldMapTest, MovesTheHomeForAnItemAndThenForCrystal) {
    open();
    // Plays one move from the button on the map to the tap on the move button. It doesn't check
    // whether the move succeeds, since the callers expect different ends.
    auto move = [this](const char* area) {
        client.tap("mine/btn_select_area");
        client.untilOpen("mine.selectarea");
        client.wait(0.5);
        client.tap(std::string("mine.selectarea/btn_area_") + area);
        client.wait(0.3);
        client.tap("mine.selectarea/btn_move");
        client.wait(0.5);
    };
    move("2");
    EXPECT_FALSE(client.isOpen("mine.selectarea"));
    // The first move uses up the item, so the next one has to be paid for in another way.
    EXPECT_EQ(app::game_data->player->countItemForId("2907"), 0);
    const std::string home = player->status.text("block");
    EXPECT_EQ(dev::areaOf(client.server().world(), home), 2);
    // The map must go to the new home by itself, without being opened again.
    EXPECT_TRUE(shows(home.c_str()));

    const double crystal = player->status["res"].num("crystal");
    move("1");
    // Paying with crystal is asked about first. Only after the confirmation are 500 taken and the
    // home moved.
    ASSERT_TRUE(client.isOpen("common.game_tips"));
    client.tap("common.game_tips/btn_confirm");
    client.wait(1);
    EXPECT_EQ(player->status.integer("area"), 1);
    EXPECT_EQ(player->status["res"].num("crystal"), crystal - 500);

    move("10");  // no gate leads there
    client.tap("common.game_tips/btn_confirm");
    client.wait(1);
    // The server refuses after the confirmation, so the window stays open for another choice and
    // the home remains in area 1.
    EXPECT_TRUE(client.isOpen("mine.selectarea"));
    EXPECT_EQ(player->status.integer("area"), 1);
    client.wait(3);
}

TEST_F(WorldMapTest, TheNewHomeIsKnownWhoeverClosedTheWindowsMeanwhile) {
    open();
    client.tap("mine/btn_select_area");
    client.untilOpen("mine.selectarea");
    client.tap("mine.selectarea/btn_area_2");
    client.wait(0.3);
    // The answer is held back for 4 s, so that both windows are long closed when it comes: they go
    // after 0.5 s. The 4 s waited afterwards reach past its arrival.
    client.server().answerLate(4);
    client.tap("mine.selectarea/btn_move");
    client.wait(0.5);
    for (const char* window : {"mine.selectarea", "mine"}) app::rootController->closeView(window);
    client.wait(4);
    // Set back before the map is opened again, or the requests of the new window would be late
    // too.
    client.server().answerLate(0);
    const std::string home = player->status.text("block");
    // First makes sure that the server has moved the home. Otherwise the checks below would say
    // nothing about what the client learned.
    ASSERT_EQ(dev::areaOf(client.server().world(), home), 2);
    open();
    EXPECT_TRUE(shows(home.c_str()));
    EXPECT_FALSE(tile(layer::FOG, home.c_str())->visible());
}

TEST_F(WorldMapTest, TheNewHomeIsKnownWhenItsAnswerWasLost) {
    open();
    client.tap("mine/btn_select_area");
    client.untilOpen("mine.selectarea");
    client.tap("mine.selectarea/btn_area_2");
    client.wait(0.3);
    // The server carries out the move and only its answer is lost. Turning down the question that
    // follows must not leave the client with the old home.
    client.server().faults().add({.request = "change_area", .kind = dev::Fault::Kind::Cut});
    client.tap("mine.selectarea/btn_move");
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    client.tap("common.game_tips/btn_cancel");
    client.wait(1);
    const std::string home = player->status.text("block");
    ASSERT_EQ(dev::areaOf(client.server().world(), home), 2);
    // Closing the windows makes the map start afresh, so it has to open at the home the client now
    // knows.
    for (const char* window : {"mine.selectarea", "mine"}) app::rootController->closeView(window);
    client.wait(1);
    open();
    EXPECT_TRUE(shows(home.c_str()));
    EXPECT_FALSE(tile(layer::FOG, home.c_str())->visible());
}

TEST_F(WorldMapTest, WarnsOfThoseWhoMarchOnThePlayer) {
    // Gives the server a command in text form; an empty answer means that it was accepted. The
    // march takes 60 s, which leaves time for all the steps before the skip at the end.
    ASSERT_EQ(dev::obey(client.server(), "march?from=陆行舟&to=16-18&seconds=60"), "");
    client.wait(1);
    EXPECT_TRUE(client.isOpen("mine_warning.screen_flash"));
    client.tap("widget/btn_warning");
    ASSERT_TRUE(client.untilOpen("mine_warning"));
    client.wait(0.5);
    EXPECT_EQ(client.text("mine_warning/list/#0/lbTitle"), "[CXM]陆行舟的队伍来袭");

    // The button lies on the entry, and a tap on the entry opens the detail window. This tap must
    // end the flashing and not reach the entry as well.
    client.tap("mine_warning/list/#0/btnIgnore");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("mine_warning.screen_flash"));
    EXPECT_FALSE(client.isOpen("mine_warning.nasty_detail"));
    // The entry is still in the list after being ignored, and its place can still be visited.
    client.tap("mine_warning/list/#0/lbArea");
    client.wait(0.5);
    client.tap("common.game_tips/btn_confirm");
    ASSERT_TRUE(client.untilOpen("mine"));
    EXPECT_FALSE(client.isOpen("mine_warning"));
    EXPECT_TRUE(shows("16-18"));

    // From a warning's detail, with the map open below: the list doesn't stay over the place.
    client.open("mine_warning");
    client.wait(0.5);
    client.tap("mine_warning/list/#0");
    ASSERT_TRUE(client.untilOpen("mine_warning.nasty_detail"));
    client.tap("mine_warning.nasty_detail/n28/lbArea");
    client.wait(0.5);
    client.tap("common.game_tips/btn_confirm");
    EXPECT_TRUE(client.untilClosed("mine_warning"));

    // With these 60 s the march is over, and the button that warned of it must disappear.
    client.server().skip(60);
    client.wait(1);
    EXPECT_FALSE(client.has("widget/btn_warning"));
}

// A newcomer who does what the tutorial points at, and nothing else.
TEST(FirstScouts, AreSentIntoTheFogAndFindABox) {
    // Makes its own client instead of using the fixture, which signs in as an experienced player.
    // This one needs a new account with the tutorial running.
    drive::ClientDriver client;
    client.signIn("new", "new");
    // The switch is shared by the whole program, so it is set back at the end for the tests that
    // run later.
    app::game_switches().GUIDE_SKIP = false;
    // Starts the tutorial at step 3204, just where it leads to the map, so the earlier lessons
    // needn't be played.
    app::game_guide_controller->setGuideId(32, 3204);
    client.open("mainscene");
    client.wait(1);
    client.open("mine");
    client.wait(1);
    auto step = [] { return app::game_guide_controller->getGuideId(); };
    // Touches what the tutorial points at until step 3401 is reached. The limit of 60 touches ends
    // the test if the tutorial gets stuck, and the check below then names the screen that was on
    // top.
    for (int touches = 0; step() < 3401 && touches < 60; ++touches) {
        client.follow();
        client.wait(1);
    }
    EXPECT_GE(step(), 3401) << client.openScreens().back();
    // The steps alone could advance without a scout, so the server is asked whether something was
    // really explored.
    EXPECT_GE(client.server().world().playerNamed("无名道友")->part<dev::Scouts>().explored, 1);
    app::game_switches().GUIDE_SKIP = true;
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

}  // namespace
