// The way into an alliance, played through the client.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/vo/game_data.h"
#include "devserver/handlers/api.h"
#include "devserver/world/alliance/alliances.h"
#include "engine/ui/list.h"
#include "engine/ui/text_input.h"
#include "tools/drive/in_town.h"

using eng::Value;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Key;

namespace {

const char* const NEWCOMER = "无名道友";

// The player signed in as "new" starts without an alliance. tap() and text() take paths below the
// alliance list, whereas client.tap() and client.text() need the whole path, screen included.
class Alliance : public drive::InTown {
  protected:
    Alliance() : InTown({.below = "alliance.alliance_list/"}) {}

    // A newcomer in town is met by the recommendation, which is closed here before the list opens.
    void openList(const Value& params = {}) {
        enterTown("new");
        client.tap("alliance_recommend/btn_win_close");
        client.open("alliance.alliance_list", params);
        client.wait(0.5);
    }
    // In the unfiltered list row n is alliance n + 1 of the world: row 1 is alliance 2, row 2 is
    // alliance 3.
    void choose(int row) { tap("list_alliance/#" + std::to_string(row) + "/lb_name"); }
    void search(const char* text) {
        tap("input_search");
        client.engine().type(text);
        tap("btn_search");
    }
    eng::Ref<eng::TextInput> input() {
        return std::dynamic_pointer_cast<eng::TextInput>(
            client.widget("alliance.alliance_list/input_search"));
    }
    // Sets two blanks and not an empty text, so blanks have to count as no search at all.
    void clearSearch() {
        input()->setText("  ");
        tap("btn_search");
    }
    std::string text(const std::string& path) { return client.text("alliance.alliance_list/" + path); }
    std::string name(int row) { return text("list_alliance/#" + std::to_string(row) + "/lb_name"); }
    int rows() {
        return std::dynamic_pointer_cast<eng::List>(client.widget("alliance.alliance_list/list_alliance"))
            ->count();
    }
    // The value shares its content with the world: set() on it changes the alliance the server
    // works with.
    Value stored(std::int64_t alliance) { return dev::allianceOf(world(), alliance); }
};

TEST_F(Alliance, ATouchBesideAWindowClosesIt) {
    // Touches a point beside the windows and reports whether the named one has gone within the
    // time allowed. The three windows stacked below are closed from the top down, one call for
    // each.
    const auto closes = [this](const char* screen) {
        client.wait(0.5);
        client.engine().tap({60, 300});
        return client.untilClosed(screen, 1);
    };
    enterTown("new");
    EXPECT_TRUE(closes("alliance_recommend"));
    client.open("alliance.alliance_list");
    client.wait(0.5);
    choose(1);
    EXPECT_TRUE(client.isOpen("alliance.alliance_list"));
    tap("list_alliance/#1/btn_look");
    client.tap("alliance.alliance_info/btn_humans");
    EXPECT_TRUE(closes("alliance.alliance_info_humans"));
    EXPECT_TRUE(closes("alliance.alliance_info"));
    EXPECT_TRUE(closes("alliance.alliance_list"));
}

TEST_F(Alliance, AnInvitationThatComesLateOpensOverNothing) {
    client.signIn("new", "new");
    // The town's question is answered after 3 seconds, but the player leaves after 1. The wait of
    // 4 below lets the answer arrive while the backpack is open.
    client.server().answerLate(3);
    client.open("mainscene");
    client.wait(1);
    client.server().answerLate(0);
    client.open("backpack");
    client.wait(4);
    EXPECT_TRUE(client.isOpen("backpack"));
    EXPECT_FALSE(client.isOpen("alliance_recommend"));
}

TEST_F(Alliance, ANewcomerFindsOneThatTakesEverybody) {
    enterTown("new");
    client.tap("alliance_recommend/btn_win_close");
    client.wait(0.5);
    client.tap("widget/alliance");
    ASSERT_TRUE(client.untilOpen("guide_trigger_pop"));
    client.wait(1);
    client.engine().tap({600, 100});
    ASSERT_TRUE(client.untilClosed("guide_trigger_pop"));
    EXPECT_EQ(app::game_guide_controller->getTriggerGuide(1), 101);
    client.wait(0.5);

    client.tap("alliance.join/btn_list");
    ASSERT_TRUE(client.untilOpen("alliance.alliance_list"));
    client.wait(0.5);
    // This one admits at once: the button makes the player a member and closes both the list and
    // the page it was opened from, where the other tests only leave an application.
    choose(2);
    EXPECT_EQ(text("lb_title"), "[GXD]归墟渡");
    EXPECT_EQ(text("lb_leader"), "掌门：谢无咎");
    tap("btn_action");
    EXPECT_EQ(app::game_data->getUserStatusByKey("guild_id").integer(), 3);
    EXPECT_FALSE(client.isOpen("alliance.alliance_list"));
    EXPECT_FALSE(client.isOpen("alliance.join"));
}

TEST_F(Alliance, TheHintComesOnce) {
    enterTown("new");
    app::game_data->setTriggerGuideData(1, 101);
    client.open("alliance.join");
    client.wait(1);
    EXPECT_FALSE(client.isOpen("guide_trigger_pop"));
}

TEST_F(Alliance, AnApplicationWaitsAndCanBeTakenBack) {
    openList();
    choose(1);
    EXPECT_EQ(text("btn_action"), "申请");
    tap("btn_action");
    EXPECT_EQ(text("btn_action"), "取消申请");
    EXPECT_EQ(text("lb_title"), "[CXM]赤霄盟") << "it stays chosen";
    const std::int64_t player = world().playerNamed(NEWCOMER)->id;
    EXPECT_THAT(dev::applicantsOf(world(), 2), ElementsAre(Key(player)));
    choose(0);
    EXPECT_EQ(text("btn_action"), "申请");

    // A search brings other rows, so the pending application has to be recognised in them, and
    // again in the whole list afterwards.
    search("赤霄");
    EXPECT_EQ(text("btn_action"), "取消申请");
    clearSearch();
    choose(1);
    EXPECT_EQ(text("btn_action"), "取消申请") << "also in the whole list";
    tap("btn_action");
    EXPECT_EQ(text("btn_action"), "申请");
    EXPECT_THAT(dev::applicantsOf(world(), 2), IsEmpty());
}

TEST_F(Alliance, AnApplicationThatWasRefusedMeanwhileLeadsToNoOtherAlliance) {
    openList();
    choose(1);
    tap("btn_action");
    const std::int64_t player = world().playerNamed(NEWCOMER)->id;
    // The leader refuses directly in the world while the button still offers to take the
    // application back. The next tap finds nothing to withdraw and must neither apply anew nor
    // move the choice.
    dev::api::guild_delete_request(world(), *dev::leaderOf(world(), 2), Value::map({{"role_id", player}}));
    tap("btn_action");
    EXPECT_EQ(text("lb_title"), "[CXM]赤霄盟");
    EXPECT_EQ(text("btn_action"), "申请");
}

TEST_F(Alliance, WhoIsLetInMeanwhileNeedNotApplyAgain) {
    openList();
    choose(1);
    tap("btn_action");
    dev::Player& newcomer = *world().playerNamed(NEWCOMER);
    dev::joinAlliance(world(), newcomer, 2);
    // joinAlliance changes the world, tellStatus lets the client know, and the list must then
    // close without a touch.
    dev::tellStatus(world(), newcomer);
    client.wait(1);
    EXPECT_FALSE(client.isOpen("alliance.alliance_list"));
}

TEST_F(Alliance, ARefusedApplicationChangesNothing) {
    openList();
    choose(3);
    const std::string full = text("lb_title");
    // With room for one the alliance is full, but the list on the screen was loaded before that
    // and still offers to apply.
    stored(4).set("max_num", 1);
    tap("btn_action");
    EXPECT_EQ(text("btn_action"), "申请");
    EXPECT_EQ(text("lb_title"), full);
}

TEST_F(Alliance, WhoLooksAtADissolvedOneStaysAtTheList) {
    openList();
    // The list was loaded before this, so row 1 still shows alliance 2, which no longer exists.
    dev::dissolveAlliance(world(), 2);
    tap("list_alliance/#1/btn_look");
    EXPECT_TRUE(client.isOpen("alliance.alliance_list"));
    EXPECT_FALSE(client.isOpen("alliance.join"));
}

TEST_F(Alliance, BlanksBringTheWholeListBackWithoutAsking) {
    openList();
    const int all = rows();
    search(" 归墟 ");
    EXPECT_EQ(rows(), 1);
    EXPECT_EQ(name(0), "[GXD]归墟渡");

    // A search request would now be refused, so the full row count proves that the list came back
    // without one. The fault thus stays unused and has to be cleared before the next real search.
    client.server().faults().add({.request = "guild_search", .kind = dev::Fault::Kind::Refuse});
    clearSearch();
    EXPECT_EQ(rows(), all);
    client.server().faults().clear();

    // Twelve characters, of which the field keeps ten.
    search("一二三四五六七八九十甲乙");
    EXPECT_EQ(input()->text(), "一二三四五六七八九十");
    EXPECT_EQ(rows(), 0);
    EXPECT_TRUE(client.has("alliance.alliance_list/lb_empty"));
    EXPECT_FALSE(client.has("alliance.alliance_list/btn_action"));
}

TEST_F(Alliance, ALetterToTheLeaderTakesTheKeyboardAlong) {
    openList();
    tap("btn_mail");
    ASSERT_TRUE(client.isOpen("mail.write"));
    // The list's field gives way while the letter lies above it, and it has to work again once the
    // letter is closed.
    EXPECT_FALSE(input()->enabled());
    app::rootController->closeView("mail.write");
    client.wait(0.5);
    EXPECT_TRUE(input()->enabled());
}

TEST_F(Alliance, MembersOnlyLookAround) {
    // With type 2 the button looks at an alliance instead of applying. No row is tapped, so the
    // check below concerns alliance 1, whose row is the first.
    openList(Value::map({{"type", 2}}));
    EXPECT_EQ(text("btn_action"), "查看");
    tap("btn_action");
    EXPECT_TRUE(client.isOpen("alliance.alliance_info"));
    EXPECT_FALSE(dev::applicantsOf(world(), 1).contains(world().playerNamed(NEWCOMER)->id));
}

TEST_F(Alliance, WhatPlayersWroteIsLiteral) {
    client.signIn("new", "new");
    // Set before the town opens, so the recommendation already carries these texts. The short name
    // is shown in brackets of its own, hence [[b]], and nothing in the texts may be taken for
    // formatting.
    stored(1).set("short_name", "[b]");
    stored(1).set("name", "<br/>{x=1}");
    stored(1).set("desc", "[color=#ff0000]红[/color]");
    stored(1).set("icon", "../../x_1");
    client.open("mainscene");
    client.wait(1);
    EXPECT_EQ(client.text("alliance_recommend/lb_name"), "[[b]]<br/>{x=1}");
    EXPECT_EQ(client.text("alliance_recommend/notice/lb_des"), "[color=#ff0000]红[/color]");
    client.tap("alliance_recommend/btn_win_close");
    client.open("alliance.alliance_list");
    client.wait(0.5);
    EXPECT_EQ(name(0), "[[b]]<br/>{x=1}");
    EXPECT_EQ(text("notice/lb_notice"), "[color=#ff0000]红[/color]");
}

TEST_F(Alliance, ARecommendedOneIsAppliedToAtOnce) {
    enterTown("new");
    EXPECT_EQ(client.text("alliance_recommend/lb_name"), "[TXG]听雪阁");
    // The fault is used up by one request: the first tap is refused and leaves the window open,
    // the second gets through.
    client.server().faults().add({.request = "guild_add_request", .kind = dev::Fault::Kind::Refuse});
    client.tap("alliance_recommend/btn_join");
    client.wait(0.5);
    EXPECT_TRUE(client.isOpen("alliance_recommend"));

    client.tap("alliance_recommend/btn_join");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("alliance_recommend"));
    EXPECT_TRUE(dev::applicantsOf(world(), 1).contains(world().playerNamed(NEWCOMER)->id));
}

