// The player's ways through the town, by taps on what shows.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/rules/building_kinds.h"
#include "app/rules/deeds.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/game_skip_mng.h"
#include "app/ui/mainscene/function_pop/view.h"
#include "app/ui/mainscene/view.h"
#include "app/utils/game_const.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/workshop.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/ui/list.h"
#include "engine/ui/packages.h"
#include "tools/drive/client_driver.h"

using app::game_data;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using namespace app::buildings;

// Signs a player in and puts the town on the screen before each test. Taps go through the engine
// at screen positions, while the test can also reach into the server's world and change it
// directly. Some tests do so and then call skip(0) and wait before they look at the client.
class Town : public testing::Test {
  protected:
    Town() {
        client.signIn();
        client.open("mainscene");
        client.wait(1);
    }
    // Runs even when an ASSERT has ended the test body early, so a report left over fails the test
    // in that case too. EXPECT is used because ASSERT returns from its function and cannot stand
    // in a destructor.
    ~Town() override { EXPECT_THAT(client.takeReports(), IsEmpty()); }

    // The screen must be open and of the type asked for: the result of find is used unchecked, and
    // a cast to the wrong reference type throws std::bad_cast.
    template <class View>
    View& viewOf(const char* screen) const {
        return dynamic_cast<View&>(*app::rootController->find(screen)->viewOf());
    }
    const app::ui::building::BuildingNode& building(int kind) const {
        return *viewOf<app::ui::mainscene::View>("mainscene").panorama().building(kind);
    }
    // Taps the middle of the node where it stands at this moment, so it also works after the
    // panorama has moved. What lies on top there gets the tap, as a bubble over a building does.
    // The half second afterwards gives the town time to react.
    void tapNode(const eng::Node& node) {
        const eng::Vec2 middle = node.worldPoint({node.size().width / 2, node.size().height / 2});
        client.engine().tap(eng::context().director->worldToScreen(middle));
        client.wait(0.5);
    }
    void tapBuilding(int kind) { tapNode(*building(kind).hitNode()); }
    // Needs the menu of a building to be open already, so a tapBuilding comes before it.
    void tapMenu(int button) {
        tapNode(*viewOf<app::ui::mainscene::function_pop::View>("mainscene.function_pop").button(button));
    }

    // Reads the client's own data, afresh on each call. It can lag behind the server's, which
    // onServer reads.
    Value record(int kind) const { return game_data->getBuildingDataById(kind); }
    std::int64_t levelOf(int kind) const { return record(kind).integer("level"_k); }
    std::int64_t amount(const char* currency) const {
        return game_data->getUserStatusByKey("res"_k, currency).integer();
    }

    dev::World& world() { return client.server().world(); }
    dev::Player& player() { return *world().playerNamed("青崖"); }
    // The tutorial test writes a level through the Value returned here, and so relies on it
    // sharing its data with the server's record.
    Value onServer(int kind) { return dev::buildingOf(player(), kind); }

    drive::ClientDriver client;
};

TEST_F(Town, ABuildingAtTheEdgeMovesInAndTellsOfItself) {
    const auto& panorama = viewOf<app::ui::mainscene::View>("mainscene").panorama();
    client.engine().drag({1000, 650}, {200, 650}, 1);
    client.wait(1);
    // Read after a second's rest, so that movement left from the drag is not taken for the one
    // that the tap causes.
    const float before = panorama.offset().x;
    tapBuilding(KIND_MAIN);
    ASSERT_TRUE(client.isOpen("mainscene.function_pop"));
    EXPECT_LT(panorama.offset().x, before);

    tapBuilding(KIND_SHOP);  // beside the first menu: it closes, and this one opens
    // Both buildings use the same screen name, so isOpen could not tell their menus apart. That
    // this button exists shows that the menu now belongs to the shop.
    EXPECT_TRUE(viewOf<app::ui::mainscene::function_pop::View>("mainscene.function_pop").button(4));
    tapBuilding(KIND_MAIN);
    tapMenu(1);
    ASSERT_TRUE(client.isOpen("build_info"));
    EXPECT_FALSE(client.isOpen("mainscene.function_pop"));
    EXPECT_EQ(client.text("build_info/txt_win_title"), "等级8 仙府");
    client.tap("build_info/btn_info");
    client.wait(0.5);
    // Rows count from 0, so the mark for level 8, the level in the title above, is in row 7.
    EXPECT_TRUE(client.has("build_info.build_lvs/list_level/#7/sp_now"));
}

