// What the members of an alliance do for each other: gifts and help.
#include "app/vo/game_data.h"
#include "devserver/world/alliance/gifts.h"
#include "devserver/world/alliance/help.h"
#include "devserver/world/town/buildings.h"
#include "engine/ui/list.h"
#include "tests/alliance/hub.h"

using eng::Value;
using eng::operator""_k;

namespace {

// Starts with the gift page open on the kings' gifts; the packs are on the tab behind btn_tab1.
class Gifts : public Hub {
  protected:
    void SetUp() override {
        open();
        tap("alliance.panel_infos/btn_4");
        ASSERT_TRUE(client.untilOpen("alliance.gift"));
        client.wait(0.5);
    }
    int shown() {
        return std::dynamic_pointer_cast<eng::List>(client.widget("alliance.gift/list_gifts"))->count();
    }
    double owned(const char* what) { return dev::allianceOf(world(), 1).num(what); }
};

TEST_F(Gifts, AGiftBringsGoodsToItsMemberAndPointsToTheAlliance) {
    EXPECT_EQ(client.text("alliance.gift/list_gifts/#0/title"), "3级封妖王奖励") << "kings come first";
    EXPECT_FALSE(client.has("alliance.gift/btn_claim_all"));
    // Read before the claim, so the checks below are on what it adds and not on the starting
    // amounts.
    const double keys = owned("key_points"), points = owned("gift_points");
    tap("alliance.gift/list_gifts/#0/btn_claim");
    client.wait(1);
    EXPECT_EQ(owned("key_points") - keys, 40);
    EXPECT_EQ(owned("gift_points") - points, 3);
    EXPECT_FALSE(client.has("alliance.gift/list_gifts/#0/btn_claim"));
    EXPECT_TRUE(client.has("alliance.gift/list_gifts/#0/points"));
}

TEST_F(Gifts, AllPacksAreClaimedAtOnceAndFillTheTreasure) {
    tap("alliance.gift/btn_tab1");
    // Counted for 白露 while another player claims: filling the treasure also gives it to a member
    // who did nothing.
    const int treasures = dev::giftsOf(player("白露")).treasures;
    tap("alliance.gift/btn_claim_all");
    ASSERT_TRUE(client.untilOpen("common.rewards_pop"));
    EXPECT_FALSE(client.has("alliance.gift/btn_claim_all"));
    EXPECT_EQ(dev::giftsOf(player("白露")).treasures - treasures, 1) << "it is everybody's";
    closeRewards();

    const int before = shown();
    // Clearing asks first. A cancel must leave the rows alone; a confirmation empties the tab,
    // whose packs are all claimed by now.
    tap("alliance.gift/btn_clear");
    tap("common.game_tips/btn_cancel");
    EXPECT_EQ(shown(), before);
    tap("alliance.gift/btn_clear");
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(shown(), 0);
    EXPECT_TRUE(client.has("alliance.gift/lb_none"));
}

TEST_F(Gifts, TheTreasureOpensOnceForEachTimeItWasFull) {
    // One treasure is waiting at the start. The second tap finds none and must bring no rewards.
    tap("alliance.gift/btn_super");
    closeRewards();
    tap("alliance.gift/btn_super");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("common.rewards_pop"));
}

TEST_F(Gifts, TimeAlsoRunsForGiftsInTheOtherTab) {
    // Leaves the seconds out, so a changed text means that the minutes have moved and not just a
    // tick.
    auto hoursAndMinutes = [this] {
        tap("alliance.gift/btn_tab1");
        return client.text("alliance.gift/list_gifts/#0/lb_time").substr(0, 5);
    };
    const std::string before = hoursAndMinutes();
    tap("alliance.gift/btn_tab2");
    // A minute passes while the other tab is shown. Times that ran only for visible rows would
    // stand still.
    client.wait(60);
    EXPECT_NE(hoursAndMinutes(), before);
}

TEST_F(Gifts, WhatHasExpiredIsNoLongerOffered) {
    const std::string first = "alliance.gift/list_gifts/#0/";
    ASSERT_TRUE(client.has(first + "btn_claim"));
    // Moves the server's clock on by a day; the wait then gives the open page time to notice.
    client.server().skip(86400);
    client.wait(2);
    EXPECT_EQ(client.text(first + "lb_time"), "已过期");
    EXPECT_FALSE(client.has(first + "btn_claim"));
}

class Help : public Hub {
  protected:
    void openHelp() {
        open();
        tap("alliance.panel_infos/btn_3");
        ASSERT_TRUE(client.untilOpen("alliance.cooperation"));
        client.wait(0.5);
    }
    int shown() {
        return std::dynamic_pointer_cast<eng::List>(client.widget("alliance.cooperation/list_requests"))
            ->count();
    }
};

TEST_F(Help, OneTapHelpsEverybodyOnce) {
    openHelp();
    EXPECT_EQ(shown(), 4);
    const double points = player().status["res"].num("my_guild_coin");
    tap("alliance.cooperation/btn_help");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("alliance.cooperation"));
    // One tap on four requests brings 200, and the progress line below shows the same 200 for
    // today.
    EXPECT_EQ(player().status["res"].num("my_guild_coin") - points, 200);
    openHelp();
    EXPECT_EQ(shown(), 0);
    EXPECT_FALSE(client.has("alliance.cooperation/btn_help"));
    EXPECT_EQ(client.text("alliance.cooperation/prog_today/title"), "今日获得：200/10000");
}

// Each of the four who are always busy has one request at a time.
TEST_F(Help, TheNeighboursNeedItForEver) {
    // The skips add up, so the requests are counted after 1, 11 and 111 days.
    for (const double days : {1, 10, 100}) {
        client.server().skip(days * 86400);
        EXPECT_EQ(dev::helpRequests(world(), player()).size(), 4u) << "after " << days << " days more";
    }
}

TEST_F(Help, TheOwnRequestStandsFirstUntilItsJobIsDone) {
    client.wait(2);  // the push channel is open
    openHelp();
    Value building = dev::buildingOf(player(), 8);
    // Asked in the world and not by a tap, so the open page has to learn of the fifth request from
    // the server.
    dev::askForHelp(world(), player(), dev::HELP_BUILDING, building);
    client.wait(1);
    EXPECT_EQ(shown(), 5) << "the server has told of it";
    EXPECT_EQ(client.text("alliance.cooperation/list_requests/#0/title"), "青崖");
    EXPECT_TRUE(client.has("alliance.cooperation/list_requests/#0/lb_reduced"));
    dev::awaitHelpers(world(), player());
    client.wait(22);
    EXPECT_EQ(client.text("alliance.cooperation/list_requests/#0/lb_reduced"), "已减少00:03:00")
        << "a minute, and two by the alliance's technology";
    // Cuts the remaining time down to 3 seconds: with 600 left, 597 are taken off. The skip of 5
    // then passes the end, and the request has to disappear with its job.
    dev::hastenBuilding(world(), player(), building, building.num("end_time") - world().now() - 3);
    client.server().skip(5);
    client.wait(3);
    EXPECT_EQ(shown(), 4);
}

}  // namespace
