// The alliance's treasure mine: from its construction to the last of what it yields.
#include <gmock/gmock.h>

#include "app/services/push/proto_mgr.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/alliance/treasure.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/status.h"
#include "tools/drive/in_town.h"
#include "tools/drive/screen_cases.h"

using eng::Value;

namespace {

class TreasureMine : public drive::InTown {
  protected:
    TreasureMine() : InTown({.pause = 0.7}) {
        enterTown();
        player = world().playerNamed("青崖");
    }
    // Looked up at each call, since a mine can end and another begin within one test.
    dev::Treasure& treasure() { return dev::treasureOf(world(), player->alliance()); }
    void open() {
        // The server is told of the visit first; the window then gets the records straight from
        // the server's world, as they are at this moment.
        app::proto_mgr->send(app::NOBODY, app::proto::guildmine_enter_guild_mine);
        client.wait(0.5);
        client.open("alliance_mine",
                    Value::map({{"guild_mine_data", dev::treasureRecords(world(), player->alliance())}}));
        client.wait(1);
    }
    void skip(double seconds) {
        // The server's clock jumps at once; the wait gives the client time to follow.
        world().time.skip(seconds);
        client.wait(1.5);
    }
    // Land and members enough for the first mine.
    void grow() {
        // The first mine asks for 10 members and 5 plots; three new members and two more blocks
        // bring the alliance up to both.
        for (int i = 0; i < 3; ++i) {
            dev::Player& member = world().addPlayer();
            member.status.set("nickname", "新人" + std::to_string(i));
            member.status.set("guild_id", player->alliance());
        }
        Value(dev::worldMap(world()).blocks)
            .set("3-3", Value::map({{"id", "3-3"}, {"guild_id", player->alliance()}}));
        Value(dev::worldMap(world()).blocks)
            .set("3-5", Value::map({{"id", "3-5"}, {"guild_id", player->alliance()}}));
    }
    double has(dev::Goods type, int id) { return dev::owned(world(), *player, dev::listOf(type, id, 1)[0]); }

