// The activities and the lucky wheel, played through the client.
#include <gmock/gmock.h>

#include "app/rules/currencies.h"
#include "app/ui/activities/lucky_roll/wheel.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/town/buildings.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

using app::rules::CRYSTAL;
// POP is built from PAGE, so it must stay behind it.
const std::string HUB = "activities", PAGE = "activities.lucky_roll", POP = PAGE + "/acti_wheel_pop/";

class Activities : public drive::InTown {
  protected:
    Activities() : InTown({.below = PAGE + "/", .pause = 0.3}) {
        enterTown();
        // The server's record of the player; crystal() below reads the client's copy instead, and
        // the two can differ while an answer is under way.
        player = world().playerNamed("青崖");
    }
    void open() {
        client.open(HUB);
        // A failed ASSERT leaves only this helper; the test that called it runs on.
        ASSERT_TRUE(client.untilOpen(PAGE));
        client.wait(1.2);
    }
    std::string text(const std::string& name) { return client.text(PAGE + "/" + name); }
    void pay() {
        // Expects a draw to have been tapped just before: it waits for the question about the
        // price and confirms it.
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(0.5);
        client.tap("common.game_tips/btn_confirm");
        client.wait(0.5);
    }
    static std::int64_t crystal() { return app::game_data->player->countForType(1, CRYSTAL); }

    dev::Player* player = nullptr;
};

TEST_F(Activities, TheWheelIsFreeThenAtHalfThePriceThenDear) {
    client.tap("widget/pfb_r1/list_content/#0");
    ASSERT_TRUE(client.untilOpen(PAGE));
    client.wait(1.2);
    // Just under 72 hours are left, that is three days; the seconds are left out because they
    // depend on how long the start took. The tests below that skip time count on these three days.
    EXPECT_TRUE(text("lb_time").starts_with("71:59:")) << text("lb_time");
    EXPECT_EQ(text("lb_times"), "剩余次数：60");
    // Five draws at the full price of 800 make 4,000, and 10% off gives 3,600.
    EXPECT_EQ(text("btn_r/pfb_cost/title"), "3,600");
    EXPECT_EQ(text("btn_r/lb_zhekou"), "-10%");
    EXPECT_TRUE(client.has(PAGE + "/btn_l/title2"));
    EXPECT_FALSE(client.has(PAGE + "/btn_l/pfb_cost"));
    EXPECT_FALSE(client.has(PAGE + "/btn_l/lb_zhekou"));

    const std::int64_t before = crystal();
    tap("btn_l");
    EXPECT_FALSE(client.isOpen("common.rewards_pop")) << "the wheel turns first";
    closeRewards();
    // The first draw is free: the count falls from 60 to 59 and the crystal stays. Only then does
    // the button show a price, 400, half of 800.
    EXPECT_EQ(crystal(), before);
    EXPECT_EQ(text("lb_times"), "剩余次数：59");
    EXPECT_FALSE(client.has(PAGE + "/btn_l/title2"));
    EXPECT_EQ(text("btn_l/pfb_cost/title"), "400");
    EXPECT_TRUE(client.has(PAGE + "/btn_l/lb_zhekou"));

    tap("btn_l");
    // Checked before pay(), so a draw that charges without asking would show here.
    EXPECT_EQ(crystal(), before) << "where the free one was, crystal is not taken unasked";
    pay();
    tap("skip");
    closeRewards();
    EXPECT_EQ(crystal(), before - 400);
    // The half price holds for one draw; from the next on it is 800 and the discount label is
    // gone.
    EXPECT_EQ(text("btn_l/pfb_cost/title"), "800");
    EXPECT_FALSE(client.has(PAGE + "/btn_l/lb_zhekou"));
}

TEST_F(Activities, PointsOpenBoxes) {
    dev::give(world(), *player, dev::listOf(dev::Goods::Currency, CRYSTAL, 20000));
    open();
    // Counts draws, not taps: two taps of five draws each. At 3,600 a tap they need 7,200 crystal,
    // which the 20,000 given above cover.
    for (int draws = 0; draws < 10; draws += 5) {
        tap("btn_r");
        pay();
        tap("skip");
        closeRewards();
    }
    EXPECT_EQ(text("btn_more/title"), "0/5");
    tap("btn_more");
    const std::int64_t before = app::game_data->player->countItemForId("2604");
    // The second box asks for 25 points, which ten draws don't reach, so this tap must give
    // nothing. The first box is ready and gives five of item 2604.
    client.tap(POP + "btn_2");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("common.rewards_pop")) << "25 points";
    client.tap(POP + "btn_1");
    closeRewards();
    EXPECT_EQ(app::game_data->player->countItemForId("2604"), before + 5);
    EXPECT_EQ(text("btn_more/title"), "1/5");
    // The same box once more: a claimed one must not pay out twice.
    client.tap(POP + "btn_1");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("common.rewards_pop")) << "claimed";
    client.tap(POP + "btn_back");
    client.wait(0.5);
    EXPECT_FALSE(client.has(POP + "btn_1"));
}

