// The road of the story campaign, from the town and back to it.
#include <gmock/gmock.h>

#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/daily.h"
#include "devserver/world/players/status.h"
#include "engine/ui/picture.h"
#include "tools/drive/in_town.h"

using eng::Value;
using testing::Contains;
using testing::IsEmpty;

namespace {

// Each journey starts in the town with one chapter passed, opens the map of stages, then a stage's
// list of chapters, and fights from there. The fixture changes the campaign on the server and
// reads results both there and in the client's own data. fight() needs the list of chapters open
// and ends on the map, where the list may or may not have opened again. The last test stands
// apart, with its own narrower client and another account.
class CampaignJourney : public drive::InTown {
  protected:
    CampaignJourney() : InTown({.pause = 1.5}) {
        client.signIn();
        player = client.server().world().playerNamed("青崖");
        // Each digit stands for one passed chapter: "3" leaves one behind the player, so chapter 2
        // is the next to fight.
        dev::beginCampaign(*player, "3");
        // fight() gives no orders during a battle, so the battle has to play by itself.
        app::game_data->cacheData->setBool("CACHE_KEY_IS_MISSION_AUTO", true);
        client.open("mainscene");
        client.wait(1.5);
    }
    // From the open list of chapters through the battle to its settlement, and on to where that leads.
    void fight(int position) {
        tap("chapter/chapter" + std::to_string(position) + "/btn_go");
        ASSERT_TRUE(client.untilOpen("formation_mul"));
        client.wait(1);
        // A slot with a delete button already holds a card. Otherwise the first card of the list
        // is put in, since the battle needs somebody to fight it.
        if (!client.has("formation_mul/n1/btn_del")) tap("formation_mul/u_cardList/#0");
        tap("formation_mul/btn_action");
        ASSERT_TRUE(client.untilOpen("mission"));
        // A battle runs its full length here, hence the long limit.
        ASSERT_TRUE(client.untilOpen("battle.settle", 300));
        client.wait(8);
        client.engine().tap({667, 700});
        ASSERT_TRUE(client.untilOpen("story"));
        tap("story/btn_skip");
        ASSERT_TRUE(client.untilOpen("chapter_big", 20)) << "the town opens the map again";
        client.wait(3);
    }

    dev::Player* player = nullptr;
};

TEST_F(CampaignJourney, FromTheTownToAVictoryAndTheNextChapter) {
    tap("widget/story", 3);
    ASSERT_TRUE(client.isOpen("chapter_big"));
    EXPECT_FALSE(client.isOpen("chapter")) << "the player chooses";
    tap("chapter_big/stage1");
    ASSERT_TRUE(client.isOpen("chapter"));
    // Read before the battle, so that the payment shows as a difference and not as a fixed sum.
    const auto tickets = app::game_data->player->countForType(2, "2504");
    fight(2);
    EXPECT_EQ(player->part<dev::Campaign>().passed.size(), 2u);
    EXPECT_GT(app::game_data->player->countForType(2, "2504"), tickets) << "the first victory pays";
    EXPECT_TRUE(client.isOpen("chapter")) << "the chapters of the last battle are open again";
    // This can follow directly because the list of chapters has opened again by itself, which
    // fight() needs.
    fight(3);
    EXPECT_EQ(player->part<dev::Campaign>().passed.size(), 3u);
}

TEST_F(CampaignJourney, AfterItsLastChapterTheNextStageOpens) {
    // Replaces the constructor's start with four passed chapters, so that the fifth is the last
    // one open in stage 1.
    dev::beginCampaign(*player, "3333");
    tap("widget/story", 3);
    tap("chapter_big/stage1");
    EXPECT_FALSE(client.has("chapter_big/stage2"));
    fight(5);
    // With the stage finished its list stays closed, and the map shows the next stage instead.
    EXPECT_FALSE(client.isOpen("chapter"));
    EXPECT_TRUE(client.has("chapter_big/stage2"));
}

TEST_F(CampaignJourney, RewardsOfTheDayComeOnce) {
    tap("widget/story", 3);
    const auto food = app::game_data->player->countForType(1, 3);
    tap("chapter_big/btn_onekey");
    closeRewards();
    EXPECT_EQ(app::game_data->player->countForType(1, 3), food + 500);
    // The second tap must bring no window of rewards, as the first has already paid the 500.
    tap("chapter_big/btn_onekey");
    EXPECT_FALSE(client.isOpen("common.rewards_pop"));
}

TEST_F(CampaignJourney, TheGiftsOfANewDayComeIntoTheOpenList) {
    tap("widget/story", 3);
    tap("chapter_big/stage1");
    const auto gift = [&] {
        return std::dynamic_pointer_cast<eng::Picture>(client.node("chapter/chapter1/btn_gift/icon"))->url();
    };
    tap("chapter/chapter1/btn_gift", 3);
    client.engine().tap({667, 700});
    client.wait(2);
    EXPECT_EQ(gift(), "ui://Chapter/chapter_gift_bag_2");
    // Moves the server to its next midnight. The client learns of it through the state passed in
    // below, while the list stays open.
    world().time.skip(static_cast<double>(dev::nextDay(world().second()) - world().second()));
    app::game_data->updateGameData(Value::map({{"user_status", dev::statusOf(world(), *player)}}));
    client.wait(3);
    EXPECT_EQ(gift(), "ui://Chapter/chapter_gift_bag_1");
}

TEST(NarrowCampaign, TheOpenChapterIsInView) {
    drive::ClientDriver client({.width = 1000});
    client.signIn("late", "late");
    client.enterTown();
    client.open("chapter", Value::map({{"stage_id", 1}, {"total_id", 1}}));
    client.wait(2);
    // The tap has to hit the chapter where it is drawn, so it fails if the list has not scrolled
    // to it in this narrow window.
    client.tap("chapter/chapter5/btn_go");
    EXPECT_TRUE(client.untilOpen("formation_mul"));
}

}  // namespace