TEST_F(Alliance, TheCardOfARecommendedOneOpensBelowIt) {
    enterTown("new");
    client.tap("alliance_recommend/btn_look");
    ASSERT_TRUE(client.untilOpen("alliance.alliance_info"));
    EXPECT_TRUE(client.isOpen("alliance_recommend"));
    // The card was opened below the recommendation and must still be there after that has closed.
    client.tap("alliance_recommend/btn_win_close");
    client.wait(0.5);
    EXPECT_EQ(client.text("alliance.alliance_info/lb_des2"), "掌门：白露");
    EXPECT_EQ(client.text("alliance.alliance_info/lb_des5"), "成员：8/62");
}

TEST_F(Alliance, TheRecommendationStaysInTheTown) {
    enterTown("new");
    ASSERT_TRUE(client.isOpen("alliance_recommend"));
    client.open("login");
    client.wait(1);
    EXPECT_FALSE(client.isOpen("alliance_recommend"));
}

// Gives the members' window a record made up here instead of one from the server, so the counts
// are known in advance.
class AllianceMembers : public drive::InTown {
  protected:
    // A leader, three of level 4, one of level 3, one without a level, and many plain members.
    static Value record() {
        Value members = Value::list(),
              official = Value::map({{"1", 5}, {"2", 4}, {"3", 4}, {"4", 4}, {"5", 3}});
        for (int id = 1; id <= 40; ++id) {
            members.push(
                Value::map({{"role_id", id}, {"nickname", "m" + std::to_string(id)}, {"fight", id}}));
            // Starting after 6 leaves member 6 without an entry. The ids 7 to 40 are the 34 plain
            // members that the last group counts.
            if (id > 6) official.set(std::to_string(id), 1);
        }
        return Value::map({{"leader", 1},
                           {"members", members},
                           {"official", official},
                           {"guild_titles", Value::list({Value::map({{"role_id", 0}, {"title_id", 1}})})}});
    }
    // The level decides which group is unfolded from the start: 4 opens the first, an empty value
    // none.
    void open(const Value& level) {
        client.signIn();
        client.open("mainscene");
        client.open(SCREEN, Value::list({record(), level}));
        client.wait(1);
    }
    std::string group(int index) { return std::string(SCREEN) + "/list_groups/#" + std::to_string(index); }
    // Counts the rows in the four groups. A folded one has 0, whatever number its heading shows.
    std::vector<int> shown() {
        std::vector<int> counts;
        for (int index = 0; index < 4; ++index)
            counts.push_back(
                std::dynamic_pointer_cast<eng::List>(client.widget(group(index) + "/list_members"))->count());
        return counts;
    }