// One tap on the HUD has to do two things: close the open menu and still reach its own button.
TEST_F(Town, TheHudLeadsOnPastTheMenuOfABuilding) {
    tapBuilding(KIND_MAIN);
    client.tap("widget/btn_go_home");
    EXPECT_TRUE(client.untilOpen("home"));
    EXPECT_FALSE(client.isOpen("mainscene.function_pop"));
}

TEST_F(Town, CombatPowerIsToldOnceTheFinishedBuildingHasBeenSeen) {
    // Looks the toast up again on each call, because it is asked both before and after the toast
    // appears.
    const auto told = [] {
        return app::rootController->getRootWin(app::ui_const::Layer_INFO)->child("toast2") != nullptr;
    };
    tapBuilding(KIND_SUMMON);
    tapMenu(2);
    client.tap("build_lvup/btn_now");
    client.wait(0.5);
    client.tap("common.game_tips/btn_confirm");
    client.wait(1);
    // A second after the purchase the toast must still be missing. Checking only that it comes in
    // the end would also pass if it came too early.
    EXPECT_FALSE(told());
    EXPECT_TRUE(client.until(told, 2));
}

TEST_F(Town, AnUpgradeWaitsForABuilderAndEndsWithSpeedUps) {
    // Taken before anything is spent; the later checks on price and level compare with these.
    const std::int64_t level = levelOf(KIND_SUMMON), food = amount("food"), crystal = amount("crystal");
    tapBuilding(KIND_SUMMON);
    tapMenu(2);
    client.tap("build_lvup/btn_lvup");
    ASSERT_TRUE(client.untilOpen("builder")) << "the one builder is at work";
    EXPECT_THAT(client.text("builder/lb_advice"), HasSubstr("第二位工匠"));
    client.tap("builder/item_2/btn_employ");
    client.wait(0.5);
    client.tap("common.game_tips/btn_confirm");
    client.wait(0.5);
    // Hiring the second builder costs 150 crystal.
    EXPECT_EQ(amount("crystal"), crystal - 150);
    EXPECT_TRUE(client.has("builder/item_2/btn_build"));
    client.tap("builder/btn_win_close");
    client.wait(0.5);

    // The upgrade window stayed open beneath the builder window, so the same button can be tried
    // again, now with a builder free.
    client.tap("build_lvup/btn_lvup");
    ASSERT_TRUE(client.untilClosed("build_lvup"));
    EXPECT_LT(amount("food"), food);
    const std::int64_t left = record(KIND_SUMMON).integer("lefttime"_k);
    client.wait(10);
    // The client's copy has to count down by itself: 10 seconds of waiting take 10 off, give or
    // take 1.
    EXPECT_NEAR(record(KIND_SUMMON).num("lefttime"_k), left - 10, 1);

    tapBuilding(KIND_SUMMON);  // the alliance can help; its bubble takes the first tap
    EXPECT_FALSE(client.isOpen("mainscene.function_pop"));
    tapBuilding(KIND_SUMMON);
    tapMenu(2);
    // The same menu button opened the upgrade window before. While the building is under way it
    // leads to the speed-ups.
    ASSERT_TRUE(client.isOpen("speedup"));
    // Uses up items one at a time and stops at 1500 or below, which leaves something for the
    // button that uses several at once. The check for the open window ends the loop if the work is
    // finished early.
    do {
        client.tap("speedup/list_materials/#0/btn_use");
        client.wait(0.5);
    } while (client.isOpen("speedup") && record(KIND_SUMMON).integer("lefttime"_k) > 1500);
    client.tap("speedup/btn_1");  // as many more as fit
    client.wait(0.5);
    EXPECT_LT(record(KIND_SUMMON).integer("lefttime"_k), 300);

    // Read anew, since the builder has already cost 150 and the next check is about the price of 3
    // alone.
    const std::int64_t crystalLeft = amount("crystal");
    // Row 4 is scrolled to before the tap, which needs the row to be on the screen.
    dynamic_cast<eng::List&>(*client.widget("speedup/list_materials")).scrollTo(4);
    client.wait(0.1);
    client.tap("speedup/list_materials/#4/btn_buy_and_use");
    client.wait(0.5);
    client.tap("common.game_tips/btn_confirm");
    client.wait(0.5);
    EXPECT_EQ(amount("crystal"), crystalLeft - 3);
    const std::int64_t rest = record(KIND_SUMMON).integer("lefttime"_k);
    // Less than 300 was left before, so a purchase that takes off at least 60 always passes this
    // bound.
    EXPECT_LT(rest, 240);
    // Moves the server on by just what is left, instead of waiting for it. The client then has to
    // learn of the new level and close the window by itself.
    client.server().skip(static_cast<double>(rest));
    EXPECT_TRUE(client.until([&] { return levelOf(KIND_SUMMON) == level + 1; }));
    EXPECT_TRUE(client.untilClosed("speedup"));
}

