/*
 * Checks the player's progress stores against the config tables: which chapter the campaign
 * offers, what a chapter gives together with the server's result, and how one research runs and
 * ends. The chapter tests build a store of their own, while the research test goes through
 * game_data, as its remaining time needs the server's clock and its refresh is heard by the
 * screens.
 */
#include "app/vo/chapter_data.h"
#include "app/vo/tech_data.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

using testing::ElementsAre;

using CampaignTest = PlayerState;

TEST_F(CampaignTest, OpensTheChapterListUntilTheStagesLastChapterIsPassed) {
    struct Case {
        int passed;
        std::optional<int> last;
        bool opens;
    };
    for (const Case& one :
         {Case{1, 4, true}, Case{4, 4, true}, Case{4, 5, true}, Case{5, 5, false}, Case{9, {}, false}}) {
        ChapterData chapters;
        chapters.setMaxPassChapterId(one.passed);
        // The smaller id must leave the maximum as it was: the case of 5 with 5 would otherwise be
        // judged as 1 with 5.
        chapters.setMaxPassChapterId(1);
        chapters.setLastMissionChapterId(one.last);
        auto decision = chapters.isNeedAutoOpenChapterList();
        EXPECT_EQ(decision.needed, one.opens) << one.passed << " " << one.last.value_or(0);
        EXPECT_EQ(decision.chapterId, one.last);
    }
}

TEST_F(CampaignTest, JoinsAChapterWithItsResult) {
    ChapterData chapters;
    chapters.setChapterStageListInfo(1, json(R"({"1":{"star":2,"day_r_status":1,"cond":[1,0,1]}})"), 1);
    auto first = chapters.getChapterInfo(1);
    EXPECT_EQ(first.rewards.daily[0], (rules::Goods{1, 3, 500}));
    EXPECT_EQ(first.rewards.firstClear.size(), 3u);
    std::vector<int> conditions;
    for (const auto& condition : first.conditions) conditions.push_back(condition.id);
    EXPECT_THAT(conditions, ElementsAre(4, 3, 1));
    EXPECT_EQ(first.server.star, 2);

    // Chapter 2 was not in the answer, so its result is the default one; 999 gives no chapter.
    auto untried = chapters.getChapterInfo(2);
    EXPECT_EQ(untried.server.star, 0);
    EXPECT_TRUE(untried.server.cond.empty());
    EXPECT_FALSE(chapters.getChapterInfo(999).chapter);
}

TEST_F(CampaignTest, FollowsOneResearch) {
    game_data->setUserStatus(json(R"({"server_time":1000})"));
    TechData& research = *game_data->player->techData;
    // The reference is held to the end, so finishing and clearing must work on the same object.
    // The 60 left are 1060 less the server's 1000.
    const Research& info = research.setUpgradingTech(
        json(R"({"config_id":101,"level":0,"is_upgrading":1,"research_complete_time":1060})"));
    EXPECT_EQ(info.id, "10101");
    EXPECT_EQ(info.lefttime, 60);
    EXPECT_EQ(info.totaltime, 5);
    EXPECT_TRUE(research.hasUpgradingTech());

    research.upgradingTechCDComplete();
    EXPECT_FALSE(research.hasUpgradingTech());
    screens->take();
    research.setUpgradingTechAndRefreshUI({});
    EXPECT_EQ(info.is_upgrading, Research::IDLE);
    EXPECT_EQ(info.icon, "personal_tech_icon_10101");  // the last one stays to be shown
    EXPECT_THAT(screens->take(), ElementsAre("* UpdatePersonalTech"));
}

}  // namespace
}  // namespace app
