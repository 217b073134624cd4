// The HUD over the town, as the player sees it.
#include "tests/hud/hud.h"

#include "app/rules/stamina.h"
#include "app/ui/item_fly.h"
#include "app/vo/chat_data.h"
#include "app/vo/queue_data.h"
#include "app/vo/warning_data.h"
#include "devserver/world/alliance/alliances.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

using namespace app;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// --- currencies

TEST_F(HudTest, WhatWasWonCountsUpToItsAmount) {
    status(withAmount("reiki", 1000));
    client.wait(0.2);
    EXPECT_EQ(text("currency6"), "1000");
    // The flag keeps the label at the old amount, so the count starts from 1000 when the message
    // comes.
    status(withAmount("reiki", 1010), true);
    tell("updateCurrencyJump"_k);
    std::vector<std::string> shown;
    // Notes a text only when it differs from the last one, so the list holds each amount once
    // however many steps it stood. A skipped or repeated amount would show.
    for (int i = 0; i < 30; ++i) {
        client.step();
        if (shown.empty() || shown.back() != text("currency6")) shown.push_back(text("currency6"));
    }
    EXPECT_THAT(shown, ElementsAre("1000", "1001", "1002", "1003", "1004", "1005", "1006", "1007", "1008",
                                   "1009", "1010"));

    // An amount below the one shown is set at once: six steps would not be enough to count down
    // from 1010.
    status(withAmount("reiki", 7), true);  // spent meanwhile: nothing runs down
    tell("updateCurrencyJump"_k);
    client.step(6);
    EXPECT_EQ(text("currency6"), "7");
}

TEST_F(HudTest, GoodsOfTwoHarvestsFlyAtOnce) {
    // Opened twice with no step between, so the second flight begins while the first is under way.
    // The window may close only when both are over, and it has to.
    for (int i = 0; i < 2; ++i) openItemFly({.data_list = {{{1, 3, 100}, {600, 300}}}});
    ASSERT_TRUE(client.isOpen("item_fly"));
    EXPECT_TRUE(client.untilClosed("item_fly", 5));
}

// --- panels

TEST_F(HudTest, TheLastWishOfABurstHolds) {
    // The shift is how far a panel is from its resting place, so 0 means that it is fully in.
    const auto place = [&] { return client.widget("widget/pfb_l")->shift().x; };
    ASSERT_EQ(place(), 0);
    // The first message sends all panels away and the second wants two back before anything has
    // moved. Only the second may count: "l" stays, and "lt", which it doesn't name, goes up and
    // out.
    tell("updateState"_k, Value::list({}));
    tell("updateState"_k, Value::list({"l", "rt"}));
    client.wait(1);
    EXPECT_EQ(place(), 0);
    EXPECT_LT(client.widget("widget/pfb_lt")->shift().y, 0);

    // After this message the empty wish no longer folds the panel away.
    tell("guide_talking"_k);
    tell("updateState"_k, Value::list({}));
    client.wait(1);
    EXPECT_EQ(place(), 0);
}

TEST_F(HudTest, PanelsWaitForTheirStepOfTheTutorial) {
    // The steps hold panels back only while the tutorial isn't skipped. The fixture's destructor
    // resets the switch.
    game_switches().GUIDE_SKIP = false;
    const Value all = Value::list({"l", "lt", "lb", "rt", "rb", "r1", "r2", "r3"});
    // Folds everything, sets the step, asks for all panels and lists those that came, in the order
    // of the request. Folding first keeps a panel of the step before from being counted.
    auto shownAt = [&](int step) {
        tell("updateState"_k, Value::list({}));
        client.wait(0.5);
        // Progress is kept by group, the step without its last two digits: 1601 is stored as 1601
        // under "16".
        game_data->setGuideDataAll(
            Value::map({{"guide_step", Value::map({{std::to_string(step / 100), step}})}}));
        tell("updateState"_k, all);
        client.wait(0.5);
        std::string shown;
        for (const Value& name : all.items())
            if (client.widget("widget/pfb_" + name.text())->shift() == eng::Vec2{})
                shown += name.text() + " ";
        return shown;
    };
    EXPECT_EQ(shownAt(1601), "rt ");
    // Later steps don't always show more: 1801 holds back even "rt", which 1601 lets in.
    EXPECT_EQ(shownAt(1801), "");
    EXPECT_EQ(shownAt(2404), "l lt lb rt ");
    EXPECT_EQ(shownAt(4501), "l lt lb rt rb r1 r2 r3 ");
}

TEST_F(HudTest, TheTutorialPointsAtTheStoryButtonAndGoesOnInTheTown) {
    game_switches().GUIDE_SKIP = false;
    game_data->setGuideDataAll(Value::map({{"guide_step", Value::map({{"43", 4301}})}}));
    tell("execGuide"_k);
    ASSERT_TRUE(client.untilOpen("guide_pop"));
    client.wait(1);
    // This touch only moves the guide from 4301 to 4302. The next step needs the button itself.
    client.engine().tap({300, 300});  // beside it
    client.wait(1);
    EXPECT_EQ(game_guide_controller->getGuideId(), 4302);
    client.tap("widget/story");
    client.wait(1);
    EXPECT_EQ(game_guide_controller->getGuideId(), 4303);
}

