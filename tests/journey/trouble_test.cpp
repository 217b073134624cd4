// A server that misbehaves, and what the player sees of it.
#include <gmock/gmock.h>

#include "app/game.h"
#include "app/rules/refusals.h"
#include "app/services/network_wrap.h"
#include "app/services/push/connect_mgr.h"
#include "app/ui/game_tips.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/rewards.h"
#include "tools/drive/in_town.h"

using dev::Fault;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// Puts a signed-in client in its town before a server that fails in chosen ways. A test adds a
// fault for a request, sends it by ask() or sendRequest(), and watches the retry dialog, the
// overlay and the data on both sides. Faults differ in what the server has done: with Cut the
// order is carried out and its answer lost, with Drop it isn't. Several tests change the server's
// world directly, so that the client has to learn of it by a push or the next answer.
class Trouble : public drive::InTown {
  protected:
    Trouble() { enterTown(); }
    // The request belongs to no screen, so its failure is shown to the player. The name is noted
    // when the answer arrives, so `answered` tells which requests came through and how often.
    void ask(const char* api) {
        app::sendRequest(app::NOBODY,
                         std::make_shared<app::NetParams>(
                             api, app::Value(), [this, api](const app::Value&) { answered.push_back(api); }));
    }

    std::vector<std::string> answered;
};

TEST_F(Trouble, OneDialogSendsAllFailedRequestsAgain) {
    client.server().faults().add({.request = "build_list", .kind = Fault::Kind::Http, .value = 503});
    client.server().faults().add({.request = "team_list", .kind = Fault::Kind::Garbage});
    ask("build_list");
    ask("team_list");
    // Both requests fail, but there is one dialog, and it tells of the 503. Waiting alone repeats
    // nothing; the confirmation sends both.
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    EXPECT_THAT(client.text("common.game_tips/content"), testing::HasSubstr("503"));
    client.wait(1);
    EXPECT_THAT(answered, IsEmpty());
    client.tap("common.game_tips/btn_confirm");
    client.wait(1);
    // The order in which the two answers arrive doesn't matter.
    EXPECT_THAT(answered, UnorderedElementsAre("build_list", "team_list"));
    EXPECT_FALSE(client.isOpen("common.game_tips"));
}

TEST_F(Trouble, AServerThatAsksForPatienceSaysWhy) {
    client.server().faults().add(
        {.request = "build_list", .kind = Fault::Kind::Refuse, .value = app::rules::REFUSAL::RETRY});
    ask("build_list");
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    // The refusal still leads to the retry dialog, and its text gives the refusal as the reason.
    EXPECT_EQ(client.text("common.game_tips/content"), "服务器拒绝了请求");
    client.tap("common.game_tips/btn_confirm");
    client.wait(1);
    EXPECT_EQ(answered.size(), 1u);
    client.takeReports();
}

TEST_F(Trouble, AnotherQuestionLeavesTheFailedRequestAlone) {
    client.server().faults().add({.request = "build_list", .kind = Fault::Kind::Http, .value = 503});
    ask("build_list");
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    // These dialogs open while the retry is waiting. They stay below it, so the first confirmation
    // goes to the retry, and "second", the later one, shows afterwards.
    for (const char* question : {"first", "second"}) app::openGameTips({.content = question});
    client.wait(1);
    client.tap("common.game_tips/btn_confirm");  // the retry, which lies above
    client.wait(1);
    EXPECT_THAT(answered, UnorderedElementsAre("build_list"));
    EXPECT_EQ(client.text("common.game_tips/content"), "second");
}

TEST_F(Trouble, CancellingDropsTheRequest) {
    client.server().faults().add({.request = "build_list", .kind = Fault::Kind::Drop});
    ask("build_list");
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    client.tap("common.game_tips/btn_cancel");
    client.wait(1);
    EXPECT_THAT(answered, IsEmpty());
    // The same request goes through now. One answer in total shows that the cancelled one wasn't
    // sent along with it.
    ask("build_list");
    client.wait(1);
    EXPECT_EQ(answered.size(), 1u);
}

