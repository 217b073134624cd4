// The player's technologies, from the first look to what they give.
#include <gmock/gmock.h>

#include "app/rules/currencies.h"
#include "app/services/network_wrap.h"
#include "app/ui/science/research.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/tech_data.h"
#include "devserver/world/town/research.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;

namespace {

// "early" knows 101 at its highest level, 102 and 103 at level 3 and 104 at level 1.
class Science : public drive::InTown {
  protected:
    // Each test starts on the entry screen, which the fixture opens, so paths may begin with
    // "science.enter/" at once.
    Science() : InTown({.pause = 0.6}) {
        enterTown();
        client.open("science.enter");
        client.wait(1);
    }

    // Takes the player's own way: entry, technology, upgrade button. The entry must be open. The
    // ASSERT leaves only this helper, so a test goes on after it has failed here.
    void research(const char* technology) {
        tap("science.enter/science_1");
        tap(std::string("science/content/") + technology);
        ASSERT_TRUE(client.isOpen("science.upgrade"));
        tap("science.upgrade/btn_lvup");
    }
    // The player as the server keeps it. Changes made here go past the client, whose own copy
    // running() reads.
    dev::Player& player() { return *world().playerNamed("青崖"); }
    // Gives a reference into the client's data, so a test that compares end times has to copy
    // endtime before the step that changes it.
    static const app::Research& running() { return app::game_data->player->techData->getUpgradingTechInfo(); }
};

TEST_F(Science, AResearchRunsIsHastenedAndTakenIn) {
    const std::int64_t food = app::game_data->player->countForType(1, 3);
    EXPECT_FALSE(client.has("science.enter/lb_countdown"));
    research("105");
    EXPECT_FALSE(client.isOpen("science.upgrade"));
    // Compared as a difference, so the stock the player starts with doesn't matter.
    EXPECT_EQ(food - app::game_data->player->countForType(1, 3), 5000);
    EXPECT_TRUE(client.has("science/lb_countdown"));
    EXPECT_EQ(client.text("science/btn_help/title"), "仙门帮助");
    tap("science/btn_help");
    EXPECT_EQ(client.text("science/btn_help/title"), "加速") << "the alliance is asked once";

    // The same button has two uses: the first tap asked for help and changed its title, this one
    // opens the ways to speed up.
    tap("science/btn_help");
    ASSERT_TRUE(client.isOpen("speedup"));
    const std::int64_t end = running().endtime;
    // Using an item may end the research and close the window, so the loop looks before each tap
    // and stops after three at the latest.
    for (int used = 0; used < 3 && client.isOpen("speedup"); ++used) tap("speedup/list_materials/#0/btn_use");
    EXPECT_LT(running().endtime, end - 300);
    client.wait(2);
    EXPECT_FALSE(client.isOpen("science")) << "its time is over";
    // The time being over isn't enough: the level rises once the player has tapped the finished
    // research on the entry.
    tap("science.enter/mask", 2);
    EXPECT_EQ(running().is_upgrading, app::Research::IDLE);
    tap("science.enter/science_1");
    EXPECT_EQ(client.text("science/content/105/lb_level"), "1/5");
}

TEST_F(Science, TheAllianceShortensTheResearchThatIsShown) {
    research("105");
    const std::int64_t end = running().endtime;
    // Shortened in the server's world only. The request that follows gives the client an answer to
    // learn it from, and the wait lets that arrive.
    dev::hastenResearch(world(), player(), 60);
    app::sendRequest(app::NOBODY, std::make_shared<app::NetParams>("build_list"));
    client.wait(0.5);
    EXPECT_EQ(running().endtime, end - 60);
}

TEST_F(Science, AtOnceItAsksBeforeItCosts) {
    // A function, not a number, since the stock is read three times: before, while the question is
    // open and after the answer.
    auto crystal = [] { return app::game_data->player->countForType(1, app::rules::CRYSTAL); };
    const std::int64_t before = crystal();
    tap("science.enter/science_1");
    tap("science/content/105");
    tap("science.upgrade/btn_now");
    ASSERT_TRUE(client.isOpen("common.game_tips"));
    EXPECT_EQ(crystal(), before);
    tap("common.game_tips/btn_confirm");
    EXPECT_LT(crystal(), before);
    EXPECT_EQ(client.text("science/content/105/lb_level"), "1/5");
}

// Whoever waits for it sees that it is over.
TEST_F(Science, TheEntryTakesAResearchInWhenItsTimeIsOver) {
    research("105");
    tap("science/btn_win_close");
    // Leaves three seconds to run. After 0.5 s the entry must not offer the result yet; 4 s more
    // make 4.5 and pass the end.
    dev::hastenResearch(world(), player(), player().part<dev::Research>().seconds - 3);
    client.server().skip(0);
    client.wait(0.5);
    EXPECT_FALSE(client.has("science.enter/mask"));
    client.wait(4);
    EXPECT_TRUE(client.has("science.enter/mask"));
}

TEST_F(Science, ACancelledResearchCanBeginAgain) {
    research("105");
    // Starting the research closed the upgrade window, so the technology is tapped again to reach
    // the button that cancels.
    tap("science/content/105");
    tap("science.upgrade/btn_cancel");
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(running().is_upgrading, app::Research::IDLE);
    EXPECT_FALSE(client.has("science/lb_countdown"));
    EXPECT_TRUE(client.has("science.upgrade/btn_lvup"));
}

TEST_F(Science, WhatWasDoneShowsThoughItsAnswerWasLost) {
    tap("science.enter/science_1");
    tap("science/content/105");
    // Has to be set before the request goes out. The first confirmation below sends it and loses
    // the answer, the second one answers the question whether to try again. "1/5" at the end means
    // that the level rose once, not twice.
    client.server().faults().add({.request = "upgrade_personal_tech", .kind = dev::Fault::Kind::Cut});
    tap("science.upgrade/btn_now");
    tap("common.game_tips/btn_confirm", 1);
    tap("common.game_tips/btn_confirm", 2);  // to try again
    EXPECT_EQ(client.text("science/content/105/lb_level"), "1/5");
}

TEST_F(Science, ThePlayerComesBackToWhatHasHappenedMeanwhile) {
    // The time passes in another scene, so the town's screens can't follow it. The last two
    // seconds let the town come up again.
    const auto leaveFor = [this](double seconds) {
        client.open("unit_test1");
        client.wait(seconds);
        client.open("mainscene");
        client.wait(2);
    };
    research("105");
    tap("science/btn_help");
    tap("science/btn_help");
    ASSERT_TRUE(client.isOpen("speedup"));
    leaveFor(600);
    EXPECT_FALSE(client.isOpen("speedup"));
    tap("science.enter/mask", 2);
    // A second, short absence after the result was taken in: the new level must outlast the change
    // of scene as well.
    leaveFor(1);
    tap("science.enter/science_1");
    EXPECT_EQ(client.text("science/content/105/lb_level"), "1/5");
}

TEST_F(Science, AFingerReachesTheLastTechnology) {
    tap("science.enter/science_1");
    const eng::Vec2 middle = client.middleOf("science/content");
    for (int swipes = 0; swipes < 20; ++swipes) {
        // Each swipe pulls the content 600 to the left, from 300 right of the middle to 300 left
        // of it. Swipes beyond the end do no harm, so the number needn't fit the length of the
        // list.
        client.engine().drag({middle.x + 300, middle.y}, {middle.x - 300, middle.y}, 0.3);
        client.wait(0.4);
    }
    tap("science/content/165");
    EXPECT_TRUE(client.isOpen("science.upgrade"));
}

TEST_F(Science, WhatIsMissingLeadsThere) {
    tap("science.enter/science_1");
    tap("science/content/102");  // its next level wants a higher building
    ASSERT_TRUE(client.has("science.upgrade/list_condition"));
    tap("science.upgrade/list_condition/#0/btn_goto", 1);
    EXPECT_FALSE(client.isOpen("science.enter"));
    EXPECT_TRUE(client.isOpen("home"));
}

// By the walk up the ids of each group.
TEST(Technologies, TheRecommendedOneIsWhereTheGroupHasComeLeastFar) {
    drive::ClientDriver client;
    client.signIn();
    auto recommended = [](std::initializer_list<std::pair<int, int>> levels) {
        app::ui::science::Technologies technologies;
        for (const auto& [id, level] : levels)
            technologies.take(Value::map({{"config_id", id}, {"level", level}}));
        return technologies.recommended();
    };
    // The first group has 101 done and stands at 102, the second hasn't begun, so 201 comes first.
    EXPECT_EQ(recommended({{101, 1}, {102, 0}, {201, 0}}), 201);
    // Neither group has begun: with equal progress the lower group wins.
    EXPECT_EQ(recommended({{101, 0}, {201, 0}}), 101);
    EXPECT_EQ(recommended({{101, 1}, {201, 0}}), 201) << "102 is not there";
    // The only group has no next technology among those taken in, so there is nothing to recommend
    // and the answer is 0.
    EXPECT_EQ(recommended({{101, 1}}), 0);
}

}  // namespace