TEST_F(HudTest, ABurstOfNewsKeepsNobodyWaiting) {
    // No step is taken inside the loop, so a hundred changes wait at once. Ten steps have to be
    // enough to show the last amount, 100 + 99 = 199, and to carry out the hiding that came after
    // them.
    for (int i = 0; i < 100; ++i) {
        status(withAmount("food", 100 + i));
        tell("RecvText"_k, "ch0");
    }
    tell("hideall"_k);
    client.step(10);
    EXPECT_EQ(text("currency3"), "199");
    EXPECT_FALSE(has("pfb_rt"));
}

// --- the name card

TEST(Stamina, GrowsByItselfUpToItsLimit) {
    struct Case {
        const char* what;
        rules::Stamina stamina;
        std::int64_t now, shown;
    };
    // With a point due at 1100 and one more every 360 seconds, 1460 gives 52. Where the due moment
    // is 200 but the amount was told at 1000, the moments 200, 560 and 920 are already in the 50,
    // and only 1280 adds one by 1300. Growth stops at the limit, yet an amount above it isn't cut,
    // and an interval of 0 adds nothing.
    for (const Case& c : {
             Case{"told just now", {50, 120, 360, 1100, 1000}, 1000, 50},
             Case{"a second early", {50, 120, 360, 1100, 1000}, 1099, 50},
             Case{"the next point", {50, 120, 360, 1100, 1000}, 1100, 51},
             Case{"one more", {50, 120, 360, 1100, 1000}, 1460, 52},
             Case{"counted from a moment gone by", {50, 120, 360, 200, 1000}, 1300, 51},
             Case{"full", {119, 120, 360, 1100, 1000}, 99999, 120},
             Case{"more than that, from a drink", {300, 120, 360, 1100, 1000}, 99999, 300},
             Case{"no interval", {50, 120, 0, 1100, 1000}, 99999, 50},
         })
        EXPECT_EQ(c.stamina.at(c.now), c.shown) << c.what;
}

// --- running bonuses

TEST_F(HudTest, TheListOfBonusesIsAsLongAsTheyAreAndGoesWithTheLast) {
    // Replaces the whole list with so many bonuses, each ending a minute from now, and then tells
    // the HUD. The data has to be in place before the message.
    auto run = [this](int count) {
        Value buffs = Value::list();
        for (int i = 0; i < count; ++i)
            buffs.push(Value::list(
                {11, 4, 70, 0, 50, 28800, 4, game_data->getServerTime() + 60, Value::list({2, 1501, 1})}));
        game_data->player->updateBuffList(buffs);
        tell("BUFF_LIST_CHANGED");
        client.step(5);
    };
    auto height = [this] { return client.widget("popup/list")->height(); };
    run(2);
    // The list opens once and stays open while the bonuses change beneath it, so its height must
    // follow by itself.
    client.tap("widget/list_buff");
    client.step(5);
    const float two = height();
    run(1);
    EXPECT_LT(height(), two);
    run(0);
    EXPECT_FALSE(client.has("popup/list"));
    // With no bonus left, a tap has nothing to open.
    client.tap("widget/list_buff");
    client.step(5);
    EXPECT_FALSE(client.has("popup/list"));
}

// --- teams

TEST_F(HudTest, TeamsAndScoutsShareThePanel) {
    EXPECT_EQ(text("lb_num"), "2/2");
    auto scout = [](int id, int state) { return Value::map({{"id", id}, {"status", state}}); };
    // The scout with status 0 gets no row, so two teams and one scout make three rows, with the
    // scout last.
    game_data->getQueueData().setExploreQueue(Value::list({scout(1, 0), scout(2, 2)}));
    tell("update_teamlist"_k);
    client.step(3);
    auto list = std::dynamic_pointer_cast<eng::List>(client.widget("widget/pfb_r2/list_content"));
    ASSERT_EQ(list->count(), 3);
    EXPECT_EQ(list->row(2)->get<eng::Picture>("icon")->url(), "res/icon/character_explore_team_1.png");
    EXPECT_EQ(list->row(2)->get<eng::Picture>("status")->url(), "ui://Common/common_teamlist_status_7");

    // No message follows, so the panel has to notice the change itself. The remaining scout keeps
    // it in place, while the count of teams goes.
    game_data->getQueueData().setPublicQueueData(Value::map());  // no team is left
    client.step(3);
    EXPECT_TRUE(has("pfb_r2"));
    EXPECT_FALSE(has("lb_num"));
}

// --- chat