    dev::Player* player = nullptr;
};

const std::string PANEL = "alliance_mine/pgb_processing/";

TEST_F(TreasureMine, IsBuiltAndThenMined) {
    open();
    EXPECT_EQ(client.text(PANEL + "btn_action"), "加入建造");
    tap(PANEL + "btn_action");
    tap("alliance_mine.team_build/list_member/#0/btn_join");
    sendTeam();
    EXPECT_EQ(client.text("alliance_mine.team_build/list_member/#0/lb_name"), "青崖");
    ASSERT_TRUE(treasure().find(player->id));

    // Points come with the seconds spent building. The skip of 100 and the pauses between the taps
    // make 100 to 110, hence 105 with a margin of 5. The cancelled question must not end the stay.
    const double points = has(dev::Goods::Currency, 8);
    skip(100);
    tap("alliance_mine.team_build/list_member/#0/btn_revert");
    tap("common.game_tips/btn_cancel");
    EXPECT_TRUE(treasure().find(player->id));
    tap("alliance_mine.team_build/list_member/#0/btn_revert");
    tap("common.game_tips/btn_confirm");
    EXPECT_FALSE(treasure().find(player->id));
    EXPECT_NEAR(has(dev::Goods::Currency, 8) - points, 105, 5) << "one for each second";

    // until is the end of what is under way, here the building and further down the mining, so it
    // has to be read anew each time. The second added takes the clock past it.
    skip(treasure().until - world().now() + 1);
    EXPECT_TRUE(treasure().stands);
    EXPECT_FALSE(client.isOpen("alliance_mine.team_build")) << "there is nothing left to build";
    EXPECT_EQ(client.text(PANEL + "btn_action"), "采集宝藏");
    tap(PANEL + "btn_action");
    tap("alliance_mine.team_collect/list_member/#0/btn_join");
    sendTeam();
    const double food = has(dev::Goods::Currency, 3);
    skip(3600);
    tap("alliance_mine.team_collect/common_pop_normal_1/btn_win_close");
    EXPECT_THAT(client.text(PANEL + "lb_activity"), testing::StartsWith("已采集 "));
    // The mine is gone at its end: id falls to 0, the food is paid out though the player did not
    // call the team back, and the window offers a choice again.
    skip(treasure().until - world().now() + 1);
    EXPECT_EQ(treasure().id, 0);
    EXPECT_GT(has(dev::Goods::Currency, 3), food);
    EXPECT_TRUE(client.has("alliance_mine/tag1")) << "the next one can be chosen";

    tap("alliance_mine/btn_back");
    EXPECT_FALSE(player->part<dev::TreasureVisit>().looks);
}

TEST_F(TreasureMine, ANewDayBeginsWithoutPoints) {
    // Leaves 200 seconds of the day. After 100 of them the player holds a hundred points or a few
    // more, which begin with 10; another 100, with the waits in between, cross into the new day,
    // and the open window falls to 0 by itself.
    skip(static_cast<double>(dev::nextDay(world().second()) - world().second() - 200));
    dev::endTreasure(world(), player->alliance());
    dev::startTreasure(world(), *player, 1, 1);
    for (dev::Player* member : dev::membersOf(world(), player->alliance()))
        if (member != player) dev::joinTreasure(world(), *member, 1);
    skip(100);
    dev::leaveTreasure(world(), *player);
    open();
    tap(PANEL + "btn_action");
    const auto score = [this] { return client.text("alliance_mine.team_build/lb_score_current"); };
    EXPECT_THAT(score(), testing::StartsWith("10"));
    client.server().skip(100);
    client.wait(2);
    EXPECT_THAT(score(), testing::StartsWith("0/"));
}

// They are gone at once, though what else the window shows is still under way.
TEST_F(TreasureMine, ManyTeamsLeaveWhileTheirListIsScrolled) {
    const Value many = drive::casesOf("alliance_mine.team_build")["many"];
    client.open("alliance_mine.team_build", many.clone());
    client.wait(1);
    // Cloned again, so that the shortened list does not change the case or what the window was
    // given.
    const Value left = many.clone();
    Value(left).set("members", Value::list({many["members"][0]}));
    // A slow profile keeps part of the window waiting for 4 seconds, longer than the three drags
    // of 0.2 take.
    client.server().faults().add(
        {.request = "profile_index", .kind = dev::Fault::Kind::Slow, .value = 4, .times = 1});
    // Handed to the client as if the server had sent it. One team remains, with one more row after
    // it, so #1 exists and #2 does not.
    app::proto_mgr->receive(*app::ProtoMgr::getFunction(app::proto::guildmine_data_handle),
                            Value::map({{"guild_mine_data", left}}));
    for (int i = 0; i < 3; ++i) client.engine().drag({667, 500}, {667, 150}, 0.2);
    EXPECT_TRUE(client.has("alliance_mine.team_build/list_member/#1"));
    EXPECT_FALSE(client.has("alliance_mine.team_build/list_member/#2"));
}

TEST_F(TreasureMine, ConstructionHasConditionsAndAPrice) {
    dev::endTreasure(world(), player->alliance());
    open();
    tap("alliance_mine/tag1/btn_build");
    EXPECT_EQ(client.text("alliance_mine.buildto/lb_condition"), "成员人数达到10, 占领地块达到5");
    // The conditions are not met, so no team can be chosen. After grow() the window is opened
    // anew, and the same button leads on to the team and costs the alliance 200000.
    tap("alliance_mine.buildto/btn_build");
    EXPECT_FALSE(client.isOpen("formation_mul"));
    tap("alliance_mine.buildto/common_pop_normal_1/btn_win_close");
    tap("alliance_mine/btn_back");

    grow();
    open();
    tap("alliance_mine/tag1/btn_build");
    const double coins = has(dev::Goods::AllianceCurrency, 13);
    tap("alliance_mine.buildto/btn_build");
    sendTeam();
    EXPECT_FALSE(client.isOpen("alliance_mine.buildto"));
    EXPECT_EQ(has(dev::Goods::AllianceCurrency, 13), coins - 200000);
    EXPECT_EQ(client.text(PANEL + "btn_action"), "查看队伍");
}

TEST_F(TreasureMine, OnlyOfficialsBuildAndOnlyTheLeaderTearsDown) {
    open();
    tap(PANEL + "btn_action");
    EXPECT_FALSE(client.has("alliance_mine.team_build/btn_tear"));
    // The button is missing for this player, so the message is sent past the window, and the mine
    // must still stand.
    app::proto_mgr->send(app::NOBODY, app::proto::guildmine_tear_down_guild_mine,
                         Value::map({{"config_id", 1}}));
    client.wait(0.5);
    EXPECT_EQ(treasure().id, 1) << "the server looks at the rights itself";
    tap("alliance_mine.team_build/common_pop_normal_1/btn_win_close");
    tap("alliance_mine/btn_back");

    // Level 5 sees the button and may tear down. That leaves no mine, which the last part needs:
    // at level 3 the place to build is there, but buildto does not open.
    dev::officeOf(*player).level = 5;
    open();
    tap(PANEL + "btn_action");
    tap("alliance_mine.team_build/btn_tear");
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(treasure().id, 0);
    EXPECT_FALSE(client.isOpen("alliance_mine.team_build"));
    tap("alliance_mine/btn_back");

    dev::officeOf(*player).level = 3;
    open();
    tap("alliance_mine/tag1/btn_build");
    EXPECT_FALSE(client.isOpen("alliance_mine.buildto"));
}

}  // namespace