TEST_F(Trouble, TheWaitOverlayBlocksTouchesForTwoSecondsAtTheMost) {
    client.server().faults().add({.request = "build_list", .kind = Fault::Kind::Slow, .value = 4});
    ask("build_list");
    EXPECT_TRUE(client.isOpen("loading"));
    // The answer takes 4 seconds. The overlay is there at 1.9 and gone at 2.2, well before the
    // answer, which must still be counted when it comes.
    client.wait(1.9);
    EXPECT_TRUE(client.isOpen("loading"));
    client.wait(0.3);
    EXPECT_FALSE(client.isOpen("loading"));
    client.wait(3);
    EXPECT_EQ(answered.size(), 1u);
}

TEST_F(Trouble, WhatTheClientAsksByItselfTakesNoTaps) {
    using enum Fault::Kind;
    client.server().answerLate(1);
    for (const Fault::Kind kind : {Slow, Drop, Refuse}) {
        client.server().faults().add({.request = "build_list", .kind = kind, .value = 1});
        // A minute passes on the server, so things fall due that the client asks about without a
        // tap.
        client.server().skip(60);
        bool disturbed = false;
        // Fifty looks, a tenth of a second apart, so that a dialog or overlay that shows briefly
        // isn't missed.
        for (int i = 0; i < 50; ++i, client.wait(0.1))
            disturbed |= client.isOpen("loading") || client.isOpen("common.game_tips");
        EXPECT_FALSE(disturbed) << static_cast<int>(kind);
    }
    client.takeReports();  // of the refusal
}

// What was ordered has been carried out, and only the answer was lost.
TEST_F(Trouble, AnOrderThatWasGivenUpIsKnownAllTheSame) {
    // Reads the client's own count, not the server's.
    const auto drinks = [] { return app::game_data->player->countItemForId("101"); };
    dev::give(world(), *world().playerNamed("青崖"), dev::listOf(dev::Goods::Item, "101", 2));
    // The gift changed the server's world alone; the answer to any request brings the client up to
    // date.
    ask("build_list");
    client.wait(1);
    const auto had = drinks();
    ASSERT_GE(had, 2);
    client.server().faults().add({.request = "package_item_use", .kind = Fault::Kind::Cut});
    app::sendRequest(app::NOBODY,
                     std::make_shared<app::NetParams>("package_item_use",
                                                      app::Value::map({{"config_id", "101"}, {"num", had}})));
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    client.tap("common.game_tips/btn_cancel");
    client.wait(1);
    // The player gave up the retry, yet the items were used on the server. The client has to find
    // that out and come down from `had` to 0.
    EXPECT_EQ(drinks(), 0);
}

// The player wants to try again, whether or not the server has done what was ordered.
TEST_F(Trouble, AnOrderWithoutAnAnswerIsPaidOnceAtTheMost) {
    // One order and the crystal it may cost in total, including the retry. teamComesHome tells
    // whether other goods arrive while the dialog is open.
    struct Order {
        const char* api;
        app::Value arguments;
        Fault::Kind fault;
        bool teamComesHome;
        int paid;
    };
    const app::Value speedUp = app::Value::map({{"config_id", 1201}, {"num", 1}});
    // With Cut the first try was paid, so the retry must add nothing: 150, not 300. With Drop the
    // retry is what gets paid. In the last row the stock changed in the meantime and the order
    // costs nothing, as it can't be told from one that was carried out.
    const Order orders[] = {{"buy_normal_goods", speedUp, Fault::Kind::Cut, false, 3},
                            {"buy_normal_goods", speedUp, Fault::Kind::Drop, true, 3},
                            {"buy_builder", {}, Fault::Kind::Cut, true, 150},
                            {"buy_builder", {}, Fault::Kind::Drop, false, 150},
                            {"buy_builder", {}, Fault::Kind::Http, true, 150},
                            {"buy_builder", {}, Fault::Kind::Drop, true, 0}};  // nobody can tell
    dev::Player& player = *world().playerNamed("青崖");
    for (const Order& order : orders) {
        SCOPED_TRACE(order.api);
        // Read anew for each row, because the same player has already paid for the rows before.
        const std::int64_t before = player.status["res"].integer("crystal");
        client.server().faults().add({.request = order.api, .kind = order.fault});
        app::sendRequest(app::NOBODY, std::make_shared<app::NetParams>(order.api, order.arguments));
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        if (order.teamComesHome)
            dev::sendRewards(world(), player, dev::listOf(dev::Goods::Currency, app::rules::WOOD, 500));
        // Time for the news of the wood to reach the client before the player confirms.
        client.wait(1);
        client.tap("common.game_tips/btn_confirm");
        client.wait(1);
        EXPECT_EQ(before - player.status["res"].integer("crystal"), order.paid);
        // The client must show the same crystal as the server, not just have paid the right sum.
        EXPECT_EQ(app::game_data->player->countForType(1, app::rules::CRYSTAL),
                  player.status["res"].integer("crystal"));
    }
}