TEST_F(HudTest, ChatShowsWhatPlayersWriteAsItStands) {
    // The name carries markup of its own, as a player could write it. It has to appear as letters,
    // just like the tags in the first message.
    auto say = [](int type, const char* content) {
        game_data->chatData->addMsg(
            "ch2",
            Value::map({{"usr", Value::map({{"name", "[b]阿篱"},
                                            {"guild_base", Value::map({{"id", 1}, {"short_name", "雪"}})}})},
                        {"msg", Value::map({{"type", type}, {"content", content}})}}));
    };
    say(1, "[color=#ff0000]红[/color]");
    // Type 3 carries JSON: the target's name comes first and the area follows in brackets.
    say(3, R"({"targetName":"界碑","areaName":"不周山"})");
    // JSON that breaks off leaves the text empty after the name, without a report or a lost row.
    say(3, R"({"content":)");
    tell("RecvText"_k, "ch2");
    client.step(8);
    EXPECT_EQ(text("chatList/#0/msg1"), "[雪][b]阿篱:[color=#ff0000]红[/color]");
    EXPECT_EQ(text("chatList/#0/msg2"), "[雪][b]阿篱:界碑(不周山)");
    EXPECT_EQ(text("chatList/#0/msg3"), "[雪][b]阿篱:");
}

TEST_F(HudTest, ChatFollowsThePlayerIntoAnotherAlliance) {
    dev::World& world = client.server().world();
    dev::Player& player = *world.playerNamed("青崖");
    // The server moves the player first and the client's status follows, so that whatever the
    // client fetches on the change belongs to the new alliance.
    const auto moveTo = [&](std::int64_t alliance) {
        dev::joinAlliance(world, player, alliance);
        status(Value::map({{"guild_id", alliance}}));
        client.wait(0.5);
    };
    moveTo(3);
    EXPECT_FALSE(has("chatList/#0/msg1")) << "the only one who said something there is blocked";
    moveTo(4);
    EXPECT_THAT(text("chatList/#0/msg1"), HasSubstr("[QLJ]"));
    // One message of the new alliance is all there is. A second would be left over from before.
    EXPECT_FALSE(has("chatList/#0/msg2")) << "what the others said has gone";
}

// --- warnings

TEST_F(HudTest, TheLampTakesTurnsWithTwoKindsOfWarnings) {
    WarningData& warnings = *game_data->player->warningData;
    // The warning names the player as its aim by the uid.
    auto warn = [&](int id, int kind) {
        warnings.addWarningItem(Value::map({{"warning_id", id},
                                            {"guard_type", kind},
                                            {"aim_uids", Value::list({game_data->player->getUid()})}}));
    };
    EXPECT_FALSE(has("btn_warning"));
    warn(1, WarningData::ATTACK);
    client.step(5);
    ASSERT_TRUE(has("btn_warning"));
    auto lamp = std::dynamic_pointer_cast<eng::Picture>(client.widget("widget/btn_warning/anim"))->content();
    // Asks the lamp's skeleton which animation plays at this moment, so each call may give another
    // answer.
    auto sign = [&] { return std::dynamic_pointer_cast<eng::Skeleton>(lamp)->playing(); };
    EXPECT_EQ(sign(), "jijie");
    warn(2, WarningData::SCOUT);
    std::vector<std::string> signs;
    // Three looks, three seconds apart. Where the turn stands at the first look isn't fixed, so
    // either order will do as long as the signs alternate.
    for (int i = 0; i < 3; ++i) {
        client.wait(3);
        signs.push_back(sign());
    }
    EXPECT_THAT(signs, testing::AnyOf(ElementsAre("jijie", "jijie2", "jijie"),
                                      ElementsAre("jijie2", "jijie", "jijie2")));
    warnings.removeWarningIds(Value::list({1, 2}));
    client.step(5);
    EXPECT_FALSE(has("btn_warning"));
}

TEST_F(HudTest, AMarchThatHasArrivedCountsNoMore) {
    WarningData& warnings = *game_data->player->warningData;
    // The seconds left serve as the id too: warning 600 is still on its way, and warning -5
    // arrived five seconds ago.
    for (const int left : {600, -5})
        warnings.addWarningItem(Value::map(
            {{"warning_id", left},
             {"guard_type", WarningData::SCOUT},
             {"ga_info", Value::map({{"end_time", std::floor(game_data->getServerTime()) + left}})}}));
    client.open("mine_warning");
    client.wait(0.5);
    // Taking the other one away leaves the arrived march in row 0, where the clock has to stand at
    // zero instead of going below it.
    warnings.removeWarningIds(Value::list({600}));
    client.wait(0.5);
    EXPECT_EQ(client.text("mine_warning/list/#0/lbCD"), "00:00:00");
}

// --- the button column

TEST_F(HudTest, ASecondTapWhileTheColumnFoldsIsDropped) {
    client.tap("widget/right_main");
    // Comes while the column is still folding. If it counted, the column would unfold again and
    // the backpack would still be there.
    client.tap("widget/right_main");
    client.wait(0.5);
    EXPECT_FALSE(has("backpack"));
    client.tap("widget/right_main");
    client.wait(0.5);
    EXPECT_TRUE(has("backpack"));
}

}  // namespace