    static constexpr const char* SCREEN = "alliance.alliance_info_humans";
};

TEST_F(AllianceMembers, StandInGroupsThatOpenAndClose) {
    open({});
    EXPECT_EQ(client.text(std::string(SCREEN) + "/leader/lb_name"), "m1");
    EXPECT_THAT(shown(), ElementsAre(0, 0, 0, 0));
    EXPECT_EQ(client.text(group(0) + "/lb_num"), "3/8");
    EXPECT_EQ(client.text(group(1) + "/lb_num"), "1");
    EXPECT_EQ(client.text(group(3) + "/lb_num"), "34");
    client.tap(group(3) + "/btn_arrow");
    client.wait(0.5);
    EXPECT_THAT(shown(), ElementsAre(0, 0, 0, 34));

    // A finger on the members moves the whole list.
    auto groups = std::dynamic_pointer_cast<eng::List>(client.widget(std::string(SCREEN) + "/list_groups"));
    client.engine().drag({700, 600}, {700, 300});
    client.wait(0.5);
    EXPECT_GT(groups->scroll().offset().y, 100);
    // Back by 400 after 300, so the list returns to its top and the arrow is in reach again.
    client.engine().drag({700, 300}, {700, 700});
    client.wait(1);
    client.tap(group(3) + "/btn_arrow");
    client.wait(0.5);
    EXPECT_THAT(shown(), ElementsAre(0, 0, 0, 0));
}

TEST_F(AllianceMembers, TheWorldMapShowsTheHighestAtOnce) {
    open(4);
    EXPECT_THAT(shown(), ElementsAre(3, 0, 0, 0));
}

}  // namespace
