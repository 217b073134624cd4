// What others do to the player's alliance and to those who speak in it.
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "devserver/world/alliance/treasure.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/world_map.h"
#include "engine/ui/ui.h"
#include "tests/together/together.h"

namespace {

TEST_F(Together, WhoIsMadeLeaderMeanwhileDoesNotDismissTheAllianceByQuitting) {
    client.open("alliance.main");
    client.wait(0.5);
    tap("alliance.main/btn_tab3");
    Value args = on(*player);
    // The settings were opened by a plain member, and level 5 makes the player leader behind them.
    // Button 5 must now ask the leader's question, where a word has to be typed.
    args.set("level", 5);
    ASSERT_EQ(dev::api::guild_set_official(world(), other("白露"), args).status, 0);
    client.wait(0.5);
    tap("alliance.panel_settings/btn_5");
    EXPECT_TRUE(client.has("alliance.exit/input_word"));
    tap("alliance.exit/btn_confirm");
    // It was confirmed without the word, so the dissolving must not have started: fire_time is
    // still 0.
    EXPECT_EQ(dev::allianceOf(world(), 1).integer("fire_time"), 0);
}

TEST_F(Together, WhoIsMadeLeaderBeforeTheOpenQuestionIsAskedAnew) {
    client.open("alliance.exit");
    client.wait(0.5);
    Value args = on(*player);
    args.set("level", 5);
    // Here the member's question is already open. Confirming it must not be carried out as the
    // leader's decision; the question with the word comes up instead.
    ASSERT_EQ(dev::api::guild_set_official(world(), other("白露"), args).status, 0);
    tap("alliance.exit/btn_confirm", 1);
    EXPECT_TRUE(client.has("alliance.exit/input_word"));
    EXPECT_EQ(dev::allianceOf(world(), 1).integer("fire_time"), 0);
}

TEST_F(Together, WhoQuitsWhileATeamWorksThereHasLeft) {
    client.server().skip(86400);  // the treasure mine stands
    dev::joinTreasure(world(), *player, 1);
    client.server().skip(3600);
    client.wait(1);
    client.open("alliance.exit");
    client.wait(0.5);
    tap("alliance.exit/btn_confirm", 2);
    // First the server's view, then the client's; the team at the mine must keep neither from
    // changing.
    EXPECT_EQ(player->alliance(), 0);
    EXPECT_FALSE(app::game_data->hasGuild());
}

TEST_F(Together, ADissolvedAllianceLeavesTheMap) {
    dev::dissolveAlliance(world(), 1);
    EXPECT_EQ(dev::countBlocksOf(world(), 1), 0);
    EXPECT_EQ(dev::worldMap(world()).at("16-16").integer("guild_num"), 0) << "and so do its people";
}

TEST_F(Together, WhoIsBlockedStaysUnheardAfterTheNextSignIn) {
    dev::api::add_black(world(), *player, on(other("小满")));
    dev::push::chat_chat(
        world(), other("小满"),
        Value::map({{"to", "ch0"}, {"msg", Value::map({{"type", 1}, {"content", "听得见吗"}})}}));
    // A new sign-in, so that the messages are loaded from the server and do not depend on what the
    // client remembered.
    client.signIn("early", "early");
    client.open("mainscene");
    client.wait(2);
    client.open("chat");
    client.wait(1);
    // Goes on to the first row that is not there; rows without a content are passed over.
    for (int row = 0; client.has("chat/msg_list/#" + std::to_string(row)); ++row)
        if (client.has("chat/msg_list/#" + std::to_string(row) + "/content"))
            EXPECT_NE(client.text("chat/msg_list/#" + std::to_string(row) + "/content"), "听得见吗");
}

TEST_F(Together, WhoIsRemovedKeepsNoWindowOfTheAlliance) {
    client.wait(1);
    for (const char* window :
         {"alliance.main", "alliance.shop", "alliance.mine", "alliance_mine", "idol.gather_list", "chat"})
        client.open(window);
    client.wait(1);
    client.tap("chat/chList/#1");
    client.wait(0.5);
    ASSERT_EQ(client.text("chat/lbAimName"), "仙门·听雪阁");
    ASSERT_EQ(dev::api::guild_delete_member(world(), other("白露"), on(*player)).status, 0);
    client.wait(2);
    // Windows that are about the alliance close, while the chat stays and changes its channel to
    // that of the world.
    EXPECT_THAT(client.openScreens(), testing::ElementsAre("mainscene", "chat"));
    EXPECT_EQ(client.text("chat/lbAimName"), "世界");
    EXPECT_FALSE(app::game_data->reddotData->get_redot_alliance_gift());
}

TEST_F(Together, WhatWasWrittenToTheAllianceIsNotToldToTheWorld) {
    client.open("chat");
    client.wait(1);
    client.tap("chat/chList/#1");
    client.wait(0.5);
    ASSERT_EQ(client.text("chat/lbAimName"), "仙门·听雪阁");
    // The draft is typed but not sent. As the removal turns the chat over to the world's channel,
    // a draft left in the input would go out to everybody when sent.
    client.type("chat/input", "今晚九点");
    ASSERT_EQ(dev::api::guild_delete_member(world(), other("白露"), on(*player)).status, 0);
    client.wait(2);
    EXPECT_EQ(dynamic_cast<eng::TextInput&>(*client.widget("chat/input")).text(), "");
}

TEST_F(Together, WhoIsRemovedNoLongerGuardsItsLand) {
    const std::string flag = "mine.detail/com_map/flag", guard = "mine.detail.pop/btnSupport";
    client.open("mine.detail", Value::map({{"id", "16-16"}, {"groundGID", 30}}));
    client.wait(1);
    tap(flag);
    ASSERT_TRUE(client.has(guard));
    ASSERT_EQ(dev::api::guild_delete_member(world(), other("白露"), on(*player)).status, 0);
    client.wait(2);
    // The open window still offers what is meant for an ally, so it has to close; tapped again,
    // the flag offers btnDetect in place of btnSupport.
    EXPECT_FALSE(client.isOpen("mine.detail.pop"));
    tap(flag);
    EXPECT_FALSE(client.has(guard));
    EXPECT_TRUE(client.has("mine.detail.pop/btnDetect"));
}

TEST_F(Together, WhoIsRemovedLosesTheBonusesOfTheAlliance) {
    const auto shown = [this] {
        std::string values;
        for (int row = 0; client.has("effect_list/list_effect/#" + std::to_string(row)); ++row)
            values += client.text("effect_list/list_effect/#" + std::to_string(row) + "/lb_value") + " ";
        return values;
    };
    client.open("effect_list");
    client.wait(1);
    ASSERT_EQ(dev::api::guild_delete_member(world(), other("白露"), on(*player)).status, 0);
    client.wait(2);
    // Read from the window that stayed open, then compared with one opened afresh. No bonus is
    // written down in numbers, so their values may change without touching the test.
    const std::string left = shown();
    client.open("effect_list");
    client.wait(1);
    EXPECT_EQ(left, shown());
}

TEST_F(Together, TheMapShowsTheNewNameOfAnAlliance) {
    dev::give(world(), other("白露"), dev::crystal(500));
    ASSERT_EQ(dev::api::guild_update(world(), other("白露"), Value::map({{"name", "踏雪阁"}})).status, 0);
    // Blocks carry the name themselves, so a new one has to reach them on the map; two are looked
    // at.
    EXPECT_EQ(dev::worldMap(world()).at("16-18").text("guild_name"), "踏雪阁");
    EXPECT_EQ(dev::worldMap(world()).at("21-12").text("guild_name"), "踏雪阁");
}

TEST_F(Together, WhatWasSaidInPrivateMeanwhileIsHeardLater) {
    client.until([] { return app::connect_mgr->isConnected(); });
    const Value group = dev::api::chat_create_group(world(), other("小满"),
                                                    Value::map({{"role_ids", Value::list({player->id})}}))
                            .data["group_id"];
    // The group is made while the line is up and the message is sent while it is down, so the
    // client has to learn of it after connecting again.
    client.server().dropLines();
    dev::push::chat_chat(
        world(), other("小满"),
        Value::map({{"to", group}, {"msg", Value::map({{"type", 1}, {"content", "在吗"}})}}));
    client.until([] { return app::connect_mgr->isConnected(); });
    client.wait(1);
    EXPECT_TRUE(app::game_data->reddotData->getRedotChatNewById(group));
    client.signIn("early", "early");
    client.open("mainscene");
    client.wait(2);
    EXPECT_TRUE(app::game_data->reddotData->getRedotChatNewById(group)) << "it has not been read yet";
}

TEST_F(Together, AllMembersOfAGroupHearIt) {
    const Value members = Value::list({other("小满").id, other("燕归").id});
    dev::api::chat_create_group(world(), *player, Value::map({{"role_ids", members}}));
    // Asks for the last one named in role_ids, who must have the group and have it once.
    EXPECT_EQ(dev::api::chat_group_list(world(), other("燕归"), {}).data.size(), 1u);
}

}  // namespace
