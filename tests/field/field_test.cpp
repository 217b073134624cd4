// The homestead's farm as the player works on it: "early" has a ripe crop in plot 1, a growing one in plot 2,
// and two empty plots.
#include <gmock/gmock.h>

#include "app/rules/currencies.h"
#include "app/rules/farm.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/field/site.h"
#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/codec/json.h"
#include "tools/drive/in_town.h"

using app::ui::field::Crop;
using eng::Value;
using eng::operator""_k;

namespace {

using app::rules::FOOD, app::rules::WOOD;
// The button that a tap on a plot brings up; it opens the bag of seeds. Its absence also tells
// that no plot is selected.
const char* const SEEDS = "field/holder/build_enter_7.png";

class Field : public drive::InTown {
  protected:
    // A step of 0 means no tutorial. Otherwise the guide starts there, its chapter being the step
    // divided by 100, so 1001 gives chapter 10. Switch and step are set before the main scene
    // opens.
    explicit Field(const std::string& account = "early", int step = 0) : InTown({.pause = 0.6}) {
        client.signIn(account, account);
        app::game_switches().GUIDE_SKIP = step == 0;
        if (step) app::game_guide_controller->setGuideId(step / 100, step);
        client.open("mainscene");
        client.wait(1);
    }

    // The text must be valid JSON, for the result of parsing is dereferenced unchecked.
    void open(const char* params = "{}") {
        client.open("field", *eng::parseJson(params));
        client.wait(0.5);
    }
    // Plots count from 1 and the digit is appended to "site_3": plot 2 is "field/site_32/hit".
    static std::string plot(int number) { return "field/site_3" + std::to_string(number) + "/hit"; }
    void openBag(int number) {
        tap(plot(number));
        tap(SEEDS);
    }
    // The seed is a row of the bag counted from 0, the plot a number counted from 1. The bag must
    // be open already.
    void drag(int seed, int number) {
        client.engine().drag(client.middleOf("field/list_seeds/#" + std::to_string(seed)),
                             client.middleOf(plot(number)), 0.3);
        client.wait(0.6);
    }
    // Read from the client's data, not from the screen: the id of the seed, or an empty string for
    // a bare plot.
    static std::string sown(int number) {
        return Crop::read(app::game_data->getBuildingDataById(app::buildings::KIND_FARM, number)).seed;
    }
    static std::int64_t owned(int currency) { return app::game_data->player->countForType(1, currency); }
};

TEST_F(Field, WhatIsRipeIsHarvestedAndItsPlaceSownAgain) {
    open();
    // Taken before the harvest, so that the checks measure the gain whatever the account owns.
    const std::int64_t food = owned(FOOD), wood = owned(WOOD);
    tap("field/site_31/harvest");
    EXPECT_GE(owned(FOOD), food + 500);
    EXPECT_EQ(sown(1), "");
    EXPECT_FALSE(client.has("field/site_31/harvest"));
    EXPECT_FALSE(client.has("field/site_32/harvest")) << "still growing";
    tap("field/site_4/harvest");
    EXPECT_GT(owned(WOOD), wood + 1000);

    openBag(1);
    // Only plot 2 still counts as planted, plot 1 having just been cleared.
    EXPECT_EQ(client.text("field/lb_count"), "已种植 1/4");
    drag(1, 1);
    EXPECT_EQ(sown(1), "102");
    EXPECT_EQ(client.text("field/lb_count"), "已种植 2/4");
    // Plots 3 and 4 are the last free ones; with 4 of 4 sown the bag closes by itself.
    drag(0, 3);
    drag(0, 4);
    EXPECT_EQ(sown(4), "101");
    EXPECT_FALSE(client.has("field/list_seeds/#0")) << "nothing is left to sow";
}

TEST_F(Field, WhatAFullStoreCannotTakeInWaitsInTheField) {
    // This has to share its contents with the server's record rather than be a copy: the set()
    // calls below are what fills and empties the store.
    Value goods = client.server().world().playerNamed("青崖")->status["res"];
    goods.set("food", 1'000'000'000);
    open();
    tap("field/site_31/harvest");
    // A refused harvest leaves the crop on its plot, so the same tap works once there is room.
    EXPECT_EQ(sown(1), "102");
    goods.set("food", 0);
    tap("field/site_31/harvest");
    EXPECT_GE(owned(FOOD), 500);
    EXPECT_EQ(sown(1), "");
}

TEST_F(Field, ASeedThatCannotGrowThereStaysInTheBag) {
    open();
    openBag(3);
    drag(3, 3);  // needs plots of level 9
    EXPECT_EQ(sown(3), "");
    drag(0, 2);
    EXPECT_EQ(sown(2), "103") << "it holds one already";
    // Let go beside the plots, the seed goes back. The count stays at 2 of 4, the ripe crop and
    // the growing one.
    client.engine().drag(client.middleOf("field/list_seeds/#0"), {1100, 200}, 0.3);
    client.wait(0.6);
    EXPECT_EQ(client.text("field/lb_count"), "已种植 2/4");
}

TEST_F(Field, AFingerHeldStillAsksWhatGrows) {
    open();
    client.engine().press(client.middleOf(plot(2)));
    // Long enough for the touch to count as held, which shows the card instead of selecting the
    // plot on release.
    client.wait(0.7);
    EXPECT_EQ(client.text("field/seed_card/lb_name"), "牡丹(生长中)");
    EXPECT_TRUE(client.has("field/seed_card/prog_lefttime"));
    client.engine().release();
    client.wait(0.3);
    EXPECT_FALSE(client.has("field/seed_card"));
    EXPECT_FALSE(client.has(SEEDS)) << "that was no tap";
    tap(plot(2));
    EXPECT_TRUE(client.has(SEEDS));

    tap(SEEDS);
    client.engine().press(client.middleOf("field/list_seeds/#0"));
    client.wait(0.7);
    EXPECT_EQ(client.text("field/seed_card/lb_name"), "仙灵果");
    client.engine().release();
}

TEST_F(Field, LinksLeadToTheBuildingThatTheyAreAbout) {
    struct Case {
        const char *params, *shows;
    };
    // The id may come as a number or as text; either way the building's buttons open.
    for (const auto& [params, shows] : {
             Case{R"({"todo": "lockViewPort", "config_id": 7})", "field/holder/build_enter_7.png"},
             Case{R"({"todo": "lockViewPort", "config_id": "13"})",
                  "field/holder/mainscene_build_btn_lvup.png"},
         }) {
        open(params);
        EXPECT_TRUE(client.has(shows)) << params;
    }
    // With a callback in the parameters the screen calls it and opens no buttons. It writes to
    // this local, so the wait must come before the check.
    bool pointed = false;
    client.open("field", Value::map({{"config_id", 7}, {"callback", Value([&](const Value&) {
                                                            pointed = true;
                                                            return Value();
                                                        })}}));
    client.wait(0.5);
    EXPECT_TRUE(pointed);
    EXPECT_FALSE(client.has(SEEDS));
}

// An eighth of 8000 is 1000, and a heap is one more than the full eighths: 999 gives 1, 2500 gives
// 2 + 1 = 3. From 8000 on it would be 9 or more and is held at 8.
TEST(Harvest, FliesInHeapsOfEighths) {
    for (const auto& [harvested, heap] :
         {std::pair{0, 1}, {999, 1}, {1000, 2}, {2500, 3}, {8000, 8}, {90000, 8}})
        EXPECT_EQ(app::rules::harvestHeap(harvested, 8000), heap) << harvested;
}

// A newcomer who does what the tutorial points at, and nothing else.
class FirstFarm : public Field {
  protected:
    FirstFarm() : Field("new", 1001) {}
    // Runs even when an assertion has ended the test early, so the tutorial does not stay on for
    // the next one.
    ~FirstFarm() override { app::game_switches().GUIDE_SKIP = true; }

    static int step() { return app::game_guide_controller->getGuideId(); }
    void followTo(int goal) {
        // The limit of 60 touches ends the loop if the guide no longer advances; the assertion
        // then names the last open screen.
        for (int touches = 0; step() < goal && touches < 60; ++touches) client.follow();
        ASSERT_GE(step(), goal) << client.openScreens().back();
    }
};

TEST_F(FirstFarm, IsRaisedSownAndHarvested) {
    ASSERT_TRUE(client.isOpen("field")) << "the town leads there";
    EXPECT_FALSE(client.has("field/site_7")) << "not built yet";
    followTo(1201);
    EXPECT_EQ(app::game_data->getBuildingDataById(11)["level"_k].integer(), 2);
    followTo(1403);
    client.follow();  // opens the bag
    EXPECT_EQ(client.text("field/list_seeds/#0/lb_time"), "00:00:15");
    // While the guide points at plot 1, a seed dropped on another plot must not be sown.
    drag(0, 2);
    EXPECT_EQ(sown(2), "") << "plot 1 is pointed at";
    followTo(1407);
    for (int number = 1; number <= 4; ++number) EXPECT_EQ(sown(number), "101");

    // As long as the seed needs to grow, by the 00:00:15 shown in the bag.
    client.wait(15);
    const std::int64_t food = owned(FOOD);
    followTo(1602);
    // Four plots with at least 25 each, 100 in all.
    EXPECT_GE(owned(FOOD), food + 4 * 25);
    followTo(1801);
    EXPECT_FALSE(client.isOpen("field")) << "the way home is pointed at";
}

}  // namespace
