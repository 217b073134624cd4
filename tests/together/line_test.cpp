// What others do while the player's push line is down, or when the answer comes too late.
#include "app/frame/toast.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"
#include "app/vo/warning_data.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/rewards.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/players/sessions.h"
#include "engine/ui/component.h"
#include "tests/together/together.h"

namespace {

TEST_F(Together, ABlockShowsWhatHappenedWhileTheLineWasDown) {
    client.open("mine.detail", Value::map({{"id", "16-16"}, {"gid", 7}, {"groundGID", 30}}));
    client.wait(1);
    // The place must be empty first, or the avatar below would prove nothing. Nobody touches the
    // window in between: it has to catch up by itself once the line is back.
    ASSERT_FALSE(client.has("mine.detail/com_map/1/group_avatar"));
    whileCutOff([&] { dev::startMining(world(), {"16-16", 1}, other("燕归"), 1); });
    EXPECT_TRUE(client.has("mine.detail/com_map/1/group_avatar"));
}

TEST_F(Together, ATeamThatCameHomeWhileTheLineWasDownIsIdleAndHasBroughtItsGoods) {
    const auto items = [] { return app::game_data->player->countForType(2, "101"); };
    dev::startMining(world(), {"16-16", 1}, *player, 1);
    client.wait(1);
    // Index 1 is chosen while team 1 is idle, so another choice here shows that the client knows
    // it is away.
    ASSERT_NE(app::game_data->getQueueData().getDefaultSelQueueIndex(), 1);
    const std::int64_t before = items();
    whileCutOff([&] {
        dev::endMining(world(), {"16-16", 1});
        dev::sendRewards(world(), *player, dev::listOf(dev::Goods::Item, "101", 3));
    });
    EXPECT_EQ(app::game_data->getQueueData().getDefaultSelQueueIndex(), 1);
    EXPECT_EQ(items(), before + 3);
}

TEST_F(Together, AnAttackThatWasCalledOffWhileTheLineWasDownWarnsNoMore) {
    const std::string rally = callRally(other("陆行舟"), Value::map({{"aim_type", 16}, {"aim_id", "16-18"}}));
    client.wait(1);
    ASSERT_EQ(app::game_data->player->warningData->getWarningList().size(), 1);
    // With the line back the client must also drop what it holds, not just add what it lacks.
    whileCutOff([&] { dev::push::ga_cancel(world(), other("陆行舟"), Value::map({{"ga_id", rally}})); });
    EXPECT_EQ(app::game_data->player->warningData->getWarningList().size(), 0);
}

TEST_F(Together, ALetterThatCameWhileTheLineWasDownIsInTheOpenMailbox) {
    client.open("mail");
    client.wait(1);
    tap("mail/btn_menu1");
    whileCutOff([&] {
        const Value tos = Value::list({std::to_string(player->id)});
        const Value letter = Value::map({{"tos", tos}, {"subject", "今晚"}, {"body_j", "八点见"}});
        ASSERT_EQ(dev::api::send_normal_email(world(), other("白露"), letter).status, 0);
    });
    EXPECT_EQ(client.text("mail/mailList/#0/title_sub"), "今晚");
}

TEST_F(Together, WhoseTeamJoinedWithoutAnAnswerSeesItInTheRally) {
    callRally(other("白露"), Value::map({{"aim_type", 11}, {"aim_id", "14-13"}}));
    client.open("idol.gather", dev::teamOf(other("白露"), 1)->target.clone());
    client.wait(1);
    tap("idol.gather/list/#0", 1);
    client.server().faults().add(
        {.request = "guild_my_office", .kind = dev::Fault::Kind::Slow, .value = 2.5});
    whileCutOff([this] { client.tap("formation_mul/btn_action"); });
    // Without an answer the client cannot tell whether the join took effect. It closes the window
    // and says so in the toast, and the rally as it stands afterwards shows with btnRevert that
    // the team did join.
    EXPECT_FALSE(client.isOpen("formation_mul"));
    EXPECT_TRUE(client.has("idol.gather/list/#1/btnRevert")) << "the player's own team";
    EXPECT_EQ(lastToast(), "无法确认刚才的操作是否生效，请核对后再试");
}

TEST_F(Together, AToastOutlivesTheScene) {
    app::addMoveTips("甲 取消了集结");
    client.open("mainscene");
    client.wait(0.5);
    // The toast hangs on a layer of the root controller and not on the scene, so changing the
    // scene must leave it there.
    EXPECT_FALSE(app::rootController->getRootWin(app::ui_const::Layer_INFO)->children().empty());
}

// The one that was there first is told at once, in the words of the server.
TEST_F(Together, WhoSignsInElsewhereLeavesThisDevice) {
    // The line has to be up before it can be dropped. Connecting again then meets the newer
    // session and leads to the login.
    ASSERT_TRUE(client.until([] { return app::connect_mgr->isConnected(); }));
    dev::openSession(world(), *player);
    client.server().dropLines();
    EXPECT_TRUE(client.untilOpen("login", 2));
}

TEST_F(Together, WhatAnotherMemberHasBoughtIsNoLongerOffered) {
    Value(player->status["res"]).set("my_guild_coin", 100000);
    client.open("alliance.shop");
    client.wait(0.5);
    const std::string stock = "alliance.shop/list_content/#0/list_items/#0/cell/material_item_label_num";
    const std::int64_t offered = Value(client.text(stock)).integer();
    // Rich enough to pay for all but one, whatever the stock is.
    Value(other("白露").status["res"]).set("my_guild_coin", 1e8);
    const Value purchase = Value::map({{"item", R"([2,"1201",1])"}, {"num", offered - 1}});
    ASSERT_EQ(dev::api::guild_buy_item_from_shop(world(), other("白露"), purchase).status, 0);
    // The window was opened with the old stock, and btn_add asks for more than the one that is
    // left. The purchase must fail as a whole: a final 1 means that nothing was sold and that the
    // number was corrected.
    tap("alliance.shop/btn_add");
    tap("alliance.shop/btn_submit");
    tap("common.game_tips/btn_confirm", 1);
    EXPECT_EQ(client.text(stock), "1");
}

}  // namespace