TEST_F(Town, MissingGoodsAreSuppliedOnTheWay) {
    // Writing to res changes the player on the server, and 500 food is too little for the upgrade.
    // The builder is freed below, so that the missing food is the only thing in the way.
    Value res = player().status["res"];
    res.set("food", 500);
    client.server().skip(0);
    client.wait(1);
    dev::hastenBuilding(world(), player(), onServer(8), 1e6);  // the builder is free
    const std::int64_t level = levelOf(KIND_SUMMON);
    tapBuilding(KIND_SUMMON);
    tapMenu(2);
    client.tap("build_lvup/btn_lvup");
    ASSERT_TRUE(client.untilOpen("supplement_tips"));
    client.wait(0.5);
    client.tap("supplement_tips/btn_main");
    client.wait(0.5);
    // Opens three packs at most. The loop ends as soon as the tips close, and the check behind it
    // fails if three were not enough.
    for (int pack = 0; pack < 3 && client.isOpen("supplement_tips"); ++pack) {
        client.tap("supplement/list_materials/#0/btn_use");
        client.wait(1);
    }
    EXPECT_FALSE(client.isOpen("supplement_tips")) << "nothing is short any more";
    client.tap("supplement/btn_win_close");
    client.wait(0.5);
    client.tap("build_lvup/btn_now");  // at once, for crystal
    client.wait(0.5);
    client.tap("common.game_tips/btn_confirm");
    ASSERT_TRUE(client.untilClosed("build_lvup"));
    EXPECT_EQ(levelOf(KIND_SUMMON), level + 1);
}

TEST_F(Town, ALevelBoughtAgainBeforeItsAnswerCameIsPaidOnce) {
    dev::hastenBuilding(world(), player(), onServer(8), 1e6);  // the builder is free
    // Asks the server and not the client, whose amount may be out of date while the answer is held
    // back.
    const auto crystal = [this] { return player().status["res"].integer("crystal"); };
    const std::int64_t level = levelOf(KIND_SUMMON), before = crystal();
    // Buys the level with the answer held back by 8 seconds. The second confirmation follows the
    // first after about 4 seconds, 2.5 at the end of the first round and three times 0.5 in the
    // second, so it is sent while the first is still unanswered.
    const auto buy = [this] {
        tapBuilding(KIND_SUMMON);
        tapMenu(2);
        client.server().answerLate(8);
        client.tap("build_lvup/btn_now");
        client.wait(0.5);
        client.tap("common.game_tips/btn_confirm");
        client.wait(2.5);  // the wait overlay has gone
        client.server().answerLate(0);
    };
    buy();
    // The server has taken the price already, though the client has not heard of it yet.
    const std::int64_t paid = before - crystal();
    EXPECT_GT(paid, 0);
    app::rootController->closeView("build_lvup");
    buy();
    // Long enough for both late answers to arrive. Only then do price, level and closed window
    // show that the second purchase changed nothing.
    client.wait(8);
    EXPECT_EQ(before - crystal(), paid);
    EXPECT_EQ(levelOf(KIND_SUMMON), level + 1);
    EXPECT_FALSE(client.isOpen("build_lvup"));
}

TEST_F(Town, ALockedBuildingIsBuiltAndItsProductsCollected) {
    dev::hastenBuilding(world(), player(), onServer(8), 1e6);
    tapBuilding(KIND_WORKSHOP);
    ASSERT_TRUE(client.isOpen("build_unlock"));
    client.tap("build_unlock/btn_confirm");
    ASSERT_TRUE(client.untilClosed("build_unlock"));
    // Level 0 means that building has begun but is not finished; level 1 follows by itself.
    EXPECT_EQ(levelOf(KIND_WORKSHOP), 0);
    ASSERT_TRUE(client.until([&] { return levelOf(KIND_WORKSHOP) == 1; }));

    dev::produce(world(), player(), "1601", 10, 30);
    client.server().skip(0);
    client.wait(5);
    // Checked early on purpose: the products may not show after 5 seconds but must within the 40
    // that follow.
    EXPECT_FALSE(building(KIND_WORKSHOP).hasRewards());
    ASSERT_TRUE(client.until([&] { return building(KIND_WORKSHOP).hasRewards(); }, 40));
    // With products waiting, the tap collects them instead of opening the menu.
    tapBuilding(KIND_WORKSHOP);
    EXPECT_TRUE(client.untilOpen("common.rewards_pop"));
    EXPECT_FALSE(building(KIND_WORKSHOP).hasRewards());
    EXPECT_EQ(game_data->player->countItemForId("1601"), 10);
}

