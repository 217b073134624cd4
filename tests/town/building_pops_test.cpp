// The corners of the buildings' windows that the journeys don't pass.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/utils/game_const.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/town/builders.h"
#include "devserver/world/town/buildings.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using dev::Fault;
using eng::Value;
using eng::operator""_k;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

// Each test begins signed in and in the town. Tests change the player directly in the server's
// world and then look at what the client's windows make of it, so a wait stands between a change
// and its check.
class BuildingPops : public drive::InTown {
  protected:
    BuildingPops() {
        client.signIn();
        client.open("mainscene");
        client.wait(2);
    }
    void open(const char* screen, Value params) {
        client.open(screen, std::move(params));
        client.wait(0.5);
    }
    // The id of a building's record follows from its kind: kind 3 has 31, and kind 17 has 171.
    Value record(int kind) const { return Value::map({{"id", kind * 10 + 1}}); }
    dev::Player& player() { return *world().playerNamed("青崖"); }
    // Starts the work on the server without an order from the client. skip(0) moves the clock by
    // nothing, and the wait gives the news time to reach the client, so leftTime() and the windows
    // know of the work afterwards.
    void upgradeOnServer(int kind, double seconds) {
        dev::startBuilding(world(), player(), dev::buildingOf(player(), kind), seconds);
        client.server().skip(0);
        client.wait(0.5);
    }
    std::int64_t leftTime(int kind) const {
        return app::game_data->getBuildingDataById(kind).integer("lefttime"_k);
    }
};

TEST_F(BuildingPops, WastingASpeedUpWantsToBeMeant) {
    // An hour is 3600 seconds, 600 more than are left, and these ten minutes are what the question
    // names. Five minutes fit into 3000 in full, so they are used without a question and leave
    // 2700 at most.
    upgradeOnServer(3, 3000);
    open("speedup", record(3));
    client.tap("speedup/list_materials/#3/btn_use");  // an hour
    client.wait(0.5);
    EXPECT_THAT(client.text("common.game_tips/content"), HasSubstr("10分钟"));
    client.tap("common.game_tips/btn_cancel");
    client.wait(0.5);
    // Cancelling must leave the time as it was, apart from the seconds that passed in the test.
    EXPECT_GT(leftTime(3), 2900);
    client.tap("speedup/list_materials/#2/btn_use");  // five minutes
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("common.game_tips"));
    EXPECT_LT(leftTime(3), 2710);
}

TEST_F(BuildingPops, ABoxOfSpeedUpsIsUsedForWhatCounts) {
    dev::addItem(player(), "1405", 1);  // half an hour
    // More than the 1800 seconds of the box, so that nothing is wasted and no question comes up.
    upgradeOnServer(3, 4000);
    open("speedup", record(3));
    auto row = [](int index) { return "speedup/list_materials/#" + std::to_string(index); };
    auto& list = dynamic_cast<eng::List&>(*client.widget("speedup/list_materials"));
    int box = 0;
    // Scrolls down one row at a time until the name fits. The wait runs after each scroll and
    // before the next look, so the row has time to be filled.
    for (list.scrollTo(box); client.text(row(box) + "/lbl_material_name") != "自选光阴匣（30分钟）";
         client.wait(0.1))
        list.scrollTo(++box);
    client.tap(row(box) + "/btn_use");
    client.wait(0.5);
    // 2200 seconds should be left; the margin of 5 takes up the waits and the scrolling.
    EXPECT_NEAR(static_cast<double>(leftTime(3)), 4000 - 1800, 5);
}

TEST_F(BuildingPops, AResearchCountsDownByItself) {
    // Half a second passes in open(), so the full 5 still shows. After 3.5 seconds the window must
    // be there, and after 5.5 it must have closed without a tap.
    open("speedup",
         Value::map({{"sort_type", 2}, {"tech_id", "10101"}, {"total_time", 60}, {"left_time", 5}}));
    EXPECT_EQ(client.text("speedup/loader_progress"), "00:00:05");
    client.wait(3);
    EXPECT_TRUE(client.isOpen("speedup"));
    client.wait(2);
    EXPECT_FALSE(client.isOpen("speedup"));
}

