// Founding an alliance, running it and leaving it.
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "devserver/world/goods/goods.h"
#include "engine/ui/list.h"
#include "engine/ui/text_input.h"
#include "tests/alliance/hub.h"

using testing::ElementsAre;

namespace {

// Checks both sides of an order: what the client shows or keeps, and what the dev:: functions find
// in the server's world. Tests that need the leader's rights call lead() before open().
class Administration : public Hub {
  protected:
    // Empties the field first, so a second call replaces the text instead of adding to it. The new
    // text goes through the engine like keystrokes, which is how the tests get to see a field's
    // limits.
    void type(const char* path, const char* text) {
        input(path)->setText("");
        client.tap(path);
        client.engine().type(text);
        client.wait(0.2);
    }
    eng::Ref<eng::TextInput> input(const char* path) {
        return std::dynamic_pointer_cast<eng::TextInput>(client.widget(path));
    }
    std::string typed(const char* path) { return input(path)->text(); }
    // Goes from alliance.create to the rename window and confirms there. A refused name keeps that
    // window open, so a test can type again without pressing the button.
    void name(const char* button, const char* text) {
        tap(std::string("alliance.create/") + button);
        type("alliance.settings.rename/input_name", text);
        tap("alliance.settings.rename/btn_confirm");
    }
    // The cell is a path below panel_humans, and its group must be unfolded already. The action is
    // the row in the popup, counted from 0: here 2 opens the change of level, 3 the removal and 4
    // the choice of a title.
    void onMember(const std::string& cell, int action) {
        tap("alliance.panel_humans/" + cell);
        tap("popup/list_action/#" + std::to_string(action));
    }
    std::string count(int group) {
        return client.text("alliance.panel_humans/list_groups/#" + std::to_string(group) + "/lb_num");
    }
};

TEST_F(Administration, ANewAllianceHasItsPrice) {
    client.signIn("new", "new");
    client.open("mainscene");
    client.wait(1);
    tap("alliance_recommend/btn_win_close");
    dev::Player& founder = player("无名道友");
    founder.guide.set("stage_step", eng::Value::map({{"1", 101}}));          // the hint was seen
    dev::give(world(), founder, dev::listOf(dev::Goods::Currency, 7, 399));  // 499 in all
    // The seen hint and the crystals were both written straight into the world, so the client
    // signs in again to load them.
    client.signIn("new", "new");
    client.open("alliance.join");
    client.wait(1);
    client.open("alliance.create");
    client.wait(0.5);
    name("btn_name", "青莲剑宗");
    EXPECT_TRUE(client.has("alliance.settings.rename/lb_note")) << "there is one of that name";
    // The window of the refused name is still open. Eight characters go in and the first six stay.
    type("alliance.settings.rename/input_name", "与明月同行去远方");
    EXPECT_EQ(typed("alliance.settings.rename/input_name"), "与明月同行去") << "six at most";
    tap("alliance.settings.rename/btn_confirm");
    name("btn_sname", "云MO");
    EXPECT_EQ(typed("alliance.settings.rename/input_name"), "") << "letters only";
    type("alliance.settings.rename/input_name", "MOON");
    tap("alliance.settings.rename/btn_confirm");
    EXPECT_EQ(client.text("alliance.create/lb_sname"), "MOON");
    tap("alliance.create/btn_cond_last");
    EXPECT_EQ(client.text("alliance.create/lb_cond"), "需要审核");
    tap("alliance.create/btn_icon");
    // Row 4 is the fifth icon, stored below as 1_5.
    tap("alliance.settings.reicon/list_icon/#4");
    tap("alliance.settings.reicon/btn_save");
    type("alliance.create/input_notice", " 同行 ");

    tap("alliance.create/btn_save");
    EXPECT_FALSE(client.isOpen("common.game_tips")) << "one crystal is missing";
    // The 399 given above and the 100 already there make 499. This one makes 500, and the 0 at the
    // end shows that founding takes exactly that.
    dev::give(world(), founder, dev::listOf(dev::Goods::Currency, 7, 1));
    // The sign-in happens with alliance.create still open, and the save that follows depends on
    // the form keeping what was entered.
    client.signIn("new", "new");
    tap("alliance.create/btn_save");
    tap("common.game_tips/btn_confirm");
    ASSERT_TRUE(client.untilOpen("alliance.main"));
    EXPECT_FALSE(client.isOpen("alliance.join"));
    const eng::Value alliance = dev::allianceOf(world(), founder.alliance());
    EXPECT_EQ(alliance.text("name"), "与明月同行去");
    EXPECT_EQ(alliance.text("icon"), "1_5");
    EXPECT_EQ(alliance.text("desc"), "同行");
    EXPECT_EQ(alliance.integer("cond"), 2);
    EXPECT_EQ(founder.status["res"].integer("crystal"), 0);
}

TEST_F(Administration, TheLeaderEditsTheProfile) {
    lead();
    open();
    tap("alliance.main/btn_tab3");
    tap("alliance.panel_settings/btn_1");
    EXPECT_FALSE(typed("alliance.create/input_notice").empty()) << "saving must not wipe the notice out";
    name("btn_name", "听雪小筑");
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(client.text("alliance.create/lb_name"), "听雪小筑");
    tap("alliance.create/btn_save");
    EXPECT_FALSE(client.isOpen("alliance.create"));
    tap("alliance.main/btn_tab1");
    EXPECT_EQ(client.text("alliance.panel_infos/lb_name"), "听雪小筑[TXG]");
}

TEST_F(Administration, ApplicantsComeInTheChosenOrder) {
    client.open("alliance.applicants");
    client.wait(0.5);
    auto first = [this] { return client.text("alliance.applicants/list_applicants/#0/lb_name"); };
    EXPECT_EQ(first(), "燕归");
    // The map holds the time of asking by player id. The value 1 makes 小满 the earliest applicant,
    // and the page is opened again to fetch the changed record.
    dev::applicantsOf(world(), 1)[player("小满").id] = 1;
    client.open("alliance.applicants");
    client.wait(0.5);
    EXPECT_EQ(first(), "小满") << "asked long ago";
    tap("alliance.applicants/combo_sort");
    tap("popup/list/#2");
    EXPECT_EQ(first(), "燕归") << "the strongest";
    tap("alliance.applicants/list_applicants/#0/btn_agree");
    EXPECT_EQ(player("燕归").alliance(), 1);
    EXPECT_EQ(first(), "折柳") << "still by strength";
    // Row 0 is refused twice, since the list moves up after an answer. One admitted and two
    // refused leave none.
    tap("alliance.applicants/list_applicants/#0/btn_refuse");
    tap("alliance.applicants/list_applicants/#0/btn_refuse");
    EXPECT_EQ(client.text("alliance.applicants/lb_count"), "当前有0人申请加入");
    EXPECT_EQ(player("折柳").alliance(), 0);
}

TEST_F(Administration, TheHubCountsWhoWasLetIn) {
    open(3);
    tap("alliance.panel_settings/btn_4");
    tap("alliance.applicants/list_applicants/#0/btn_agree");
    tap("alliance.applicants/btn_win_close");
    tap("alliance.main/btn_tab1");
    // The alliance starts with 8 members. The 9 must appear without reopening the hub, so the
    // admission has to reach the data its tabs show.
    EXPECT_EQ(client.text("alliance.panel_infos/value5/lb_value"), "9/62");
}

TEST_F(Administration, MembersRiseAndGo) {
    lead();
    open(2);
    for (const char* group : {"#0", "#2"})
        tap(std::string("alliance.panel_humans/list_groups/") + group + "/btn_arrow");
    EXPECT_EQ(count(0), "3/8");
    onMember("list_groups/#2/list_members/#0", 2);
    tap("alliance.settings.reofficial/btn_confirm");
    EXPECT_TRUE(client.isOpen("alliance.settings.reofficial")) << "that is the present level";
    // Row 0 in this list is the leader's office and row 1 the level of the first group, so the
    // member moves from group 2 to group 0.
    tap("alliance.settings.reofficial/list_level/#1");
    tap("alliance.settings.reofficial/btn_confirm");
    EXPECT_EQ(count(0), "4/8");
    EXPECT_EQ(count(2), "0");

    onMember("list_groups/#0/list_members/#3", 4);
    tap("alliance.designate/list_title/#0");
    tap("alliance.designate/btn_confirm");
    EXPECT_EQ(dev::officeOf(player("十七")).title, 1);
    const auto members = [] { return app::game_data->allianceData->getAllianceData()["members"].size(); };
    const std::size_t before = members();
    onMember("list_groups/#0/list_members/#3", 3);
    tap("alliance.settings.remove/list_reason/#1");
    tap("alliance.settings.remove/btn_confirm");
    EXPECT_EQ(count(0), "3/8");
    EXPECT_EQ(members(), before - 1) << "the other pages know of it";
    EXPECT_EQ(player("十七").alliance(), 0);

    onMember("list_groups/#0/list_members/#0", 2);
    tap("alliance.settings.reofficial/list_level/#0");
    tap("alliance.settings.reofficial/btn_confirm");
    // Handing over the leadership needs a confirmation that the promotion above did not. The
    // former leader then stands at level 4.
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(client.text("alliance.panel_humans/leader/lb_name"), "白露");
    EXPECT_EQ(app::game_data->allianceData->ownLevel(), 4);
}

TEST_F(Administration, WhoHasGoneMeanwhileIsNoMemberAnyMore) {
    lead();
    open(2);
    tap("alliance.panel_humans/list_groups/#2/btn_arrow");
    onMember("list_groups/#2/list_members/#0", 2);
    tap("alliance.settings.reofficial/list_level/#1");
    // Happens in the world while the window with the chosen level is still open, so the order
    // below concerns someone who is no longer a member.
    dev::leaveAlliance(world(), player("十七"));
    tap("alliance.settings.reofficial/btn_confirm");
    EXPECT_FALSE(client.isOpen("alliance.settings.reofficial"));
    EXPECT_EQ(count(2), "0");
}

TEST_F(Administration, TheLeaderTypesAWordToDismissTheAlliance) {
    lead();
    open(3);
    tap("alliance.panel_settings/btn_5");
    type("alliance.exit/input_word", "解散 ");
    tap("alliance.exit/btn_confirm");
    EXPECT_TRUE(client.isOpen("alliance.exit"));
    type("alliance.exit/input_word", "解散");
    tap("alliance.exit/btn_confirm");
    EXPECT_FALSE(client.isOpen("alliance.exit"));
    tap("alliance.panel_settings/btn_5");
    client.wait(1);
    // The 18 bytes are four characters of three bytes each in UTF-8 and the six of "23:59:". The
    // seconds are left out because they depend on how long the steps took.
    EXPECT_EQ(client.text("alliance.exit/lb_des").substr(0, 18), "仙门将于23:59:");
    tap("alliance.exit/btn_confirm");
    EXPECT_EQ(dev::allianceOf(world(), 1).integer("fire_time"), 0);
    client.server().skip(2 * 86400);
    client.wait(3);
    EXPECT_TRUE(client.isOpen("alliance.main")) << "it was taken back";
}

TEST_F(Administration, ADismissalIsShownThoughItsAnswerWasLost) {
    lead();
    open(3);
    tap("alliance.panel_settings/btn_5");
    type("alliance.exit/input_word", "解散");
    orderWithoutAnswer("guild_fire", "alliance.exit/btn_confirm");
    // Unlike in the test above, the window is not opened again: it must come to show the term
    // although no answer arrived.
    EXPECT_EQ(client.text("alliance.exit/lb_des").substr(0, 18), "仙门将于23:59:");
}

// Whoever took the leader for a plain member would let one tap end the alliance.
TEST_F(Administration, ALateRecordLeavesTheLeaderInOffice) {
    lead();
    // Answers now take four seconds. The waits below are measured against this: 1 and 2 fall short
    // of it, 5 outlasts it.
    client.server().answerLate(4);
    client.open("alliance.main");
    client.wait(1);
    EXPECT_FALSE(client.isOpen("alliance.main")) << "without the record nobody knows what may be done";
    ASSERT_TRUE(client.untilOpen("alliance.panel_infos"));
    tap("alliance.main/btn_tab2");
    client.wait(2);  // nobody is kept waiting any longer
    // The second tab is still waiting for its answer when the third is chosen; arriving late, it
    // must not bring up the members' page.
    tap("alliance.main/btn_tab3");
    client.wait(5);
    EXPECT_FALSE(client.isOpen("alliance.panel_humans")) << "its tab is no longer chosen";
    tap("alliance.panel_settings/btn_5");
    ASSERT_TRUE(client.untilOpen("alliance.exit"));
    client.wait(0.5);
    EXPECT_TRUE(client.has("alliance.exit/input_word"));
    // Confirms with no word typed. For a plain member that is enough to leave, so for the leader
    // it must change nothing.
    tap("alliance.exit/btn_confirm");
    client.wait(5);
    EXPECT_EQ(dev::allianceOf(world(), 1).integer("fire_time"), 0);

    // The way past the hub knows it, too.
    client.server().answerLate(0);
    tap("alliance.exit/btn_cancel");
    tap("alliance.main/btn_back");
    client.open("alliance.exit");
    client.wait(0.5);
    EXPECT_TRUE(client.has("alliance.exit/input_word"));
}

// Without lead() the player is a plain member and needs no word. Besides closing both windows,
// leaving must drop the client's alliance record.
TEST_F(Administration, AMemberLeavesAtOnce) {
    open(3);
    tap("alliance.panel_settings/btn_5");
    tap("alliance.exit/btn_confirm");
    EXPECT_FALSE(client.isOpen("alliance.exit"));
    EXPECT_FALSE(client.isOpen("alliance.main"));
    EXPECT_FALSE(app::game_data->hasGuild());
    EXPECT_TRUE(app::game_data->allianceData->getAllianceData().isNone());
}

}  // namespace