TEST_F(Activities, WhatWasWonIsShownWhenThePageClosesWhileTheWheelTurns) {
    open();
    tap("btn_l");
    // Tapped while the wheel still turns, so the rewards have to appear although their page is
    // closing.
    client.tap(HUB + "/btn_back");
    closeRewards();
    EXPECT_FALSE(client.isOpen(PAGE));
    EXPECT_FALSE(client.isOpen(HUB));
}

TEST_F(Activities, ALowMainHallDrawsNothing) {
    dev::buildingOf(*player, 1).set("level", 7);
    // The level was changed in the server's data; signing in again lets the client start from it.
    client.signIn();
    open();
    tap("btn_l");
    client.wait(1);
    // Still 60, so the refused draw wasn't counted.
    EXPECT_EQ(text("lb_times"), "剩余次数：60");
    EXPECT_FALSE(client.has(PAGE + "/btn_l/title2")) << "nothing is offered that is refused";
}

TEST_F(Activities, AnEndedActivityLeavesTheHubOpenWithoutIt) {
    open();
    client.tap(HUB + "/btn_back");
    ASSERT_TRUE(client.untilClosed(HUB));
    // Eight seconds short of the three days, less what has passed since the start: the wheel still
    // runs when the page opens and ends while it is shown.
    world().time.skip(3 * 86400 - 8.0);
    client.signIn();
    open();
    ASSERT_TRUE(client.untilClosed(PAGE));
    EXPECT_TRUE(client.isOpen(HUB));
    EXPECT_FALSE(client.has(HUB + "/list_btns/#0"));
    client.tap(HUB + "/btn_back");
    EXPECT_TRUE(client.untilClosed(HUB));
    // Opened afresh with no activity running, which must work as well as staying open when the
    // last one ends.
    client.open(HUB);
    client.wait(1);
    EXPECT_TRUE(client.isOpen(HUB)) << "also while none runs";
}

TEST_F(Activities, AWheelThatEndedWhileTheLineWasDownDoesNotStay) {
    open();
    client.server().faults().add({.request = "lucky_gacha_get_once_open", .kind = dev::Fault::Kind::Cut});
    tap("btn_l");
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    // The time jumps past the end while the question about the cut request is open, so confirming
    // it asks for a wheel that is already over.
    client.server().skip(3 * 86400 + 5.0);
    client.tap("common.game_tips/btn_confirm");
    EXPECT_TRUE(client.untilClosed(PAGE));
    EXPECT_TRUE(client.isOpen(HUB));
    client.wait(1);
    client.takeReports();  // of the refusal
}

TEST_F(Activities, AFreeDrawWhoseAnswerWasLostTakesNoCrystalUnasked) {
    open();
    const std::int64_t before = crystal();
    client.server().answerLate(4);
    client.server().faults().add({.request = "lucky_gacha_get_once_open", .kind = dev::Fault::Kind::Cut});
    // Three more cuts on another request keep the client from learning soon that its free draw has
    // been used.
    client.server().faults().add({.request = "card_open", .kind = dev::Fault::Kind::Cut, .times = 3});
    tap("btn_l");
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    client.wait(0.5);
    client.tap("common.game_tips/btn_cancel");
    // Taps on as an impatient player would, up to 50 times a second apart, until the button shows
    // a price. The page may be closed in between, so it is looked for before each tap.
    for (int taps = 0; taps < 50 && !client.has(PAGE + "/btn_l/pfb_cost"); ++taps) {
        if (client.isOpen(PAGE)) client.engine().tap(client.middleOf(PAGE + "/btn_l"));
        client.wait(1);
    }
    EXPECT_TRUE(client.has(PAGE + "/btn_l/pfb_cost"));
    // Read from the server's record, where a charge would show even if the client never heard of
    // it.
    EXPECT_EQ(player->status["res"].integer("crystal"), before);
    client.takeReports();  // of the lost answer
}

TEST_F(Activities, AWheelIsReadFromWhatTheServerLeavesOut) {
    using app::ui::activities::lucky_roll::PointBox;
    using app::ui::activities::lucky_roll::Wheel;
    // An empty answer must still give a usable wheel: no free draw, pool 4001 and the half price.
    const Wheel bare = Wheel::read(Value::map());
    EXPECT_FALSE(bare.free);
    EXPECT_EQ(bare.pool, "4001");
    EXPECT_EQ(bare.one.off, "-50%");

    const Wheel wheel =
        Wheel::read(Value::map({{"total_points", 50}, {"box_list", Value::list({10, 25})}, {"dis_time", 0}}));
    // A dis_time of 0 means no discount is left, so one draw costs the full 800; the bare wheel
    // above, without that field, still has its -50%.
    EXPECT_EQ(wheel.one.cost.count, 800);
    std::vector<PointBox::State> states;
    for (const PointBox& box : wheel.boxes) states.push_back(box.state);
    using enum PointBox::State;
    // 10 and 25 are in box_list and thus claimed; 50 points make the third box ready and don't
    // reach the last two.
    EXPECT_THAT(states, testing::ElementsAre(Claimed, Claimed, Ready, Far, Far));

    // A round the client doesn't know gives an empty pool and no slots instead of the default
    // pool.
    const Wheel unknown = Wheel::read(Value::map({{"round_id", 99}}));
    EXPECT_EQ(unknown.pool, "");
    EXPECT_THAT(unknown.slots, IsEmpty());
}

}  // namespace