TEST_F(BuildingPops, TheLevelUpWindowTurnsItsPageWithTheBuilding) {
    upgradeOnServer(3, 3);
    open("build_lvup", record(3));
    EXPECT_TRUE(client.has("build_lvup/prog_working"));
    // The work takes 3 seconds, so it ends while the window is open, and the title moves on to the
    // step after it.
    client.wait(6);
    EXPECT_TRUE(client.has("build_lvup/btn_lvup"));
    EXPECT_EQ(client.text("build_lvup/txt_win_title"), "修炼升至6级");
    // Compared with the same window opened afresh, so a cost left over from the finished step
    // would show as a difference.
    const std::string time = client.text("build_lvup/btn_lvup/pfb_cost");  // of the new step
    open("build_lvup", record(3));
    EXPECT_EQ(client.text("build_lvup/btn_lvup/pfb_cost"), time);
}

TEST_F(BuildingPops, ADearerPriceThanTheConfirmedOneIsNotTaken) {
    // A reference into the player's record, read again after each purchase to see what the server
    // has taken.
    const Value& crystal = player().status["res"]["crystal"];
    Value(player().status["res"]).set("crystal", 100000);
    // Looks up the effect by what it measures, so the test holds no number of its own for faster
    // building.
    const int faster = std::ranges::find(app::rules::BONUS_KINDS, dev::Measure::BuildSeconds,
                                         &app::rules::BonusKind::measure)
                           ->effect;
    // The bonus lasts 60 seconds. The jump of 100 thus ends it between the tap that asks for the
    // price and the one that confirms it.
    dev::startBonus(world(), player(), Value::list({11, 2, faster, 0, 80, 60}), {});
    open("build_lvup", record(3));
    const std::string offered = client.text("build_lvup/btn_now/pfb_cost"),
                      time = client.text("build_lvup/btn_lvup/pfb_cost");
    client.tap("build_lvup/btn_now");
    client.server().skip(100);  // the bonus ends
    client.wait(0.5);
    EXPECT_NE(client.text("build_lvup/btn_lvup/pfb_cost"), time);
    client.tap("common.game_tips/btn_confirm");
    client.wait(0.5);
    // The confirmed price no longer holds, so nothing is taken and the button shows the new one.
    // Asking and confirming once more goes through.
    EXPECT_EQ(crystal.num(), 100000);
    EXPECT_NE(client.text("build_lvup/btn_now/pfb_cost"), offered);

    client.tap("build_lvup/btn_now");
    client.wait(0.5);
    client.tap("common.game_tips/btn_confirm");
    client.wait(0.5);
    EXPECT_LT(crystal.num(), 100000);
}

// Another building may meet it while the window is open.
TEST_F(BuildingPops, AConditionThatIsMetGoes) {
    constexpr int workshop = 17, hall = 1;
    // At level 4 the hall falls short of what both windows ask for. They are opened one over the
    // other and stay open, so raising it to 9 has to reach the lower one too.
    Value(dev::buildingOf(player(), hall)).set("level", 4);
    client.server().skip(0);
    client.wait(0.5);
    open("build_lvup", record(2));
    ASSERT_TRUE(client.has("build_lvup/list_condition/#0/btn_goto"));
    open("build_unlock", record(workshop));
    ASSERT_TRUE(client.has("build_unlock/lb_need"));
    Value(dev::buildingOf(player(), hall)).set("level", 9);
    client.server().skip(0);
    client.wait(0.5);
    EXPECT_TRUE(client.has("build_unlock/list_cost"));
    EXPECT_TRUE(client.has("build_lvup/btn_lvup"));
}

TEST_F(BuildingPops, TheInformationTellsWhatComesFromElsewhere) {
    constexpr int wood = 15, fromItem = 10;
    // 0.25 a second makes 900 an hour, which is written apart from the 2700 of the building
    // itself. The last number is the origin of the bonus.
    player().buffs.push(Value::list({11, 0, wood, 0, 0.25, -1, fromItem}));
    open("build_info", record(8));
    EXPECT_EQ(client.text("build_info/list_effect/#0/lb_value"), "2700+900");
    open("build_info", record(7));
    EXPECT_EQ(client.text("build_info/list_effect/#0/lb_value"), "12%") << "the other plots have their own";
}

TEST_F(BuildingPops, AMissingBuildingIsShownWithTheWayToIt) {
    // While a condition is unmet, the way to it takes the place of the level-up button. Following
    // it closes the window.
    open("build_lvup", record(1));
    ASSERT_TRUE(client.has("build_lvup/list_condition/#0/btn_goto"));
    EXPECT_FALSE(client.has("build_lvup/btn_lvup"));
    client.tap("build_lvup/list_condition/#0/btn_goto");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("build_lvup"));
}

