// Summoning, from the pool to what comes out of it.
#include <gmock/gmock.h>

#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/tasks.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;
using testing::StartsWith;

namespace {

// Plays summoning through the client, from the pool window over the scroll that wants a stroke to
// the result window, and compares what is shown with tickets, crystal and characters. enter()
// prepares the player and opens the pools, drawTalisman() makes the stroke, and watchReveal()
// waits out the reveal, in that order. Opening gacha.result is itself what draws, so some tests
// open it directly, and draws repeated from there need no new stroke. Faults have to be set before
// the step that sends package_open_card.
const char* const TICKET = "2901";

// "early" has 6 tickets of the first pool, and its free draws are there.
class Summon : public drive::InTown {
  protected:
    // Signs in by itself, also when the test has already done so to change the player. Extra
    // tickets are given on the server before the town is entered.
    void enter(int moreTickets = 0) {
        client.signIn();
        dev::give(world(), *world().playerNamed("青崖"), dev::listOf(dev::Goods::Item, TICKET, moreTickets));
        enterTown();
        client.open("gacha");
        client.wait(1);
    }
    // The switches outlive a test, and one test turns GUIDE_SKIP off. Restoring it here works even
    // when that test stops at a failed assertion.
    ~Summon() override { app::game_switches().GUIDE_SKIP = true; }

    void drawTalisman() {
        ASSERT_TRUE(client.untilOpen("gacha.write"));
        client.wait(1);
        client.engine().drag({500, 300}, {800, 450}, 0.5);
        ASSERT_TRUE(client.untilOpen("gacha.result"));
        EXPECT_TRUE(client.untilClosed("gacha.write"));
    }
    // New characters are greeted on the way.
    void watchReveal() {
        // The result's buttons mark the end of the reveal. Up to 60 rounds of 0.5 allow 30 seconds
        // of waiting; if the buttons are already there, it returns at once, so a new draw must
        // have hidden them before the call.
        for (int i = 0; i < 60 && !client.has("gacha.result/btn_one"); ++i) {
            if (client.isOpen("gacha.result.card")) client.engine().tap({667, 700});
            client.wait(0.5);
        }
        EXPECT_TRUE(client.has("gacha.result/btn_one"));
    }
    int rewards() {
        return std::dynamic_pointer_cast<eng::List>(client.widget("gacha.result/list_rewards"))->count();
    }
    // The client's count, which shows that the answer to a draw has been taken in, not just that
    // the server charged for it.
    static std::int64_t tickets() { return app::game_data->player->countItemForId(TICKET); }
};

TEST_F(Summon, AFreeDrawCostsOneStroke) {
    enter();
    const std::int64_t before = tickets();
    EXPECT_EQ(client.text("gacha/btn_one/title"), "免费绘制");
    tap("gacha/btn_one");
    drawTalisman();
    watchReveal();
    EXPECT_EQ(rewards(), 1);
    EXPECT_EQ(tickets(), before);
    tap("gacha.result/btn_confirm");
    // The prefix matches anything from 00:04:00 to 00:04:59, so the time spent on the reveal
    // doesn't upset the check.
    EXPECT_THAT(client.text("gacha/list_pools/#0/title"), StartsWith("00:04:")) << "the next free one";
    EXPECT_EQ(client.text("gacha/btn_one/title"), "绘制一次");
}

TEST_F(Summon, TheFreeDrawIsGoneAlsoForWhoLeavesBeforeTheAnswer) {
    enter();
    tap("gacha/btn_one");
    // Set while the scroll is open, before the stroke leads to the request.
    client.server().faults().add(
        {.request = "package_open_card", .kind = dev::Fault::Kind::Slow, .value = 4});
    drawTalisman();
    client.wait(2.5);  // the wait overlay lets touches through
    client.engine().tap({100, 700});
    EXPECT_TRUE(client.untilClosed("gacha.result"));
    // Gives the delayed answer time to arrive after its window has closed; the pool window must
    // still learn that the free draw is used.
    client.wait(4);
    EXPECT_EQ(client.text("gacha/btn_one/title"), "绘制一次");
}

TEST_F(Summon, NothingIsSpentWithoutAStroke) {
    enter();
    tap("gacha/btn_one", 1);
    client.engine().tap({100, 700});  // beside the paper
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("gacha.write"));
    // Opened anew because the touch beside the paper closed it; Escape is a second way out, and
    // neither uses up the free draw.
    tap("gacha/btn_one", 1);
    client.engine().key(eng::EditKey::Escape);
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("gacha.write"));
    EXPECT_EQ(client.text("gacha/btn_one/title"), "免费绘制");
    tap("gacha/btn_back");
    EXPECT_FALSE(client.isOpen("gacha"));
}

TEST_F(Summon, AllTicketsAreDrawnAtOnceAndMoreCostsCrystal) {
    enter(6);
    EXPECT_FALSE(client.has("gacha/btn_all")) << "a free draw goes first";
    tap("gacha/btn_one");
    drawTalisman();
    watchReveal();
    // The free draw took no ticket, so the 6 from the start and 6 more are all left: 12 rewards
    // and no tickets.
    tap("gacha.result/btn_all");
    tap("common.game_tips/btn_confirm");
    watchReveal();
    EXPECT_EQ(rewards(), 12);
    EXPECT_EQ(tickets(), 0);

    const std::int64_t crystal = app::game_data->player->countForType(1, 7);
    // Without tickets one draw costs 300 crystal and is confirmed first; a draw paid with a ticket
    // isn't asked about.
    tap("gacha.result/btn_one");
    tap("common.game_tips/btn_confirm");
    watchReveal();
    EXPECT_EQ(app::game_data->player->countForType(1, 7), crystal - 300);
}

