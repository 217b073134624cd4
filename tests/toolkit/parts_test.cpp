// Prices, flags, names and effects that the shared toolkit makes.
#include "app/config_utils/crystal_cost.h"
#include "app/config_utils/effect_lines.h"
#include "app/config_utils/row_names.h"
#include "app/rules/discount.h"
#include "app/ui/guild_flag.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/ui/ui_elements.h"
#include "app/ui/ui_scale.h"
#include "engine/codec/json.h"
#include "engine/scene/sprite.h"
#include "tests/toolkit/toolkit.h"

using namespace app;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

TEST(Discount, IsExactForEveryPrice) {
    // Integer division rounds down: 99 at 43 percent is 4257 / 100, so 42. A factor such as 0.43
    // has no exact double, and a product cut off just below a whole number would be one too low.
    for (std::int64_t percent : {20, 22, 40, 42, 43, 50, 67, 70, 90})
        for (std::int64_t full = 0; full < 20000; ++full)
            ASSERT_EQ(rules::discountedPrice(full, static_cast<double>(percent) / 100), full * percent / 100);
    // The label tells what is taken off, not what is left to pay: 0.43 of the price remains, so 57
    // percent goes.
    EXPECT_EQ(rules::discountLabel(0.43), "-57%");
    EXPECT_EQ(rules::discountLabel(0.9), "-10%");
}

TEST(PackPlan, CoversTheNeedFromTheLargestPackDown) {
    // 60000 takes the 50000 for 110 and the 10000 for 25, 135 together; the equally large pack for
    // 120 loses to the cheaper one. 12000 takes two small packs, 50, and 54000 rounds its last
    // 4000 up to one more. The pack that holds 0 must not be chosen, as it covers nothing.
    const std::vector<rules::Pack> packs = {{1, 10000, 25}, {2, 50000, 110}, {3, 50000, 120}, {4, 0, 1}};
    auto price = [&](std::int64_t need) { return rules::priceOf(rules::planPacks(packs, need)); };
    EXPECT_EQ(price(60000), 135);
    EXPECT_EQ(price(12000), 50);
    EXPECT_EQ(price(54000), 135);
    // No need, a negative need and an empty list of packs all give a plan that costs nothing.
    EXPECT_EQ(price(0), 0);
    EXPECT_EQ(price(-5), 0);
    EXPECT_EQ(rules::priceOf(rules::planPacks({}, 100)), 0);
}

TEST(UiScale, FollowsItsSteps) {
    EXPECT_FLOAT_EQ(getResolutionSize(), 0.7f);
    // The quotient 1100 / 1334 would be about 0.82, so 0.84 is a step of its own. At 1200 the
    // quotient itself counts, about 0.9, and 1500 is held at 1.
    EXPECT_FLOAT_EQ(getResolutionSize(1100), 0.84f);
    EXPECT_FLOAT_EQ(getResolutionSize(1200), 1200.f / 1334);
    EXPECT_FLOAT_EQ(getResolutionSize(1500), 1);
}

class Parts : public Toolkit {};

TEST_F(Parts, CrystalPaysForPacksItemsAndTime) {
    EXPECT_EQ(commonCalcCrystal({}), 0);
    // The third number is what is missing. 60000 costs 135, as in the pack plan above, and an
    // entry with -1 adds nothing to the sum.
    EXPECT_EQ(commonCalcCrystal({{1, 3, 60000}}), 135);
    EXPECT_EQ(commonCalcCrystal({{1, 3, -1}, {1, 13, 500}}), 0);  // not missing, not on sale
    EXPECT_EQ(commonCalcCrystal({{2, 2901, 3}, {2, 2901, 0}, {2, 101, 5}}), 900);
    // One past 3600 has to cost more, so a small remainder is covered by the plan and not rounded
    // away.
    const auto whole = commonCalcOptimumTime(3600), more = commonCalcOptimumTime(3601);
    EXPECT_GT(rules::priceOf(more), rules::priceOf(whole));
}

TEST_F(Parts, AFlagNamesNoFileThatItsCodeChooses) {
    struct Case {
        const char* code;
        const char* ground;
        const char* emblem;
    };
    // The number before the underscore picks the ground, padded to two digits, and the one behind
    // it the emblem. An empty code gives the first of both. A code without its second half, or
    // with a path, a format or a sign in it, gives the fixed pair of ground 13 and the monster, so
    // none of its text gets into a file name.
    for (const Case& each :
         {Case{"7_3", "mine_guild_flag_bg_07", "mine_alliance_icon_3"},
          Case{"", "mine_guild_flag_bg_01", "mine_alliance_icon_1"},
          Case{"5", "mine_guild_flag_bg_13", "mine_alliance_icon_monster"},
          Case{"1_../../fonts/faces", "mine_guild_flag_bg_13", "mine_alliance_icon_monster"},
          Case{"%s%n_2", "mine_guild_flag_bg_13", "mine_alliance_icon_monster"},
          Case{"-1_2", "mine_guild_flag_bg_13", "mine_alliance_icon_monster"}}) {
        auto flag = getFlagNode(each.code);
        auto picture = [&](const char* part) {
            return std::dynamic_pointer_cast<eng::Sprite>(flag->child(part))->image();
        };
        // Asks a second sprite, made from the expected path, for its image, so both sides of the
        // comparison come from the same call.
        auto file = [](const std::string& path) { return eng::Sprite(path).image(); };
        EXPECT_EQ(picture("FlagBg"), file("res/textures/mine/" + std::string(each.ground) + ".png"))
            << each.code;
        EXPECT_EQ(picture("GuildIcon"), file("res/icon/" + std::string(each.emblem) + ".png")) << each.code;
    }
}

