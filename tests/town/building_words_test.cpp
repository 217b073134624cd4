// What the windows of buildings say and offer, from the design tables.
#include "app/config_utils/level_bonus.h"
#include "app/ui/build_lvup/bonus_change.h"
#include "app/ui/effect_list/overview.h"
#include "app/ui/mainscene/function_pop/menu.h"
#include "app/ui/mainscene/model.h"
#include "tests/state/player_state.h"

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;
using testing::SizeIs;

namespace app {
namespace {

class BuildingWordsTest : public PlayerState {};

TEST_F(BuildingWordsTest, ABonusIsWrittenAsItsKindWants) {
    // Output is kept per second and shown per hour: 0.35 * 3600 is 1260. Times leave out units
    // that are zero: 93660 is 86400 + 7200 + 60, a day, two hours and a minute. A rank of 999
    // still gets a name, the same as rank 1.
    struct {
        const char *entry, *name, *text;
    } cases[] = {
        {"[11, 0, 15, 0, 0.35, -1]", "每小时灵木产量", "1260"},
        {"[11, 2, 57, 0, 2.5, -1]", "建造速度", "2.5%"},
        {"[11, 0, 2, 0, 59, -1]", "鸿蒙天书免费绘制CD", "59秒"},
        {"[11, 0, 2, 0, 93660, -1]", "鸿蒙天书免费绘制CD", "1天2小时1分钟"},
        {"[11, 0, 7, 0, 1, -1]", "道灵可修炼至的最高境界", "凤初"},
        {"[11, 0, 7, 0, 999, -1]", "道灵可修炼至的最高境界", "凤初"},
    };
    for (const auto& [entry, name, text] : cases) {
        // The plain 17 in front must be skipped, so each case yields exactly one bonus.
        const auto bonuses = levelBonuses(json("[17, " + std::string(entry) + "]"));  // a bare number is none
        ASSERT_THAT(bonuses, SizeIs(1));
        EXPECT_EQ(bonuses[0].name, name);
        EXPECT_EQ(bonuses[0].text(), text);
    }
}

TEST_F(BuildingWordsTest, TheNextLevelSaysWhatItChanges) {
    config::BuildLv now, next;
    // The four kinds of change: 57 grows from 10 to 15, 10 falls from 280 to 220, 107 stays, and 9
    // is there just now while 5 is new. The lines come in the order of these numbers, 5 first, and
    // the combat value closes the list.
    now.effect = json("[[11,2,57,0,10,-1], [11,0,10,0,280,-1], [11,0,107,0,2,-1], [11,0,9,0,1,-1]]");
    next.effect = json("[[11,2,57,0,15,-1], [11,0,10,0,220,-1], [11,0,107,0,2,-1], [11,0,5,0,3,-1]]");
    now.combat = next.combat = 7;
    std::vector<std::string> words;
    for (const auto& change : ui::build_lvup::bonusChanges(now, next)) {
        std::string text = change.value.source();
        // Cuts out each tag from its opening to its closing bracket, so the words can be compared
        // without their colours. 280 seconds then read as 4分40秒, and the change of -60 as -1分.
        for (std::size_t open; (open = text.find('[')) != text.npos;)
            text.erase(open, text.find(']') - open + 1);
        words.push_back(text);
    }
    EXPECT_THAT(words, ElementsAre("0 +3", testing::_, "4分40秒 -1分", "10% +5%", "2", "7"));
}

TEST_F(BuildingWordsTest, TheMenuOffersWhatTheBuildingCanDo) {
    using enum ui::mainscene::function_pop::Action;
    using ui::mainscene::function_pop::actionsOf;
    // LevelUp is gone at level 25. An upgrade puts SpeedUp in its place and shuts kind 1, while
    // kind 14 can still be entered. Research also brings SpeedUp, without shutting the building.
    EXPECT_THAT(actionsOf({.kind = 1, .level = 3}), ElementsAre(Info, LevelUp, Enter));
    EXPECT_THAT(actionsOf({.kind = 1, .level = 25}), ElementsAre(Info, Enter));
    EXPECT_THAT(actionsOf({.kind = 1, .level = 3, .upgrading = true}), ElementsAre(Info, SpeedUp));
    EXPECT_THAT(actionsOf({.kind = 14, .level = 3, .upgrading = true}), ElementsAre(Info, SpeedUp, Enter));
    EXPECT_THAT(actionsOf({.kind = 3, .level = 3, .researching = true}), ElementsAre(Info, SpeedUp, Enter));
    EXPECT_THAT(actionsOf({.kind = 15, .level = 1}), ElementsAre(Info, Enter));
    EXPECT_THAT(actionsOf({.kind = 16, .upgrading = true}), SizeIs(4));
}

// --- the overview of all bonuses

using ui::effect_list::Line;

// Leaves out the lines that split a bonus by origin, so that the count below is one of bonuses.
std::vector<Line> mainLines(std::vector<Line> lines) {
    std::erase_if(lines, [](const Line& line) { return !line.isMain; });
    return lines;
}

TEST_F(BuildingWordsTest, TheOverviewListsWhatThePlayerHasNothingOf) {
    const auto economy = mainLines(ui::effect_list::economyLines(json("[]"), 0));
    const auto combat = mainLines(ui::effect_list::combatLines(json("[]"), 0));
    EXPECT_THAT(economy, SizeIs(14));
    EXPECT_THAT(combat, SizeIs(14));
    // A bonus the player lacks keeps its line, and a zero is written without a plus.
    EXPECT_THAT(economy, Each(Field(&Line::value, "0%")));
    EXPECT_THAT(combat, Each(Field(&Line::value, "0%")));
}

TEST_F(BuildingWordsTest, BonusesOfAllKindsCountForEachOne) {
    // All gathering twice from one origin, gathering of food from another, and production of all: not
    // counted.
    const Value bonuses = json(
        "[[11,4,70,0,5,-1,2], [11,4,70,0,3,-1,2], [11,4,35,0,1,-1,9], [11,2,71,0,8,-1,2],"
        " [11,1,51,0,4,-1,1], [11,1,51,2,6,-1,3]]");
    const auto economy = ui::effect_list::economyLines(bonuses, 0);
    const auto food = std::ranges::find(economy, "仙果采集速度", &Line::title);
    ASSERT_NE(food, economy.end());
    // 5 and 3 from origin 2 and 1 from origin 9 make 9. The lines behind it split the sum by
    // origin, so the two entries of origin 2 are joined to 8.
    EXPECT_EQ(food->value, "+9%");
    EXPECT_EQ(food[1], (Line{.isMain = false, .title = "修炼心法", .value = "+8%"}));
    EXPECT_EQ(food[2].value, "+1%");
    // The production bonus of 8 has origin 2 as well; counted in with the gathering it would turn
    // that line into 16.
    EXPECT_THAT(economy, testing::Not(Contains(Field(&Line::value, "+16%"))));
    std::vector<std::string> attack;
    for (const Line& line : ui::effect_list::combatLines(bonuses, 0))
        if (line.title.ends_with("攻击")) attack.push_back(line.value);
    // The 4 with a 0 in fourth place goes to every one of the four kinds; the 6 belongs to the
    // second alone and makes it 10.
    EXPECT_THAT(attack, ElementsAre("4%", "10%", "4%", "4%"));
}

TEST_F(BuildingWordsTest, PrivilegesReduceCosts) {
    const auto lines = ui::effect_list::economyLines(json("[]"), 2);
    // The second argument is 2 here and brings a last line for the privilege. It is marked as a
    // reduction, since its minus is a gain for the player.
    EXPECT_EQ(lines.back(), (Line{.isMain = false, .title = "特权", .value = "-5%", .isReduction = true}));
}

// --- the workshop

TEST_F(BuildingWordsTest, AProductionThatIsOverMovesToTheDoneOnes) {
    // The second argument of readWorkshop is the present time. At 980 the 20 seconds up to 1000
    // are still to run; at 1001 the production counts as done beside the one already there, though
    // the record itself has not changed.
    const Value material = json(
        R"({"lefttime": 20, "endtime": 1000, "seq": [{"config_id": "1601", "num": 3, "time": 60}],
            "done": [{"config_id": "1602"}]})");
    const auto running = ui::building::readWorkshop(material, 980);
    ASSERT_TRUE(running.running);
    EXPECT_THAT(running.running->name, testing::EndsWith("x3"));
    EXPECT_THAT(running.done, SizeIs(1));
    const auto over = ui::building::readWorkshop(material, 1001);
    EXPECT_FALSE(over.running);
    EXPECT_THAT(over.done, SizeIs(2));
}

TEST_F(BuildingWordsTest, TheNextProductionBeginsWhereTheLastOneEnded) {
    const Value material = json(
        R"({"lefttime": 20, "endtime": 1000, "seq": [{"config_id": "1601", "time": 60},
            {"config_id": "1602", "time": 90}, {"config_id": "1603", "time": 30}]})");
    // The first ended at 1000, so the second runs from there to 1090, not from the 1004 at which
    // it is read. At 1100 it is over too, and the third runs until 1120, which leaves two done.
    const auto workshop = ui::building::readWorkshop(material, 1004);
    EXPECT_THAT(workshop.done, SizeIs(1));
    ASSERT_TRUE(workshop.running);
    EXPECT_EQ(workshop.running->endtime, 1090);
    EXPECT_EQ(workshop.running->totaltime, 90);
    EXPECT_THAT(ui::building::readWorkshop(material, 1100).done, SizeIs(2)) << "after a long pause";
}

}  // namespace
}  // namespace app