TEST_F(Summon, WhoCannotPayIsLedToMoreInPlaceOfTheScroll) {
    client.signIn();
    dev::Player& player = *world().playerNamed("青崖");
    // 100 is below the 300 that a draw costs, and with the tickets erased neither way of paying is
    // left.
    Value(player.status["res"]).set("crystal", 100);
    player.packages.erase(TICKET);
    enter();
    tap("gacha/btn_one");
    drawTalisman();  // the free one
    watchReveal();
    tap("gacha.result/btn_confirm");
    tap("gacha/btn_one");
    EXPECT_TRUE(client.isOpen("supplement"));
    EXPECT_FALSE(client.isOpen("gacha.write"));
}

TEST_F(Summon, TheFirstWhoIsCalledIsTheCompanionOfTheTutorial) {
    client.signIn();
    dev::Player& player = *world().playerNamed("青崖");
    player.characters.erase("20003");
    enter();
    // Skips the pool window and the scroll; the window draws from the pool it is given.
    client.open("gacha.result", Value::map({{"poolID", "2001"}, {"gachaType", 1}}));
    ASSERT_TRUE(client.untilOpen("gacha.result.card"));
    EXPECT_TRUE(player.characters.has("20003"));
    client.engine().tap({667, 700});
    client.wait(1);
    EXPECT_EQ(client.text("gacha.result/list_rewards/#0/title"), "阿黎");
}

TEST_F(Summon, OneDrawIsSeenBeforeTheNextOne) {
    enter(30);
    tap("gacha/btn_one");
    drawTalisman();
    watchReveal();
    const std::int64_t before = tickets();
    client.server().faults().add(
        {.request = "package_open_card", .kind = dev::Fault::Kind::Slow, .value = 4});
    tap("gacha.result/btn_one", 2.5);  // the wait overlay has gone
    // While the answer is awaited neither button may be there, or a second draw could be started
    // on top of the first.
    EXPECT_FALSE(client.has("gacha.result/btn_one") || client.has("gacha.result/btn_all"));
    watchReveal();
    EXPECT_EQ(tickets(), before - 1);

    // After a refusal nothing is revealed, so the buttons have to come back by themselves.
    client.server().faults().add({.request = "package_open_card", .kind = dev::Fault::Kind::Refuse});
    tap("gacha.result/btn_one");
    EXPECT_TRUE(client.has("gacha.result/btn_one")) << "for another try";
}

TEST_F(Summon, ATouchOnTheScrollsEdgeIsNoStrokeAndKeepsItOpen) {
    enter();
    tap("gacha/btn_one", 1);
    // Unlike a touch at {100, 700}, which closes the scroll, this one is on it, but a tap isn't a
    // stroke.
    client.engine().tap({667, 172});
    client.wait(1.5);
    EXPECT_TRUE(client.isOpen("gacha.write"));
    EXPECT_FALSE(client.isOpen("gacha.result"));
}

TEST_F(Summon, TheTutorialLetsTheStrokeThrough) {
    enter();
    app::game_switches().GUIDE_SKIP = false;
    // Both the switch and the guide step are set before signing in again, so that the client
    // starts with them.
    world().playerNamed("青崖")->guide.set("guide_step", Value::map({{"20", 2005}}));
    client.signIn();
    tap("gacha/btn_one", 1);
    EXPECT_TRUE(client.isOpen("guide_pop"));
    drawTalisman();
}

// Of 200 draws many bring somebody whom the player has, or has just got.
TEST_F(Summon, WhoIsKnownSendsFragmentsAndEachNewCharacterComesOnce) {
    enter();
    dev::Player& player = *world().playerNamed("青崖");
    dev::give(world(), player, dev::listOf(dev::Goods::Item, "2902", 199));
    client.signIn();
    const std::size_t known = player.characters.size();
    client.open("gacha.result", Value::map({{"poolID", "2001"}, {"gachaType", 2}}));
    std::size_t greeted = 0;
    // Looks every 0.1, more often than watchReveal(), because here the cards are counted and not
    // just dismissed.
    for (int i = 0; i < 900 && !client.has("gacha.result/btn_one"); ++i) {
        client.wait(0.1);
        if (!client.isOpen("gacha.result.card")) continue;
        ++greeted;
        client.engine().tap({667, 700});
        // Waiting until the card has gone keeps it from being counted twice.
        EXPECT_TRUE(client.untilClosed("gacha.result.card"));
    }
    EXPECT_EQ(rewards(), 200);
    EXPECT_GT(greeted, 0u);
    // Fails if a known character is greeted as new, and also if a new one joins without a card or
    // gets two.
    EXPECT_EQ(player.characters.size(), known + greeted);
}

TEST_F(Summon, TheServerKeepsToConditionsAndTellsWhenTheNextFreeDrawComes) {
    enter();
    dev::Player& player = *world().playerNamed("青崖");
    EXPECT_NE(dev::api::package_open_card(world(), player, Value::map({{"config_id", "3001"}})).status, 0)
        << "its building is missing";
    const Value answer =
        dev::api::package_open_card(world(), player, Value::map({{"config_id", "2001"}})).data;
    // The server gives the time left in seconds: 46 hours are 165600.
    EXPECT_EQ(answer["free_status"]["2001"].integer("next_free_time"), 46 * 3600);
    // One after two calls, so the refused draw was not counted.
    EXPECT_EQ(player.part<dev::Tasks>().deeds[1052][""], 1);
    client.open("gacha");
    client.wait(2);
    // These draws went past the client, so the window is opened again to fetch the new state;
    // seconds later 46 hours read as 45:59.
    EXPECT_THAT(client.text("gacha/list_pools/#1/title"), StartsWith("45:59:"));
}

}  // namespace
