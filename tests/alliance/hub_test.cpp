// The hub of the player's own alliance and its pages.
#include "tests/alliance/hub.h"
#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "devserver/handlers/api.h"
#include "devserver/world/town/buildings.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"

using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TEST_F(Hub, ShowsOnePageAtATime) {
    client.tap("widget/alliance");
    ASSERT_TRUE(client.untilOpen("alliance.panel_infos"));
    client.wait(0.5);
    EXPECT_EQ(client.text("alliance.panel_infos/lb_name"), "听雪阁[TXG]");
    EXPECT_EQ(client.text("alliance.panel_infos/value5/lb_value"), "8/62");

    // Page 1 already shows, so tapping its tab while guild_info is refused must leave it open. The
    // fault is cleared before tab 3 is tapped, which has to work.
    client.server().faults().add({.request = "guild_info", .kind = dev::Fault::Kind::Refuse});
    tap("alliance.main/btn_tab1");
    EXPECT_TRUE(client.isOpen("alliance.panel_infos")) << "it stays as it is";
    client.server().faults().clear();
    tap("alliance.main/btn_tab3");
    EXPECT_FALSE(client.isOpen("alliance.panel_infos"));
    EXPECT_TRUE(client.isOpen("alliance.panel_settings"));
    tap("alliance.main/btn_back");
    EXPECT_FALSE(client.isOpen("alliance.panel_settings"));
    EXPECT_TRUE(app::game_data->allianceData->getAllianceData().isNone());
}

TEST_F(Hub, WhoWasSentAwayKeepsNoWindowOfTheAlliance) {
    const auto chats = [this] {
        return std::dynamic_pointer_cast<eng::List>(client.widget("widget/chatList"))->count();
    };
    EXPECT_EQ(chats(), 2);
    open();
    client.open("alliance.science");
    client.wait(0.5);
    // The player is still a member on the server: the refusal with 606 alone sends the client to
    // alliance.join, closes both alliance windows and takes away one of the two chats.
    client.server().faults().add(
        {.request = "guild_ranking_list", .kind = dev::Fault::Kind::Refuse, .value = 606});
    client.open("rank");
    ASSERT_TRUE(client.untilOpen("alliance.join"));
    client.wait(0.1);
    EXPECT_FALSE(client.isOpen("alliance.main"));
    EXPECT_FALSE(client.isOpen("alliance.science"));
    EXPECT_EQ(chats(), 1);
}

TEST_F(Hub, WhoWasSentAwayIsNotBackWithAnOlderAnswer) {
    const auto late = [this](const char* request, double seconds) {
        client.server().faults().add({.request = request, .kind = dev::Fault::Kind::Slow, .value = seconds});
    };
    // Holds the friends' answer back for a second, so that it is still under way when the player
    // leaves the alliance.
    late("friend_list", 1);
    late("check_main_town_badge", 5);
    client.open("friend");
    client.wait(0.2);
    dev::leaveAlliance(world(), player());
    // Set after the friends were asked for, so 77 at the end shows that the late answer did not
    // bring older figures back.
    Value(player().status["res"]).set("crystal", 77);
    client.open("alliance.gift");
    ASSERT_TRUE(client.untilOpen("friend"));
    EXPECT_EQ(app::game_data->getUserStatusByKey("res"_k).num("crystal"_k), 77);
    EXPECT_TRUE(client.isOpen("alliance.join"));
    EXPECT_FALSE(app::game_data->hasGuild());
}

TEST_F(Hub, ComesAnewBelowWhatIsOpen) {
    open();
    tap("alliance.main/btn_tab2");
    client.wait(1);
    client.open("alliance.settings.official_info");
    client.wait(1);
    // A copy from before the renewal. From here on the name hides the fixture's open().
    const auto open = client.openScreens();
    // With guild_info a second late, the hub can be ready after the window above it; the order of
    // the screens must not follow the order of the answers.
    client.server().faults().add(
        {.request = "guild_info", .kind = dev::Fault::Kind::Slow, .value = 1, .times = 9});
    app::rootController->renewScreens();
    client.wait(5);
    EXPECT_EQ(client.openScreens(), open);
}

TEST_F(Hub, SaysWhatIsMissing) {
    // Changed before signIn(), so that the client loads it. A notice of mere blanks counts as
    // none, an empty short name takes its brackets along (听雪阁, not 听雪阁[TXG]), and level 0 of
    // building 4 keeps btn_3 from opening its window.
    Value alliance = dev::allianceOf(world(), 1);
    alliance.set("desc", " \n ");
    alliance.set("short_name", "");
    dev::buildingOf(player(), 4).set("level", 0);
    client.signIn();
    open();
    EXPECT_EQ(client.text("alliance.panel_infos/lb_name"), "听雪阁");
    EXPECT_EQ(client.text("alliance.panel_infos/notice/lb_notice"), "掌门尚未留下公告");
    tap("alliance.panel_infos/btn_3");
    EXPECT_FALSE(client.isOpen("alliance.cooperation"));
}

