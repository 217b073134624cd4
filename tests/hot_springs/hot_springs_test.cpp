// The hot spring as the player uses it: four of the characters of "early" are tired.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/rules/hot_spring.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/home/view.h"
#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/town/hot_spring.h"
#include "tools/drive/in_town.h"

using app::rules::Goods;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;

namespace {

// BATHER is built from TIRED, so TIRED has to come first in this declaration.
const std::string TIRED = "30003", BATHER = "hot_springs/bather_" + TIRED;
// Counted from 0, as the paths of list rows are: 2 becomes "#2", the third row.
constexpr int THIRD = 2;  // where it stands among those who wait

// Most tests start with bathe(), which goes through chooseBath() and the treatment window. They
// then compare what the client shows with its own data or with the server's world.
class HotSprings : public drive::InTown {
  protected:
    HotSprings() : InTown({.pause = 0.8}) { enterTown(); }

    void drag(const std::string& from, const std::string& to) {
        client.engine().drag(client.middleOf(from), client.middleOf(to), 0.3);
        client.wait(0.8);
    }
    // ASSERT_TRUE returns from the function it stands in, so this helper has to return void.
    void chooseBath() {
        client.open("hot_springs");
        client.wait(0.5);
        drag("hot_springs/list_waiting/#" + std::to_string(THIRD) + "/progress", "hot_springs/node_rolebase");
        ASSERT_TRUE(client.isOpen("hot_springs.treat"));
    }
    // Into the water, for so much of its vigour.
    void bathe(const char* points) {
        chooseBath();
        client.type("hot_springs.treat/input_value", points);
        tap("hot_springs.treat/btn_treat");
    }
    // Baths take less time for so many seconds.
    void bonusFor(int seconds) {
        // Looks the effect up by what it changes, so the test needs no number of its own. The
        // table must hold an entry for BathSeconds, as the result is dereferenced at once.
        const int faster = std::ranges::find(app::rules::BONUS_KINDS, dev::Measure::BathSeconds,
                                             &app::rules::BonusKind::measure)
                               ->effect;
        dev::startBonus(world(), *world().playerNamed("青崖"), Value::list({11, 2, faster, 0, 80, seconds}),
                        {});
    }
    // Reads the client's copy of the character, not the server's, and fetches it afresh on each
    // call so that later changes show.
    static const Value& character() { return app::game_data->player->getCardByID(TIRED); }
    static double vigour() { return character()["propertys"_k].num("fatigueVule"_k); }
};

TEST_F(HotSprings, ATiredCharacterBathesUntilSomebodyFetchesIt) {
    const double before = vigour();
    bathe("10");
    EXPECT_EQ(client.text("hot_springs/lb_count"), "1/4");
    EXPECT_EQ(character().integer("status"_k), 3);
    EXPECT_TRUE(client.has(BATHER + "/progress"));
    // Ten points are done within these ten seconds, yet the bather stays in the water as done
    // until it is tapped.
    client.wait(10);
    EXPECT_TRUE(client.has(BATHER + "/done"));
    tap(BATHER + "/done");
    ASSERT_TRUE(client.isOpen("hot_springs.reward"));
    // The points are already in the client's data while the reward window is still open.
    EXPECT_EQ(vigour(), before + 10);
    client.engine().tap({600, 300});
    client.wait(0.8);
    EXPECT_EQ(client.text("hot_springs/lb_count"), "0/4");
    EXPECT_EQ(character().integer("status"_k), 0);
}

TEST_F(HotSprings, ABathGivesWhatTheTreatmentNamed) {
    // So many points keep the bath running through all the waits below.
    bathe("900");
    tap(BATHER);
    // A lambda, because the label is read twice: what is missing has to shrink while the window
    // stays open.
    const auto missing = [this] { return Value(client.text("hot_springs.treat/lb_missing")).num(); };
    const double before = missing();
    client.wait(20);
    EXPECT_LT(missing(), before);
}

TEST_F(HotSprings, ABathGoesOnAsItBeganWhenABonusEnds) {
    bonusFor(60);
    bathe("900");
    // The bonus of 60 seconds runs out here with the bath still going.
    client.wait(70);
    tap(BATHER);
    client.wait(60);
    // The server's own record is the measure. A client that worked out the pace anew without the
    // bonus would drift from it during the last minute, while 5 points leave room for the moment
    // between the two readings.
    const Value now = dev::batherRecord(world(), *world().playerNamed("青崖"), TIRED);
    EXPECT_NEAR(Value(client.text("hot_springs.treat/lb_missing")).num(),
                now.num("fatigue_max") - now.num("fatigue_value"), 5);
}

TEST_F(HotSprings, ADearerPriceThanTheConfirmedOneIsNotTaken) {
    dev::Player& player = *world().playerNamed("青崖");
    const Value& crystal = player.status["res"]["crystal"];
    // Copies of a Value share their content, so setting the amount on this temporary changes the
    // player's own status, and crystal sees it.
    Value(player.status["res"]).set("crystal", 100000);
    bonusFor(60);
    chooseBath();
    tap("hot_springs.treat/btn_now");
    // The question was asked at the price with the bonus. Once the bonus has ended, the bath takes
    // longer and costs more than the player agreed to, so the first confirmation takes nothing.
    // The second round asks at the new price and pays.
    client.server().skip(100);  // the bonus ends
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(crystal.num(), 100000);
    tap("hot_springs.treat/btn_now");
    tap("common.game_tips/btn_confirm");
    EXPECT_LT(crystal.num(), 100000);
}

TEST_F(HotSprings, SpeedUpsShortenABath) {
    bathe("900");
    tap(BATHER);
    tap("hot_springs.treat/btn_treat");
    ASSERT_TRUE(client.isOpen("hot_springs.speedup"));
    // One use leaves some of the bath, so the window stays for more. The next use ends the bath,
    // which closes this window and the treatment window under it.
    tap("hot_springs.speedup/list_materials/#0/btn_use");
    ASSERT_TRUE(client.isOpen("hot_springs.speedup"));
    tap("hot_springs.speedup/list_materials/#0/btn_use", 2);
    EXPECT_FALSE(client.isOpen("hot_springs.speedup"));
    EXPECT_FALSE(client.isOpen("hot_springs.treat"));
    EXPECT_TRUE(client.has(BATHER + "/done"));
}

TEST_F(HotSprings, WindowsAboutABathFollowTheAlliesHelp) {
    bathe("900");
    tap(BATHER);
    tap("hot_springs.treat/btn_treat");
    dev::Player& player = *world().playerNamed("青崖");
    const auto price = [this] {
        return Value(client.text("hot_springs.treat/btn_now/pfb_cost/title")).num();
    };
    // Shortens the bath on the server first and then tells the client that its build_list has
    // changed, so that what the client learns is already the shorter time.
    const auto help = [&](double seconds) {
        dev::hastenBaths(world(), player, seconds);
        world().push(player, "Command__sync_data__s2c", Value::map({{"cmd", "build_list"}}));
        client.wait(1);
    };
    // Reads a clock by fixed places, two digits each at 0, 3 and 6: "01:02:03" gives 3600 + 120 +
    // 3 = 3723.
    const auto seconds = [](const std::string& clock) {
        return Value(clock.substr(0, 2)).num() * 3600 + Value(clock.substr(3, 2)).num() * 60 +
               Value(clock.substr(6, 2)).num();
    };
    // Both are taken before any help, as the later checks compare with them.
    const double left = dev::bathLeft(world(), player, TIRED), before = price();
    help(left / 2);
    // Both open windows have to follow. The 3 seconds allow for the time that passes during the
    // waits.
    EXPECT_NEAR(seconds(client.text("hot_springs.treat/prog_time/title")), left / 2, 3);
    EXPECT_NEAR(seconds(client.text("hot_springs.speedup/loader_progress/title")), left / 2, 3);
    EXPECT_LT(price(), before) << "less is left to pay for";
    // More than what remains after the first help, so the bath ends at once.
    help(left);
    EXPECT_FALSE(client.isOpen("hot_springs.speedup"));
    EXPECT_FALSE(client.isOpen("hot_springs.treat"));
    EXPECT_TRUE(client.has(BATHER + "/done"));
}

TEST_F(HotSprings, APlaceInTheWaterIsKept) {
    bathe("900");
    const eng::Vec2 from = client.middleOf(BATHER);
    client.engine().drag(from, {from.x + 200, from.y}, 0.3);
    client.wait(0.5);
    // Read again after the release, since the spring may settle the bather elsewhere than the
    // pointer let go.
    const eng::Vec2 to = client.middleOf(BATHER);
    EXPECT_GT(to.x, from.x + 150);
    // Leaving and opening the window builds the check that the place outlives it.
    tap("hot_springs/btn_back");
    client.open("hot_springs");
    client.wait(0.5);
    EXPECT_NEAR(client.middleOf(BATHER).x, to.x, 1);
    // Let go at a height of 20, the bather has to end up beyond 300, back in the water.
    client.engine().drag(to, {to.x, 20}, 0.3);
    client.wait(0.5);
    EXPECT_GT(client.middleOf(BATHER).y, 300) << "nobody sits on the shore";
}

TEST_F(HotSprings, WhatIsMissingIsOfferedBeforeTheBath) {
    dev::Player& player = *world().playerNamed("青崖");
    // res shares its content with the player's status, so this leaves the player on the server
    // with 100 food.
    Value res = player.status["res"];
    res.set("food", 100);
    bathe("900");
    EXPECT_TRUE(client.isOpen("supplement"));
    EXPECT_EQ(character().integer("status"_k), 0);
}

TEST_F(HotSprings, TheHomeFetchesThoseWhoAreDone) {
    bathe("5");
    tap("hot_springs/btn_back");
    tap("widget/btn_go_home", 5);
    const auto& home = dynamic_cast<app::ui::home::View&>(*app::rootController->find("home")->viewOf());
    const auto& spring = *home.panorama().building(6);
    ASSERT_TRUE(spring.asksForHelp()) << "its heart shows";
    // With build_list refused, no fresh list can take the heart away. It has to go by the fetching
    // alone.
    client.server().faults().add({.request = "build_list", .kind = dev::Fault::Kind::Refuse, .times = 9});
    tap("home/shu1/hit");
    EXPECT_TRUE(client.isOpen("hot_springs.reward"));
    client.engine().tap({600, 300});
    client.wait(0.8);
    EXPECT_FALSE(spring.asksForHelp());
}

// A newcomer with one character.
class FirstBath : public drive::InTown {
  protected:
    // The order matters: the character is given before the tutorial starts, and the tutorial is
    // switched on before the town opens. Step 3901 stands while the town opens; then the guide is
    // moved to 3906 and its window closed, so that the hot spring starts from there.
    FirstBath() {
        client.signIn("new", "new");
        dev::addCharacter(world(), *world().playerNamed("无名道友"), TIRED);
        app::game_switches().GUIDE_SKIP = false;
        app::game_guide_controller->setGuideId(39, 3901);
        client.open("mainscene");
        client.wait(1);
        app::game_guide_controller->setGuideId(39, 3906);  // tasks and the home have led here
        app::rootController->closeView("guide_pop");
    }
    // The switch is shared by the whole process, so it is put back for the tests that follow.
    ~FirstBath() override { app::game_switches().GUIDE_SKIP = true; }
    // Takes so much vigour away before the window opens: enter(90) leaves a tired character,
    // enter(0) a rested one.
    void enter(double tired) {
        dev::changeVigour(*world().playerNamed("无名道友"), TIRED, -tired);
        client.open("hot_springs");
        client.wait(1);
    }
    static int step() { return app::game_guide_controller->getGuideId(); }
};

TEST_F(FirstBath, IsLedFromTheShoreBackToTheTown) {
    enter(90);
    // At most ten touches, so a guide that stands still fails the check below instead of looping
    // without end.
    for (int touches = 0; step() < 3911 && touches < 10; ++touches) client.follow();
    EXPECT_EQ(step(), 3911) << "its time is over";
    // The first fetch is refused, and the guide has to offer the same touch again rather than move
    // on. The second follow() then gets the reward.
    client.server().faults().add({.request = "hotspring_complate", .kind = dev::Fault::Kind::Refuse});
    client.follow();
    EXPECT_FALSE(client.isOpen("hot_springs.reward"));
    ASSERT_TRUE(client.untilOpen("guide_pop")) << "it points there once more";
    client.wait(0.5);
    client.follow();
    ASSERT_TRUE(client.untilOpen("hot_springs.reward"));
    client.engine().tap({600, 300});
    client.wait(1.5);
    client.follow();
    EXPECT_TRUE(client.untilClosed("hot_springs"));
    // At least, because the tutorial may have gone further by now.
    EXPECT_GE(step(), 3914);
}

TEST_F(FirstBath, IsLeftOutWhereEverybodyIsRested) {
    enter(0);
    client.follow();
    EXPECT_TRUE(client.untilClosed("hot_springs"));
}

TEST(Treatment, IsDiscountedByThePoint) {
    const std::vector<Goods> costs{{1, 3, 45}, {1, 4, 1}};
    // Ten per cent off, rounded down for each good: 45 becomes 40 and 1 becomes 0.
    EXPECT_THAT(app::rules::pointCosts(costs, 10), ElementsAre(Goods{1, 3, 40}, Goods{1, 4, 0}));
    const auto owned = [](const Goods& cost) -> std::int64_t { return cost.id == 3 ? 99 : 0; };
    // 99 pays for two points at 40 each. The second good costs nothing now, so owning none of it
    // sets no limit.
    EXPECT_EQ(app::rules::affordablePoints(app::rules::pointCosts(costs, 10), owned), 2);
    // At the full price one piece of the second good is needed for each point and none is owned,
    // so not even one point can be had.
    EXPECT_EQ(app::rules::affordablePoints(costs, owned), 0);
}

}  // namespace