TEST_F(BuildingPops, ABuildingThatThePlayerLacksCannotBeRaised) {
    // No building of the player has this id. The window still opens with its button, and the tap
    // closes it instead of raising anything.
    open("build_lvup", Value::map({{"id", 987654}}));
    client.tap("build_lvup/btn_lvup");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("build_lvup"));
}

TEST_F(BuildingPops, ARefusedUnlockSaysWhy) {
    // The fault makes the server refuse the order. The unlock window must stay open beneath the
    // builders' one, and the reason appears as a toast.
    client.server().faults().add({.request = "building_levelup", .kind = Fault::Kind::Refuse, .value = 101});
    open("build_unlock", record(17));
    client.tap("build_unlock/btn_confirm");
    ASSERT_TRUE(client.untilOpen("builder"));
    EXPECT_TRUE(client.isOpen("build_unlock"));
    EXPECT_TRUE(app::rootController->getRootWin(app::ui_const::Layer_INFO)->child("toast"));
}

TEST_F(BuildingPops, WhoIsToldLateThatTheBuilderIsBusySeesItAllTheSame) {
    open("build_lvup", record(7));
    orderWithoutAnswer("building_levelup", "build_lvup/btn_lvup", true);
    // The last of the open screens is the one on top, so the builders' window must not be hidden
    // by the level-up window.
    EXPECT_EQ(client.openScreens().back(), "builder");
}

TEST_F(BuildingPops, ABuildingThatIsBeingBuiltIsNotOfferedAgain) {
    // One builder is at work from the start, so a second one is needed for this order.
    player().part<dev::Builders>().owned = 2;
    open("build_unlock", record(17));
    orderWithoutAnswer("building_levelup", "build_unlock/btn_confirm");
    EXPECT_FALSE(client.isOpen("build_unlock"));
}

TEST_F(BuildingPops, ASecondBuilderStaysForATimeOrForGood) {
    auto& builders = player().part<dev::Builders>();
    // The hire runs out during the wait of 6 seconds. The text is compared without its last digit,
    // because the seconds left depend on the waits.
    builders.hiredUntil = world().now() + 5;
    open("builder", {});
    EXPECT_THAT(client.text("builder/item_2/lb_des"), StartsWith("雇佣剩余时间：00:00:0"));
    EXPECT_FALSE(client.has("builder/item_2/btn_employ"));
    client.wait(6);
    EXPECT_EQ(client.text("builder/item_2/lb_des"), "雇佣3天，可同时升级两座建筑");
    EXPECT_TRUE(client.has("builder/item_2/btn_employ"));
    // Owning two builders needs no hire, so the second one is ready although his hired time is
    // over.
    builders.owned = 2;
    open("builder", {});
    EXPECT_EQ(client.text("builder/item_2/lb_des"), "工匠正在待命，快去升级建筑吧");
}

TEST_F(BuildingPops, ABuilderWhoIsDoneIsFree) {
    open("builder", {});
    ASSERT_THAT(client.text("builder/item_1/title"), HasSubstr("升级中"));
    const Value busy = dev::buildingOf(player(), 8);
    // Takes off all but 2 seconds of the remaining time: with 500 left it would be 498. The work
    // then ends by itself during the wait, and the open window has to notice.
    dev::hastenBuilding(world(), player(), busy, busy.num("end_time") - world().now() - 2);
    client.server().skip(0);
    client.wait(5);
    EXPECT_EQ(client.text("builder/item_1/title"), "空闲中");
}

TEST_F(BuildingPops, ANewFunctionHandsTheTutorialOn) {
    app::game_switches().GUIDE_SKIP = false;
    // Places the tutorial at step 2401. With the window open it has to get to 2404 without a tap,
    // and the tap that follows closes the window.
    app::game_data->setGuideDataAll(Value::map({{"guide_step", Value::map({{"24", 2401}})}}));
    open("mainscene.function_new_open", {});
    EXPECT_EQ(app::game_guide_controller->getGuideId(), 2401);
    ASSERT_TRUE(client.until([] { return app::game_guide_controller->getGuideId() == 2404; }));
    client.wait(1);
    client.engine().tap({700, 400});
    EXPECT_TRUE(client.untilClosed("mainscene.function_new_open"));
    // Set back for whatever runs after this test.
    app::game_switches().GUIDE_SKIP = true;
}

}  // namespace