TEST_F(Hub, ItsTutorialBeginsAnewUntilItWasSeenToTheEnd) {
    // Step 203 lies in the middle of 201 to 205. The hub must start again at 201, which makes five
    // taps; after 205 a change of tabs does not bring the guide back.
    app::game_data->setTriggerGuideData(2, 203);
    open();
    for (int step = 201; step <= 205; ++step) {
        ASSERT_TRUE(client.untilOpen("guide_trigger_pop"));
        client.wait(0.5);
        client.engine().tap({600, 40});
        client.wait(0.5);
        EXPECT_EQ(app::game_guide_controller->getTriggerGuide(2), step);
    }
    EXPECT_FALSE(client.isOpen("guide_trigger_pop"));
    tap("alliance.main/btn_tab2");
    tap("alliance.main/btn_tab1");
    EXPECT_FALSE(client.isOpen("guide_trigger_pop"));
}

TEST_F(Hub, ClosesWithItsAlliance) {
    open();
    // The time runs out after 5 seconds: at 3 the hub is still open, at 3 + 5 = 8 it has closed.
    // The player leaves in between, and the client has to find that out.
    const double end = app::game_data->getServerTime() + 5;
    app::rootController->updateMsg("firetick"_k, end, "alliance.main");
    client.wait(3);
    EXPECT_TRUE(client.isOpen("alliance.main"));
    dev::leaveAlliance(world(), player());
    client.wait(5);
    EXPECT_FALSE(client.isOpen("alliance.main"));
    EXPECT_FALSE(app::game_data->hasGuild()) << "the town has asked how things stand";
}

TEST_F(Hub, LeadsToAnotherAllianceWhenItsOwnIsNoMore) {
    dev::dissolveAlliance(world(), 1);
    open();
    EXPECT_TRUE(client.isOpen("alliance.join"));
}

TEST_F(Hub, ClosesForAMemberWhoIsRemoved) {
    client.wait(2);  // the push channel is open
    open();
    dev::leaveAlliance(world(), player());
    // Pushes the new status to the client, so the hub closes without a tap from the player.
    dev::tellStatus(world(), player());
    client.wait(2);
    EXPECT_FALSE(client.isOpen("alliance.main"));
    EXPECT_FALSE(client.isOpen("alliance.panel_infos"));
}

TEST_F(Hub, WhoIsDemotedHasNoSayInWhatIsOpen) {
    client.wait(2);  // the push channel is open
    open();
    client.open("alliance.applicants");
    ASSERT_TRUE(client.untilOpen("alliance.applicants"));
    dev::api::guild_set_official(world(), *dev::leaderOf(world(), player().alliance()),
                                 Value::map({{"role_id", player().id}, {"level", 1}}));
    client.wait(2);
    EXPECT_FALSE(client.isOpen("alliance.applicants"));
}

class HubMembers : public Hub {
  protected:
    // A folded group has an empty list_members, so {3, 0, 0, 0} means that the first of the four
    // groups is unfolded and shows three.
    std::vector<int> shown() {
        std::vector<int> counts;
        for (int group = 0; group < 4; ++group)
            counts.push_back(
                std::dynamic_pointer_cast<eng::List>(client.widget("alliance.panel_humans/list_groups/#" +
                                                                   std::to_string(group) + "/list_members"))
                    ->count());
        return counts;
    }
    // The tap leaves the popup open. No popup at all counts as 0 actions.
    int actions(const std::string& member) {
        tap("alliance.panel_humans/" + member);
        if (!client.has("popup/list_action")) return 0;
        return std::dynamic_pointer_cast<eng::List>(client.widget("popup/list_action"))->count();
    }
};

TEST_F(HubMembers, OpenOnTheirOwnGroupAndDoWhatTheirLevelAllows) {
    const char* const official = "list_groups/#0/list_members/#0";
    struct Case {
        int level;
        std::vector<int> open;
        int onMember, onLeader;
    };
    // The player's own group unfolds: group 0 at level 4, group 1 at level 3. The leader stands
    // outside the groups, so at level 5 none is open, and the tap on the leader is then one on the
    // player, with 0 actions.
    for (const Case& one : {Case{4, {3, 0, 0, 0}, 4, 2}, {3, {0, 3, 0, 0}, 2, 2}, {5, {0, 0, 0, 0}, 5, 0}}) {
        // 白露 holds level 5 except where the player does, so that each case has one leader.
        dev::officeOf(player("白露")).level = one.level == 5 ? 1 : 5;
        dev::officeOf(player()).level = one.level;
        open(2);
        EXPECT_EQ(shown(), one.open) << "level " << one.level;
        // The member to be tapped is in group 0, which has to be unfolded first where it is not
        // the player's own.
        if (!one.open[0]) tap("alliance.panel_humans/list_groups/#0/btn_arrow");
        EXPECT_EQ(actions(official), one.onMember) << "level " << one.level;
        tap("alliance.main/btn_tab3");
        tap("alliance.main/btn_tab2");
        EXPECT_EQ(actions("leader/avatar"), one.onLeader) << "level " << one.level;
        client.open("mainscene");
        client.wait(1);
    }
}

}  // namespace