TEST_F(Town, TheAllianceHelpsToFinishSooner) {
    dev::startBuilding(world(), player(), onServer(KIND_SUMMON), 4000);
    client.server().skip(0);
    client.wait(2);
    ASSERT_TRUE(building(KIND_SUMMON).asksForHelp());
    const std::int64_t left = record(KIND_SUMMON).integer("lefttime"_k);
    tapBuilding(KIND_SUMMON);
    EXPECT_FALSE(building(KIND_SUMMON).asksForHelp());
    client.wait(30);
    // The wait itself accounts for 30 of the more than 60 seconds, so the rest must come from the
    // alliance.
    EXPECT_LT(record(KIND_SUMMON).integer("lefttime"_k), left - 60);
}

TEST_F(Town, ALinkLeadsPastABubbleToTheMenu) {
    dev::startBuilding(world(), player(), onServer(KIND_SUMMON), 4000);
    client.server().skip(0);
    client.wait(2);
    ASSERT_TRUE(building(KIND_SUMMON).asksForHelp());
    app::game_skip_mng::skipTo(Value::list({app::rules::Deed::RaiseBuilding, KIND_SUMMON, 9}));
    EXPECT_TRUE(client.untilOpen("skip_view"));
    EXPECT_TRUE(client.isOpen("mainscene.function_pop"));
    // A tap would have been taken by the bubble and would have asked for help. The link opens the
    // menu and leaves the bubble as it was.
    EXPECT_TRUE(building(KIND_SUMMON).asksForHelp());
}

TEST_F(Town, TheTutorialLeadsThroughTheFirstUpgrade) {
    constexpr int pointsAtTheHall = 2406, upgraded = 2409;
    // The upgrade in this test is the one from level 1 to 2, so the server's hall is set back
    // first.
    onServer(KIND_MAIN).set("level", 1);
    dev::hastenBuilding(world(), player(), onServer(8), 1e6);  // the builder is free
    client.server().skip(0);
    client.wait(1);
    // Must be off before execGuide is sent, and the step has to be in the game data by then too.
    app::game_switches().GUIDE_SKIP = false;
    game_data->setGuideDataAll(Value::map({{"guide_step", Value::map({{"24", pointsAtTheHall}})}}));
    app::rootController->updateMsg("execGuide"_k, {}, "parent");
    client.wait(1);
    tapBuilding(KIND_SUMMON);  // beside the spotlight
    EXPECT_FALSE(client.isOpen("mainscene.function_pop"));
    tapBuilding(KIND_MAIN);
    tapMenu(2);
    client.wait(0.5);
    client.tap("build_lvup/btn_lvup");
    EXPECT_TRUE(client.untilClosed("build_lvup"));
    EXPECT_EQ(app::game_guide_controller->getGuideId(), upgraded);
    // The guide stays at 2409 until the building is done, and moves on only then.
    EXPECT_TRUE(client.until([] { return app::game_guide_controller->getGuideId() > upgraded; }));
    EXPECT_EQ(levelOf(KIND_MAIN), 2);
    // The switches are no part of the fixture, so the test puts this one back itself. Only EXPECT
    // is used in between, so a failed check does not skip this line.
    app::game_switches().GUIDE_SKIP = true;
}

TEST_F(Town, ComesBackWithTheWindowsThatWereOpen) {
    client.open("builder");
    client.wait(0.5);
    client.open("build_info", Value::map({{"id", record(KIND_SHOP)["id"_k]}}));
    client.wait(0.5);
    client.open("login");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("builder"));
    client.open("mainscene");
    client.wait(0.5);
    EXPECT_THAT(client.openScreens(), ElementsAre("mainscene", "builder", "build_info"));
    // Shows that a window comes back with its arguments, not just by name: the title is that of
    // the shop whose id was passed.
    EXPECT_EQ(client.text("build_info/txt_win_title"), "万宝楼");
}

// In its quiet frames it makes other screens ready, and nobody hears of it.
TEST(QuietTown, PreparesWhatItsButtonsOpen) {
    // Uses a client of its own, with threads, instead of the Town fixture, which is why the
    // reports are checked by hand at the end.
    drive::ClientDriver client(
        {.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50, .usesThreads = true});
    client.signIn();
    client.enterTown();
    const eng::UiPackages& packages = *eng::context().packages;
    EXPECT_FALSE(packages.loaded("Mail"));
    EXPECT_TRUE(client.until([&] { return packages.loaded("Mail") && packages.loaded("Activities"); }, 300));
    EXPECT_THAT(client.openScreens(), ElementsAre("mainscene"));
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

}  // namespace
