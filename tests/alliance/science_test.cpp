// The science of an alliance. The early player's has much of the first tree, a skill that is nearly charged,
// and a technology that waits for an official.
#include "devserver/world/alliance/science.h"
#include "app/frame/root_controller.h"
#include "app/rules/tech_tree.h"
#include "app/ui/alliance/science/science_data.h"
#include "app/vo/game_data.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "engine/ui/list.h"
#include "tests/alliance/hub.h"

using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;

namespace {

class AllianceScience : public Hub {
  protected:
    void openScience(const Value& params = {}) {
        client.open("alliance.science", params);
        client.wait(1);
    }
    // The server's own state, not what the client has loaded: a change made through it takes
    // effect without the client being told.
    dev::AllianceScience& science() { return dev::scienceOf(world(), 1); }
    void tapTech(int tree, int tech) {
        tap("alliance.science/tree" + std::to_string(tree) + "/" + std::to_string(tech));
    }
};

TEST_F(AllianceScience, MembersGiveUntilAnOfficialHasItResearched) {
    openScience();
    tapTech(1, 1005);
    // One gift costs 1000 wood and earns 100 points. It fills what the technology still wanted, so
    // the button goes.
    const double wood = player().status["res"].num("wood"),
                 points = player().status["res"].num("my_guild_coin");
    EXPECT_TRUE(client.has("alliance.science.donate/btn_donate2"));
    tap("alliance.science.donate/btn_donate2");
    EXPECT_EQ(wood - player().status["res"].num("wood"), 1000);
    EXPECT_EQ(player().status["res"].num("my_guild_coin") - points, 100);
    EXPECT_FALSE(client.has("alliance.science.donate/btn_donate2")) << "that was the last that it wanted";
    EXPECT_EQ(client.text("alliance.science/lb_today"), "今日贡献：100");

    // Lowered on the server alone, so the client still shows the button; the order has no effect
    // and end stays 0. At level 4 the same taps start the research, paid with 375000 of the
    // alliance's coin.
    dev::officeOf(player()).level = 3;
    tap("alliance.science.donate/btn_donate_lvup");
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(science().technologies[1005].end, 0) << "the server looks for itself";
    dev::officeOf(player()).level = 4;
    const double coin = dev::allianceOf(world(), 1)["res"].num("coin");
    tap("alliance.science.donate/btn_donate_lvup");
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(coin - dev::allianceOf(world(), 1)["res"].num("coin"), 375000);
    EXPECT_TRUE(client.has("alliance.science.donate/prog_working"));

    client.server().skip(86400);
    client.wait(2);
    EXPECT_EQ(science().technologies[1005].level, 3);
}

TEST_F(AllianceScience, WhatOthersHaveCompletedIsShownSo) {
    openScience();
    // Raised after the window was loaded, so the tap has to learn the new level before it chooses
    // between the windows donate and most.
    science().technologies[1005].level = 10;
    tapTech(1, 1005);
    EXPECT_TRUE(client.isOpen("alliance.science.most"));
}

TEST_F(AllianceScience, WhatIsFinishedIsRecommendedNoMore) {
    // A reference, so the loop sees each new level. It ends when the tables hold no row for the
    // next one; until then the recommendation has to stay.
    auto& technology = science().technologies[1005];
    ASSERT_EQ(science().recommend, "1005_1");
    while (dev::guildTechRow(world(), 1005, technology.level + 1).isMap()) {
        EXPECT_EQ(science().recommend, "1005_1");
        // The skip of 11 seconds outlasts the 10 given here, so the level has risen when the loop
        // asks again. If no level rose, the loop would not end.
        dev::researchTogether(world(), 1, 1005, 10);
        client.server().skip(11);
    }
    EXPECT_NE(science().recommend, "1005_1");
}

TEST_F(AllianceScience, ANewerServersLevelsAndTechnologiesStayWithinTheTables) {
    app::ui::alliance::science::ScienceData read;
    // The level is 64 bits wide for the sake of 1'000'000'000'000: cut to 32 bits it would be
    // -727379968 and could no longer be told from a level below 0. Here it becomes the highest
    // level, -4 becomes 0, and 9001, which the tables do not have, is left out, so two
    // technologies remain.
    const auto record = [](int tech, std::int64_t level) {
        return Value::map({{"config_id", tech}, {"level", level}});
    };
    read.read(Value::map({{"tech_res", Value::map({{"1001", record(1001, 1'000'000'000'000)},
                                                   {"1002", record(1002, -4)},
                                                   {"9001", record(9001, 1)}})}}));
    EXPECT_EQ(read.of(1001).level, app::technology::highestAllianceLevel(1001));
    EXPECT_EQ(read.of(1002).level, 0);
    EXPECT_EQ(read.technologies().size(), 2u);
}

TEST_F(AllianceScience, ATechnologyTellsWhatItLacksAndLeadsThere) {
    openScience();
    tapTech(1, 1001);
    EXPECT_TRUE(client.isOpen("alliance.science.most"));
    tap("alliance.science.most/btn_win_close");
    tapTech(1, 1009);
    EXPECT_EQ(client.text("alliance.science.ills/list_condition/#0/title"), "玄玉满山 等级5");
    tap("alliance.science.ills/list_condition/#0/btn_goto");
    EXPECT_FALSE(client.isOpen("alliance.science.ills"));
    ASSERT_TRUE(client.isOpen("alliance.science.donate"));
    tap("alliance.science.donate/btn_win_close");

    tap("alliance.science/btn_tab3");
    // For a skill the way leads to a tree, not to another window: from tab 3 to tree 2, where the
    // technology that it lacks stands.
    tap("alliance.science/list_skill/#2");
    EXPECT_EQ(client.text("alliance.science.ills/list_condition/#0/title"), "天族坚守 等级5");
    tap("alliance.science.ills/btn_skill_goto");
    EXPECT_FALSE(client.isOpen("alliance.science.ills"));
    EXPECT_TRUE(client.has("alliance.science/tree2")) << "where its technology stands";
}

TEST_F(AllianceScience, ASkillWorksForEverybodyThenRests) {
    openScience();
    tap("alliance.science/btn_tab3");
    tap("alliance.science/list_skill/#0");
    tap("alliance.science.skill/btn_donate2");
    tap("alliance.science.skill/btn_donate_lvup");
    tap("alliance.science.skill.skill_sel/list_resource/#2");
    tap("alliance.science.skill.skill_sel/btn_confirm");
    EXPECT_FALSE(client.isOpen("alliance.science.skill.skill_sel"));
    EXPECT_TRUE(client.has("alliance.science.skill/prog_working"));
    EXPECT_EQ(player("阿篱").buffs[0][2].integer(), 37);

    // prog_working covers two spans, 8 hours of effect and then 4 of rest. After 28801 seconds the
    // buff is gone but the bar remains; 14401 more and the skill can be charged again, from 0 of
    // 250000.
    client.server().skip(8 * 3600 + 1);
    client.wait(3);
    EXPECT_TRUE(player("阿篱").buffs.empty());
    EXPECT_TRUE(client.has("alliance.science.skill/prog_working")) << "it rests";
    client.server().skip(4 * 3600 + 1);
    client.wait(3);
    EXPECT_TRUE(client.has("alliance.science.skill/btn_donate2"));
    EXPECT_EQ(client.text("alliance.science.skill/prog_donate/title"), "0/250000");
}

TEST_F(AllianceScience, ASkillThatAnotherHasActivatedIsNoLongerOffered) {
    openScience();
    tap("alliance.science/btn_tab3");
    tap("alliance.science/list_skill/#0");
    tap("alliance.science.skill/btn_donate2");
    tap("alliance.science.skill/btn_donate_lvup");
    // The choice is already open on the player's screen when 白露 is faster with the same skill.
    // Confirming must then close it and show the skill at work.
    const Value order = Value::map({{"skill_id", 1007}, {"skill_index", 37}});
    ASSERT_EQ(dev::api::activate_guild_skill(world(), player("白露"), order).status, 0);
    tap("alliance.science.skill.skill_sel/btn_confirm");
    EXPECT_FALSE(client.isOpen("alliance.science.skill.skill_sel"));
    EXPECT_TRUE(client.has("alliance.science.skill/prog_working"));
}

TEST_F(AllianceScience, AMailPointsAtItsTechnology) {
    // The first four digits, 2002, name the technology, and its tree is opened with it.
    openScience(Value::map({{"go_recommend", "200205"}}));
    EXPECT_TRUE(client.has("alliance.science/tree2/2002/sp_recommend"));
    EXPECT_FALSE(client.has("alliance.science/tree2/2001/sp_recommend"));
}

std::vector<std::vector<int>> ids(const app::rules::TechTree& tree) {
    std::vector<std::vector<int>> columns;
    for (const auto& column : tree.columns()) {
        columns.emplace_back();
        for (const auto& node : column) columns.back().push_back(node.id);
    }
    return columns;
}

TEST(TechTree, StandsBehindItsLongestWay) {
    // 5 needs 1 and 4, which is two steps further; 6 needs 4 alone; 9 is of another tree.
    const app::rules::TechTree tree(
        {{1, {0}}, {2, {9}}, {3, {1}}, {4, {3}}, {5, {1, 4}}, {6, {4}}, {7, {5, 6}}}, 300);
    // Neither 0 nor 9 is in the list, so 1 and 2 count as needing nothing and start in the first
    // column. The longest way to 5 is over 1, 3 and 4, which puts it in the fourth.
    EXPECT_THAT(ids(tree), ElementsAre(ElementsAre(1, 2), ElementsAre(3), ElementsAre(4), ElementsAre(6, 5),
                                       ElementsAre(7)));
    // The first and the fourth column both hold two. Spreading the first over 300 gives 300 * 1 /
    // 3 = 100.
    EXPECT_EQ(tree.find(1)->y, 100) << "the first of the fullest columns is spread";
    EXPECT_EQ(tree.find(4)->y, 150);
}

TEST(TechTree, ComesBeforeTheMiddleOfWhatFollows) {
    // 2, 3 and 4 make the fullest column, spread at 100, 200 and 300 of 400. 1 takes the middle of
    // them, 200; 8 gets the second of two even places, 400 * 2 / 3.
    const app::rules::TechTree tree({{1, {}}, {2, {1}}, {3, {1}}, {4, {1}}, {5, {2}}, {8, {}}}, 400);
    EXPECT_EQ(tree.find(1)->y, 200);
    EXPECT_EQ(tree.find(8)->y, 400 * 2 / 3.f) << "nothing follows it";
    // Each of the two needs the other, so there is no longest way; the constructor still has to
    // come to an end.
    EXPECT_THAT(ids(app::rules::TechTree({{1, {2}}, {2, {1}}}, 10)).size(), testing::Gt(0u))
        << "a ring in damaged data";
}

}  // namespace