TEST_F(Trouble, TheClientLooksOnceForAllThatWasLostWithoutANetwork) {
    // The star covers every request and the high count keeps the fault going, so the client can't
    // catch up between the three lost orders.
    client.server().faults().add({.request = "*", .kind = Fault::Kind::Drop, .times = 1000});
    for (int num = 1; num <= 3; ++num) {
        app::sendRequest(app::NOBODY,
                         std::make_shared<app::NetParams>(
                             "package_item_use", app::Value::map({{"config_id", "101"}, {"num", num}})));
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(1);
        client.tap("common.game_tips/btn_cancel");
        client.wait(5);
    }
    int looks = 0;
    // Counts from before the faults are cleared, so the first look that gets through is included.
    // Three orders were lost, but a single team_list must do for them.
    world().journal = [&](const app::Value& what) { looks += what.text("api") == "team_list"; };
    client.server().faults().clear();
    client.wait(15);
    EXPECT_EQ(looks, 1);
}

TEST_F(Trouble, AFreeDrawWithoutAnAnswerIsNotOfferedAgain) {
    client.open("activities.lucky_roll");
    client.wait(1);
    orderWithoutAnswer("lucky_gacha_get_once_open", "activities.lucky_roll/btn_l");
    // The second tap on the same button must bring up a dialog with 400 in it instead of drawing
    // for free again.
    client.tap("activities.lucky_roll/btn_l");
    client.wait(0.5);
    EXPECT_THAT(client.text("common.game_tips/content"), testing::HasSubstr("400"));
}

TEST_F(Trouble, ALostAnswerLeavesThePlayerOnThePage) {
    client.open("daily");
    client.wait(1);
    // The test leaves the first tab on purpose: catching up after the lost answer must not throw
    // the page back to it.
    client.tap("daily/daily_menu_list/#1");
    client.wait(1);
    orderWithoutAnswer("task_daily_reward", "daily/list_content/#0/btn_task_reward");
    EXPECT_TRUE(client.has("daily/com_score_1"));
}

// Nothing that the player has tells of it.
TEST_F(Trouble, WhatCostsNothingAndWasDoneAllTheSameIsShown) {
    client.open("friend.my_friend", app::Value::map({{"usr", app::Value::map({{"uid", 100001}})}}));
    client.wait(1);
    orderWithoutAnswer("delete_friend", "friend.my_friend/btnDel");
    // The button to add the friend shows that the window knows of the deletion, although no answer
    // came.
    EXPECT_TRUE(client.has("friend.my_friend/btnAdd"));
}

