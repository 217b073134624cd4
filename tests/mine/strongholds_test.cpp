// Flags and forts on the blocks of the map, played through the client.
#include "devserver/world/map/strongholds.h"

#include "app/vo/game_data.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/map/garrison.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/status.h"
#include "tests/mine/block_play.h"

namespace {

class Strongholds : public MapPlay {
  protected:
    static constexpr const char* FREE = "15-17";

    // Tapping the flag on the block's map brings up mine.detail.pop, where the tests go on. The
    // wait lets the screen settle before the tap.
    void open(const std::string& block) {
        client.open("mine.detail", Value::map({{"id", block}, {"groundGID", 30}}));
        client.wait(1);
        tap("mine.detail/com_map/flag");
    }
    // The status is read from the server's map, not from the screen. The tests meet 2 while
    // something is being built, 3 once it stands, 4 when it burns, 5 while it is being repaired
    // and 1 when it has fallen to nobody.
    std::int64_t status(const std::string& block) {
        return dev::worldMap(world()).at(block).integer("status");
    }
    // Alliance 1 is the one the player builds for, so its coins pay for the flag.
    double coins() { return dev::allianceOf(world(), 1)["res"].num("coin"); }
};

TEST_F(Strongholds, AFlagIsPaidForAndRisesWhileTeamsBuild) {
    open(FREE);
    const double before = coins();
    // The first entry of the menu is the flag, the second the fort.
    tap("mine.detail.pop/com_pop_menu/#0");
    tap("mine.detail.pop/btnBuild");
    sendTeam();
    EXPECT_FALSE(client.isOpen("mine.detail.pop"));
    EXPECT_EQ(status(FREE), 2);
    EXPECT_EQ(coins(), before - 50000);
    EXPECT_EQ(team(1), dev::TEAM_STATUS::BUILD_FLAG);

    // A second team halves what is left.
    tap("mine.detail/com_map/flag");
    tap("mine.detail.pop/btnSupport");
    // A builder earns about one point a second, so nine seconds must show at least 9. The place is
    // told to the client anew because the score is read from the screen.
    client.wait(9);
    dev::tellPlace(world(), FREE);
    client.step(4);
    EXPECT_GE(Value(client.text("mine.detail.queue/list/#0/lbScore")).integer(), 9);
    EXPECT_THAT(client.text("mine.detail.queue/ga_info_item/support_title/lbTitle2"),
                testing::StartsWith("建造进度"));
    dev::addGuard(world(), *player, 2, FREE, dev::TEAM_STATUS::BUILD_FLAG);
    dev::guardsChanged(world(), FREE);
    // One team needs 3600 seconds. Some ten have passed, and two teams share the other 3590 or so,
    // which leaves about 1795: after 1790 the flag is still rising, 30 seconds later it stands.
    skip(1790);
    EXPECT_EQ(status(FREE), 2);
    skip(30);
    EXPECT_EQ(status(FREE), 3);
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
}

// Only the level of the office changes between the two questions, so nothing else can cause the
// refusal. Its wording is left open.
TEST_F(Strongholds, OnlyOfficialsBuildWithWhatTheAllianceOwns) {
    EXPECT_EQ(dev::refusalToBuild(world(), *player, FREE, false), "");
    dev::officeOf(*player).level = 3;
    EXPECT_NE(dev::refusalToBuild(world(), *player, FREE, false), "");
}

// The flag at 16-21 is built first and touches nothing of the alliance's. The one at 16-20 then
// closes the gap, and the loss of the fort at 16-16 shows which piece counts as the territory
// afterwards.
TEST_F(Strongholds, FlagsBringSomethingOnlyWithinTheTerritory) {
    const auto linked = [this](const char* block) {
        return dev::worldMap(world()).at(block).integer("is_linked") == 1;
    };
    const auto food = [this] { return dev::incomeOf(world(), 1).integer("food"); };
    const std::int64_t before = food();
    dev::startStronghold(world(), *player, 1, "16-21", false);
    // One second more than a single team needs.
    skip(3601);
    // Without this check an unfinished flag would pass the next two expectations, as it is neither
    // linked nor brings food.
    ASSERT_EQ(status("16-21"), 3);
    EXPECT_FALSE(linked("16-21"));
    EXPECT_EQ(food(), before);
    open("16-21");
    EXPECT_EQ(client.text("mine.detail.pop/lbTitle"), "界碑（未连通）");

    dev::startStronghold(world(), *player, 1, "16-20", false);
    skip(3601);
    EXPECT_TRUE(linked("16-21")) << "another flag leads there";
    dev::loseStronghold(world(), "16-16");
    EXPECT_TRUE(linked("16-21")) << "without a fort it is the largest piece";
    EXPECT_FALSE(linked("17-16"));
}

// A hundred seconds of work are worth about 100 points, paid on leaving although the flag is far
// from finished. The tolerance of 2 leaves room for the seconds in which things are settled.
TEST_F(Strongholds, WhoLeavesBeforeItIsBuiltIsPaidForTheTime) {
    const auto points = [this] { return player->status["res"].num("my_guild_coin"); };
    dev::startStronghold(world(), *player, 1, FREE, false);
    const double before = points();
    skip(100);
    dev::removeGuard(world(), *player, 1, FREE);
    EXPECT_NEAR(points() - before, 100, 2);
}

TEST_F(Strongholds, TwoWhoLeaveTogetherHastenNothing) {
    dev::startStronghold(world(), *player, 1, FREE, false);
    dev::addGuard(world(), *world().playerNamed("沈惊鸿"), 1, FREE, dev::TEAM_STATUS::BUILD_FLAG);
    dev::addGuard(world(), *player, 2, FREE, dev::TEAM_STATUS::BUILD_FLAG);
    dev::guardsChanged(world(), FREE);
    // Both of the player's teams go at once and only the ally's team stays. If one of the two were
    // still counted, two teams would be done after 1800 seconds. With a single builder the flag
    // must still rise at 3500 and stand at 3610.
    dev::leaveAlliance(world(), *player);
    skip(3500);
    EXPECT_EQ(status(FREE), 2);
    skip(110);
    EXPECT_EQ(status(FREE), 3);
}

TEST_F(Strongholds, ANewDayBeginsWithoutPoints) {
    // Building starts 200 seconds before the day ends. The first 100 bring the player's points
    // while it is still the old day, and the 100 skipped further down, with the few seconds spent
    // on the screens, lead past its end.
    skip(static_cast<double>(dev::nextDay(world().second()) - world().second() - 200));
    dev::startStronghold(world(), *player, 1, FREE, false);
    // The ally goes on building after the player's team has left, so the place still has a queue
    // in which to read the score.
    dev::addGuard(world(), *world().playerNamed("沈惊鸿"), 1, FREE, dev::TEAM_STATUS::BUILD_FLAG);
    dev::guardsChanged(world(), FREE);
    skip(100);
    dev::removeGuard(world(), *player, 1, FREE);
    open(FREE);
    tap("mine.detail.pop/btnSupport");
    const auto score = [this] { return client.text("mine.detail.queue/comTip/lbl_score_current"); };
    // The text after the blank begins with 10, which fits 100 and the few points that may come on
    // top of it.
    EXPECT_THAT(score(), testing::HasSubstr(" 10"));
    client.server().skip(100);
    client.wait(2);
    EXPECT_THAT(score(), testing::HasSubstr(" 0/"));
}

TEST_F(Strongholds, AFortThatIsWishedForStaysChosen) {
    open(FREE);
    tap("mine.detail.pop/com_pop_menu/#1");
    EXPECT_EQ(client.text("mine.detail.pop/lbTitle"), "堡垒");
    // The server's news of the block must not set the menu back to its first entry, the flag.
    dev::tellPlace(world(), FREE);
    client.wait(1);
    EXPECT_EQ(client.text("mine.detail.pop/lbTitle"), "堡垒");
}

TEST_F(Strongholds, TheHeadOfAGarrisonWishesForRaces) {
    // With the old guards gone, the player's team is the only one and so the head of the garrison,
    // who may suggest races.
    dev::dismissGuards(world(), "17-16");
    dev::addGuard(world(), *player, 1, "17-16", dev::TEAM_STATUS::MINE_DEFEND);
    open("17-16");
    for (const char* race : {"2", "3"}) {
        tap("mine.detail.pop/btnSupport");
        tap(std::string("mine.detail.queue/groupSuggest/suggest") + race);
        tap("mine.detail.queue/n0/btn_win_close");
    }
    // Each race has its own digit, counted from one: suggesting 2 gives 0100, and 3 added to it
    // gives 0110. The queue is closed and opened in between, so the first wish has to survive
    // that.
    EXPECT_EQ(dev::garrisonOf(world(), "17-16").suggested, "0110");
}

TEST_F(Strongholds, AGuardIsSentAndCalledBack) {
    open("16-16");
    tap("mine.detail.pop/btnSupport");
    tap("mine.detail.queue/list/#0");
    sendTeam();
    EXPECT_EQ(team(1), dev::TEAM_STATUS::MINE_DEFEND);
    // Row #0 is the entry tapped to send a team, so the first guard stands in row #1.
    const std::string row = "mine.detail.queue/list/#1/";
    EXPECT_EQ(client.text(row + "name"), "青崖");
    tap(row + "btnRevert");
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
}

TEST_F(Strongholds, TheLastGuardLeavesNobodyBehind) {
    // The garrison is cut down to one team of the player's, so that calling it back leaves none.
    // The count must then go down to 0 instead of keeping its last value.
    dev::dismissGuards(world(), "17-16");
    dev::addGuard(world(), *player, 1, "17-16", dev::TEAM_STATUS::MINE_DEFEND);
    open("17-16");
    tap("mine.detail.pop/btnSupport");
    tap("mine.detail.queue/list/#1/btnRevert");
    EXPECT_EQ(client.text("mine.detail.queue/ga_info_item/support_title/prog/lb_cd"), "道灵 0/45");
}

// Two flags are taken and only 16-18 is repaired. The same 3000 seconds bring that one back to
// status 3 and let 17-16 fall to nobody, with guild_id 0.
TEST_F(Strongholds, ABurningFlagFallsUnlessItIsRepaired) {
    dev::takeBlock(world(), "16-18");
    dev::takeBlock(world(), "17-16");
    ASSERT_EQ(status("16-18"), 4);
    open("16-18");
    EXPECT_THAT(client.text("mine.detail.pop/com_text_info/prog/title"), testing::EndsWith("/30,000"));
    EXPECT_FALSE(client.widget("mine.detail.pop/btnFireFightingByGuildCoin")->grey()) << "for an official";
    tap("mine.detail.pop/btnFireFighting");
    tap("common.game_tips/btn_confirm");  // 200 crystals
    EXPECT_EQ(status("16-18"), 5);
    skip(3000);
    EXPECT_EQ(status("16-18"), 3);
    EXPECT_EQ(status("17-16"), 1);
    EXPECT_EQ(dev::worldMap(world()).at("17-16").integer("guild_id"), 0);
}

// The player loses the alliance twice with the team screen open, first on the way to a rally
// against a fort, then on the way to guard an own one. Both times the screen must close with a
// message. A third try without an alliance leads to the list of alliances instead.
TEST_F(Strongholds, WhoHasNoAllianceIsLedToThem) {
    constexpr const char *FORT = "20-14", *OWN = "16-16";
    open(FORT);
    tap("mine.detail.pop/btnGa");
    ASSERT_TRUE(client.untilOpen("formation_mul"));
    const auto isSentAway = [this] {
        dev::leaveAlliance(world(), *player);
        // The change is made directly in the server's world, so the client is handed the new
        // status by hand.
        app::game_data->setUserStatus(dev::statusOf(world(), *player));
        client.wait(0.5);
        EXPECT_FALSE(client.isOpen("formation_mul"));
        EXPECT_EQ(lastToast(), "你已离开仙门");
    };
    isSentAway();
    // Guarding needs an own fort, so the player joins alliance 1 again before the second way is
    // tried.
    dev::joinAlliance(world(), *player, 1);
    app::game_data->setUserStatus(dev::statusOf(world(), *player));
    open(OWN);
    tap("mine.detail.pop/btnSupport");
    tap("mine.detail.queue/list/#0");
    ASSERT_TRUE(client.untilOpen("formation_mul"));
    isSentAway();
    open(FORT);
    tap("mine.detail.pop/btnGa");
    EXPECT_TRUE(client.untilOpen("alliance.join"));
    EXPECT_FALSE(client.isOpen("formation_mul"));
}

TEST_F(Strongholds, ARallyBesiegesAnotherAlliancesFort) {
    constexpr const char* FORT = "20-14";
    open(FORT);
    tap("mine.detail.pop/btnGa");
    sendTeam();
    ASSERT_TRUE(client.untilOpen("idol.gather"));
    EXPECT_EQ(client.text("idol.gather/ga_info_item/ga_title/enemyName"), "[CXM]堡垒");
    // A siege is a map as long as it exists and none once it is lifted, which is checked on the
    // server apart from what the screen shows.
    EXPECT_TRUE(dev::siegeOf(world(), FORT).isMap());

    // Whoever calls the rally off lifts the siege.
    tap("idol.gather/ga_info_item/ga_title/btnCancel");
    EXPECT_FALSE(client.isOpen("idol.gather"));
    EXPECT_TRUE(dev::siegeOf(world(), FORT).isNone());
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
}

}  // namespace