TEST_F(Parts, EffectsReadAsWords) {
    // Four effects leave two lines, for the first and the second; the one with 9999 and the one
    // with 50 followed by 0 are dropped. The addition is three tenths of the value in both: 3%
    // beside 10%, and -1.5 beside -5.
    auto lines = getBuffEffectList(
        *eng::parseJson("[[11,1,50,4,10,-1],[11,1,1,0,-5,-1],[11,1,9999,0,1,-1],[11,1,50,0,1,-1]]"));
    ASSERT_EQ(lines.size(), 2);
    EXPECT_THAT(lines[0].name, testing::StartsWith("人族"));
    EXPECT_EQ(lines[0].value_desc + " " + lines[0].addition_value_desc, "+10% 3%");
    EXPECT_EQ(lines[1].value_desc + " " + lines[1].addition_value_desc, "-5 -1.5");
}

TEST_F(Parts, NamesOfRanksAndAreas) {
    // A second argument of 0 reads like 1, while a rank of 5 has no name and gives an empty text.
    EXPECT_EQ(getStratumName(3, 0), getStratumName(3, 1));
    EXPECT_NE(getStratumName(3, 1), "");
    EXPECT_EQ(getStratumName(5, 1), "");
    EXPECT_EQ(getAreaName(1, ""), "不周山");
    // 99 names no area, so the block in the second argument decides; text that is no block leaves
    // the name empty.
    EXPECT_EQ(getAreaName(99, "24-19"), "不周山");
    EXPECT_EQ(getAreaName(99, "no-block"), "");
}

TEST_F(Parts, APressedNodeSpringsBackAndOnlyAWholeTapCounts) {
    auto node = show(eng::make<eng::Component>());
    node->setSize(100, 100);
    node->setScale(0.8f);
    int pressed = 0;
    addButtonTouchEffect(node, [&](eng::Node&) { ++pressed; });
    // The point lies 40 from the node's position on both axes, half of its size of 100 at scale
    // 0.8.
    driver.press({640, 340});
    driver.wait(0.2);
    EXPECT_FLOAT_EQ(node->scale().x, 0.7f);
    driver.release();
    driver.wait(0.5);
    // It returns to the 0.8 that it had before the press, not to 1, and its tint goes back to the
    // default as well.
    EXPECT_FLOAT_EQ(node->scale().x, 0.8f);
    EXPECT_EQ(pressed, 1);
    EXPECT_EQ(node->tint(), eng::Color{});
}

TEST_F(Parts, AnimationsAreFoundAndGoByThemselves) {
    EXPECT_TRUE(createAnim("bagbut"));
    auto missing = createAnim("no_such_thing");
    EXPECT_FALSE(missing);
    EXPECT_THAT(words(*layer(ui_const::Layer_INFO)), HasSubstr("Error:jsonPath:res/anim/no_such_thing.json"));
    // The report has to be taken here, because the fixture's destructor fails a test that leaves
    // one behind. For the same reason the createAnimation call below must fail without a report.
    EXPECT_THAT(driver.takeReports(), ElementsAre(HasSubstr("no_such_thing"))) << "tests hear of it, too";
    EXPECT_FALSE(createAnimation("no_such_thing"));
    EXPECT_TRUE(createWaitAnimation("20001"));

    // It plays once and removes itself. The test keeps its own reference, so it can still ask the
    // node whether it was disposed of.
    auto once =
        createAnimation("effect_uifanzhuan",
                        {.action = "action1", .loop = false, .folder = "anim_effect", .removeSelf = true});
    layer(0)->add(once);
    driver.wait(3);
    EXPECT_TRUE(once->disposed());
}

TEST_F(Parts, TheSideMenuCountsFromOneAndStripsLeadToMore) {
    auto menu = show("common_menu", 20, 20);
    int clicked = 0;
    // The list is set up twice to show that the second handler replaces the first. Row 2 is the
    // third and reports 3; with both handlers at work the sum would be 6.
    for (int i = 0; i < 2; ++i)
        setCommonMenuList(*menu, {.menu = {"a", "b", "c"}, .onClickItem = [&](int row) { clicked += row; }});
    driver.step();
    tap(*menu->get<eng::List>("list_menu")->row(2));
    EXPECT_EQ(clicked, 3);

    // 250000 is written as 25万, since 万 stands for 10000. The status holds no amount for the other
    // currency, which shows as 0 and still gets its place in the strip.
    game_data->setUserStatus(Value::map({{"res", Value::map({{"food", 250000}})}}));
    auto strip = show("common_currency_list");
    setCurrencyGroup(*strip, {3, 7});
    driver.step();
    EXPECT_EQ(words(*strip), "25万|0|");
    EXPECT_EQ(strip->width(), 300);
    tap(*strip->get<eng::List>("list_currency")->row(1));
    EXPECT_TRUE(rootController->find("supplement"));
}

}  // namespace
