// Inside the blocks of the world map, played through the client.
#include "app/rules/currencies.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/players/tasks.h"
#include "tests/mine/block_play.h"

namespace {

constexpr const char* HOME = "16-16";
using app::rules::FOOD;

// Begins each test inside the block HOME. A position means the same on both sides, the mine in the
// server's world and the widget in com_map, so a test can tap one and check the other.
class Blocks : public MapPlay {
  protected:
    Blocks() {
        client.open("mine.detail", Value::map({{"id", HOME}, {"gid", 7}, {"groundGID", 30}}));
        client.wait(1);
    }
    // Looked up anew at each call and null once the mine is gone, so the pointer shouldn't be kept
    // while time passes.
    dev::Mine* mine(int position) { return dev::mineAt(world(), {HOME, position}); }
    void tapMine(int position) { tap("mine.detail/com_map/" + std::to_string(position), 0.3); }
    void tapTip(const std::string& button) { tap("popup/" + button); }
    // What the client believes the player has, not the server's count.
    static std::int64_t food() { return app::game_data->player->countForType(1, FOOD); }
};

TEST_F(Blocks, AGatheredMineBringsItsGoodsAndGoes) {
    const std::int64_t before = food();
    tapMine(1);
    EXPECT_EQ(client.text("popup/lbl_miner"), "暂无");
    tapTip("btn_mine");
    sendTeam();
    EXPECT_EQ(mine(1)->miner, player->id);
    EXPECT_TRUE(client.has("mine.detail/com_map/1/group_avatar"));

    // Rounded up so that the clock doesn't stop short of the end: with 99.2 seconds left, 100 are
    // skipped.
    skip(std::ceil(mine(1)->until - world().now()));
    EXPECT_EQ(mine(1), nullptr);
    EXPECT_FALSE(client.has("mine.detail/com_map/1"));
    // The whole content of the mine arrives, and the deed for gathering counts the same amount,
    // not the number of trips.
    EXPECT_EQ(food(), before + 216000);
    EXPECT_EQ(player->part<dev::Tasks>().deeds[static_cast<int>(dev::Deed::Gather)][""], 216000);
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
}

TEST_F(Blocks, ABlockTellsWhatHappensAlsoAfterALostAnswer) {
    tapMine(1);
    tapTip("btn_mine");
    ASSERT_TRUE(client.untilOpen("formation_mul"));
    client.wait(1);
    orderWithoutAnswer("team_create", "formation_mul/btn_action");
    // The window may or may not have closed over the lost answer. If it has, the way to it is
    // taken again, so that sendTeam() finds it open in both cases.
    if (!client.isOpen("formation_mul")) {
        tapMine(1);
        tapTip("btn_mine");
    }
    sendTeam();
    EXPECT_EQ(mine(1)->miner, player->id);
    EXPECT_TRUE(client.has("mine.detail/com_map/1/group_avatar"));
    client.takeReports();  // of the lost answer
}

TEST_F(Blocks, ATeamThatIsCalledBackBringsItsPart) {
    tapMine(1);
    tapTip("btn_mine");
    sendTeam();
    skip(3600);
    const std::int64_t before = food();
    tapMine(1);
    EXPECT_THAT(client.text("popup/lbl_progress_title2"), testing::StartsWith("已采集："));
    // On a mine where the own team is at work, the same button calls the team back.
    tapTip("btn_mine");
    // An hour's work has to lie between these bounds, which leave room for the speed of gathering.
    // At least the same 30000 must be missing from the mine, which stays on the map and is free
    // again.
    EXPECT_GT(food(), before + 30000);
    EXPECT_LT(food(), before + 80000);
    EXPECT_EQ(mine(1)->miner, 0);
    EXPECT_LT(mine(1)->left, 216000 - 30000);
    EXPECT_FALSE(client.has("mine.detail/com_map/1/group_avatar"));
}

TEST_F(Blocks, WhoDrivesAMinerAwayTakesThePlace) {
    dev::Player& miner = *world().playerNamed("小满");
    // An hour passes so that the miner has gathered something by the time he is driven away. The
    // assertion makes sure that he is still there, or there would be nobody to attack.
    skip(3600);
    ASSERT_EQ(mine(6)->miner, miner.id);
    const double before = miner.status["res"].num("wood");
    tapMine(6);
    tapTip("btn_attack");
    sendTeam();
    EXPECT_TRUE(client.untilOpen("battle"));
    EXPECT_EQ(mine(6)->miner, player->id);
    EXPECT_EQ(dev::teamOf(miner, 1)->status, dev::TEAM_STATUS::IDLE);
    EXPECT_GT(miner.status["res"].num("wood"), before) << "the rest of what he had gathered is his";
    client.wait(2);
}

TEST_F(Blocks, WhatWasSearchedForIsPointedAtOnce) {
    // The search is built from the mine's own level and resource, so there is at least one mine
    // that fits it.
    const Value& found = world().table("mine")[mine(1)->id];
    const auto arrows = [this] {
        int count = 0;
        // Places can be empty, so each is asked for before its arrow is.
        for (int position = 1; position <= 10; ++position) {
            const std::string place = "mine.detail/com_map/" + std::to_string(position);
            if (client.has(place) && client.widget(place)->child("arrow")) ++count;
        }
        return count;
    };
    client.open("mine.detail",
                Value::map({{"id", HOME},
                            {"gid", 7},
                            {"groundGID", 30},
                            {"searchData",
                             Value::map({{"level", found["level"]}, {"resourceType", found["resource"]}})}}));
    client.wait(1);
    EXPECT_EQ(arrows(), 1);
    // Leaves the block and comes back to it. The search belongs to the first visit and must not
    // put up its arrow a second time.
    client.open("unit_test1");
    client.open("mainscene");
    client.wait(1);
    ASSERT_TRUE(client.isOpen("mine.detail"));
    EXPECT_EQ(arrows(), 0) << "after a fight, say";
}

TEST_F(Blocks, AMineTellsAtOnceHowMuchIsGathered) {
    tapMine(1);
    tapTip("btn_mine");
    sendTeam();
    skip(3 * 3600);
    client.open("mine.detail", Value::map({{"id", HOME}, {"gid", 7}, {"groundGID", 30}}));
    // Goes on as soon as the mine is there, and with only a few steps after the tap, so that the
    // tip is read as it first appears and not after a later update.
    ASSERT_TRUE(client.untilShows("mine.detail/com_map/1"));
    client.step();
    client.tap("mine.detail/com_map/1");
    client.step(3);
    // Gathering goes on while the tip opens, so only the thousands are compared: 108,200 and
    // 108,207, for example, both begin with "108,".
    const auto thousands = static_cast<int>(mine(1)->gathered(world().now()) / 1000);
    EXPECT_THAT(client.text("popup/lbl_progress_title2"),
                testing::StartsWith("已采集：" + std::to_string(thousands) + ","));
}

TEST_F(Blocks, NewsOfAnotherBlockComeTooLate) {
    tap("mine.detail/com_map/flag");
    ASSERT_EQ(client.text("mine.detail.pop/lbTitle"), "堡垒");
    constexpr const char* OTHER = "15-17";  // free land
    // Both messages are genuine but speak of another block. Taken for news of the open one, the
    // record of free land would replace the fort's title in the window and its picture on the map.
    world().push(*player, "Wild__block_data__s2c",
                 Value::map({{"wild_block_data", dev::blockInside(world(), *player, OTHER)}}));
    world().push(*player, "Wild__block_building_data__s2c",
                 Value::map({{"wild_block_building_data", dev::strongholdRecord(world(), *player, OTHER)}}));
    client.wait(1);
    EXPECT_EQ(client.text("mine.detail.pop/lbTitle"), "堡垒");
    EXPECT_TRUE(client.has("mine.detail/com_map/flag/sp_mine_fort"));
}

TEST_F(Blocks, FellowMembersAreLeftAlone) {
    tapMine(2);
    EXPECT_FALSE(client.has("popup/btn_attack"));
    client.server().world().playerNamed("谢无咎")->status.set("guild_id", 1);  // since the player has looked
    // The client still offers the attack, as the guild has changed only in the server's world. The
    // tap must nevertheless not lead to the choice of a team.
    tapMine(4);
    tapTip("btn_attack");
    client.wait(2);
    EXPECT_FALSE(client.isOpen("formation_mul"));
}

}  // namespace