TEST_F(Trouble, ARefusedPlayerStateIsNoDeadEnd) {
    client.server().faults().add({.request = "card_open", .kind = Fault::Kind::Refuse});
    // Enters again from within the town, so that the state is asked for anew and meets the
    // refusal.
    app::game_mgr->loginToMainScene();
    ASSERT_TRUE(client.untilOpen("common.game_tips"));
    client.tap("common.game_tips/btn_confirm");
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(Trouble, WhoseSessionHasEndedSignsInAgainWhateverWasAsked) {
    client.server().faults().add({.request = "building_levelup", .kind = Fault::Kind::Http, .value = 401});
    auto request = std::make_shared<app::NetParams>("building_levelup", app::Value::map({{"bid", 1}}));
    // A request that handles refusals itself must not swallow the end of the session; the 401
    // leads to the login all the same.
    request->refused = [](const app::Refusal&) {};
    app::sendRequest(app::NOBODY, request);
    EXPECT_TRUE(client.untilOpen("login"));
}

TEST_F(Trouble, ALateAnswerDoesNotUndoWhatWasPushedSince) {
    const auto crystal = [] { return app::game_data->player->countForType(1, app::rules::CRYSTAL); };
    // The reward travels over the push line, so that has to stand first.
    ASSERT_TRUE(client.until([] { return app::connect_mgr->isConnected(); }));
    const std::int64_t before = crystal();
    // The answer to build_list is held back for 4 seconds and the reward is pushed after 1.5. By
    // the last checks, at 5.5, the answer has come too, and its older state must not take the 500
    // away.
    client.server().answerLate(4);
    ask("build_list");
    client.wait(1.5);
    // Later answers are quick again; the one already under way keeps its delay.
    client.server().answerLate(0);
    dev::sendRewards(world(), *world().playerNamed("青崖"), dev::crystal(500));
    client.wait(1);
    EXPECT_EQ(crystal(), before + 500);
    client.wait(3);
    EXPECT_EQ(answered.size(), 1u);
    EXPECT_EQ(crystal(), before + 500);
}

TEST_F(Trouble, AnAnswerCountsAlsoWhenTheScreenThatAskedHasGone) {
    const auto jobs = [] {
        return app::game_data->getBuildingDataById(app::buildings::KIND_WORKSHOP)["material"]["seq"].size();
    };
    const std::size_t before = jobs();
    // Stands for the life of a screen: alive() ties the request to it, and end() marks the screen
    // as gone.
    eng::Life screen;
    app::sendRequest(screen.alive(), std::make_shared<app::NetParams>(
                                         "material_create", app::Value::map({{"config_id", "1601"}})));
    // The screen goes before the answer comes. Its own callback no longer matters, but the new job
    // must still enter the shared data.
    screen.end();
    client.wait(1);
    EXPECT_EQ(jobs(), before + 1);
}

TEST_F(Trouble, NobodyIsAskedAboutAQuestionOfAWindowThatHasGone) {
    client.server().faults().add({.request = "build_list", .kind = Fault::Kind::Drop});
    eng::Life window;
    app::sendRequest(window.alive(), std::make_shared<app::NetParams>("build_list"));
    // Unlike a request of NOBODY, this one had an owner. With that gone, its failure must not open
    // the retry dialog.
    window.end();
    client.wait(2);
    EXPECT_FALSE(client.isOpen("common.game_tips"));
}

TEST_F(Trouble, OneScreenThatFailsAtAnAnswerKeepsItFromNobody) {
    eng::Life first, second;
    int heard = 0;
    // Both screens send the same order, and each brings its own callback along.
    const auto order = [&](const eng::Life& screen, std::function<void()> hears) {
        auto request =
            std::make_shared<app::NetParams>("material_create", app::Value::map({{"config_id", "1601"}}),
                                             [hears = std::move(hears)](const app::Value&) { hears(); });
        app::sendRequest(screen.alive(), request);
    };
    // The delay puts both requests under way before the first answer arrives.
    client.server().answerLate(1);
    order(first, [] { throw std::runtime_error("a faulty screen"); });
    order(second, [&] { ++heard; });
    client.wait(2);
    EXPECT_EQ(heard, 1);
    // The exception from the first screen ends up as one report and must not keep the second
    // answer from its callback.
    EXPECT_EQ(client.takeReports().size(), 1u);
}

TEST_F(Trouble, ADroppedPushLineComesBack) {
    ASSERT_TRUE(client.until([] { return app::connect_mgr->isConnected(); }));
    client.server().dropLines();
    // The loss has to be seen first, or the old connection would satisfy the final check.
    ASSERT_TRUE(client.until([] { return !app::connect_mgr->isConnected(); }));
    EXPECT_TRUE(client.until([] { return app::connect_mgr->isConnected(); }));
}

}  // namespace
