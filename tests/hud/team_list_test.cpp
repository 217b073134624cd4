// The list of the player's teams and scouting birds.
#include "app/ui/countdowns.h"
#include "app/vo/queue_data.h"
#include "devserver/handlers/push.h"
#include "devserver/world/battle/teams.h"
#include "devserver/world/map/scouts.h"
#include "engine/ui/ui.h"
#include "tests/hud/hud.h"

using namespace app;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The tests put teams, birds or rallies straight into the development server's world, open the
// list with the button in the town and read its rows back as the client draws them. Rows count
// from zero and teams come before birds, so with the player's two teams row 1 is team 2 and the
// first bird is row 2. Row numbers shift when something leaves the list, which several tests rely
// on. The last test does without the list and drives the countdowns directly.
class TeamListTest : public HudTest {
  protected:
    dev::World& world() { return client.server().world(); }
    dev::Player& player() { return *world().playerNamed("青崖"); }
    dev::Team& team(int number) { return *dev::teamOf(player(), number); }

    // The wait lets the client take in the pushed change before the test goes on. The number must
    // belong to a team the player has, because team() dereferences what it finds.
    void send(int number, int status, const char* block, Value target = {}) {
        dev::sendTeam(world(), player(), team(number), status, 4, block, std::move(target));
        client.wait(0.2);
    }
    // A failed assertion in here leaves only this helper, so the calling test still runs its own
    // checks.
    void open() {
        client.tap("widget/btn_open");
        ASSERT_TRUE(client.untilOpen("teamlist"));
        client.wait(0.8);
    }
    std::string row(int index, const char* label) {
        return client.text("teamlist/list/#" + std::to_string(index) + "/" + label);
    }
    bool shows(int index, const char* child) {
        return client.has("teamlist/list/#" + std::to_string(index) + "/" + child);
    }
    void tap(int index, const char* child) {
        client.tap("teamlist/list/#" + std::to_string(index) + "/" + child);
        client.wait(0.8);
    }
};

TEST_F(TeamListTest, AGatheringTeamIsCalledBackAndThenDisbanded) {
    const auto now = world().second();
    // The times are absolute server seconds. With 600 left the row must begin with "00:", so a
    // team's time starts with the hours; in minutes it would begin with "10:" or "09:".
    send(2, dev::TEAM_STATUS::PICK, "16-16", Value::map({{"start_time", now}, {"finish_time", now + 600}}));
    open();
    EXPECT_EQ(row(1, "lb_pos"), "(不周山)");
    EXPECT_THAT(row(1, "pgb"), testing::StartsWith("00:"));
    // Row 0 holds the team that was not sent out, so it shows that the button depends on the team
    // and not on the list.
    EXPECT_FALSE(shows(0, "btnSkip"));
    EXPECT_TRUE(shows(1, "btnSkip"));

    // The order matters: calling back leaves the team in row 1, where the second round finds it to
    // disband it. Both buttons ask first and act after the confirmation.
    for (const char* button : {"btnRevert", "btnFire"}) {
        tap(1, button);
        ASSERT_TRUE(client.isOpen("common.game_tips")) << button;
        client.tap("common.game_tips/btn_confirm");
        client.wait(1);
        EXPECT_EQ(team(2).status, dev::TEAM_STATUS::IDLE);
    }
    // Both rounds end with an idle team, so the status cannot tell them apart. The lost cards and
    // the missing row prove the disbanding.
    EXPECT_TRUE(team(2).cards.empty());
    EXPECT_EQ(std::dynamic_pointer_cast<eng::List>(client.widget("teamlist/list"))->count(), 1);
}

TEST_F(TeamListTest, ABirdLeavesTheListWhenItIsHome) {
    const auto now = world().second();
    auto bird = [](int id, const char* aim, std::int64_t back) {
        return Value::map({{"id", id},
                           {"status", 2},
                           {"target_id", aim},
                           {"district_id", 1},
                           {"type", "1"},
                           {"complete_time", back}});
    };
    // The first bird is due within three seconds, so the four rows must be counted soon after the
    // list opens. The second stays away for the whole test.
    player().part<dev::Scouts>().birds =
        Value::list({bird(1, "24-19", now + 3), bird(2, "16-18", now + 3900)});
    open();
    auto list = std::dynamic_pointer_cast<eng::List>(client.widget("teamlist/list"));
    ASSERT_EQ(list->count(), 4);
    EXPECT_EQ(row(2, "lb_aim"), "力之道院");
    EXPECT_EQ(row(3, "lb_aim"), "界碑");
    // 3900 seconds are 65 minutes, or 64 and some seconds once a moment has passed. Unlike a
    // team's time, a bird's is not split into hours.
    EXPECT_THAT(row(3, "lb_countdown"), testing::MatchesRegex("6[45]:.*"));
    EXPECT_TRUE(client.until([&] { return list->count() == 3; }));
    // With the first bird gone, the second moves up from row 3 to row 2.
    EXPECT_EQ(row(2, "lb_aim"), "界碑");
}

TEST_F(TeamListTest, ADisbandedTeamLeavesNoRowWhileTheBirdsAreAskedFor) {
    const auto later = world().second() + 3900;
    player().part<dev::Scouts>().birds = Value::list({Value::map(
        {{"id", 1}, {"status", 2}, {"target_id", "16-18"}, {"type", "1"}, {"complete_time", later}})});
    open();
    auto list = std::dynamic_pointer_cast<eng::List>(client.widget("teamlist/list"));
    ASSERT_EQ(list->count(), 3);
    // Added after the list has opened, so that the first load is quick and the request that
    // follows the disbanding is the slow one. The look after two seconds then falls before its
    // answer.
    client.server().faults().add(
        {.request = "get_explore_teams", .kind = dev::Fault::Kind::Slow, .value = 4});
    tap(1, "btnFire");
    client.tap("common.game_tips/btn_confirm");
    client.wait(2);
    list->refresh();  // as when a row is scrolled into view
    // Two teams and a bird made three rows. Without team 2 there are two, and the bird takes row
    // 1, which the team had.
    EXPECT_EQ(list->count(), 2);
    EXPECT_TRUE(client.until([&] { return row(1, "lb_aim") == "界碑"; }));
}

// Who leads a rally with this very team ends it for all, a guest only leaves it.
TEST_F(TeamListTest, ARallyEndsWithItsLeaderButNotWithAGuest) {
    dev::Player& friendly = *world().playerNamed("白露");
    auto rally = [&](dev::Player& leader, int leading, dev::Player& guest, int joining) {
        dev::push::ga_create(
            world(), leader,
            Value::map(
                {{"ga_info", Value::map({{"aim_info", Value::map({{"aim_type", 11}, {"aim_id", "14-13"}})},
                                         {"members", Value::list({Value::map({{"team_index", leading}})})},
                                         {"duration_index", 3}})}}));
        // The rally gets its id when it is created, so it is read from the leader's team before
        // the guest can join with it.
        const Value id = dev::teamOf(leader, leading)->target["ga_id"];
        dev::push::ga_join(world(), guest,
                           Value::map({{"ga_id", id}, {"joiner", Value::map({{"team_index", joining}})}}));
        client.wait(0.5);
    };
    // This works for both roles, since the player takes part with team 2 in either rally and that
    // team stays in row 1.
    auto callBack = [&] {
        tap(1, "btnRevert");
        client.tap("common.game_tips/btn_confirm");
        client.wait(1);
        EXPECT_EQ(team(2).status, dev::TEAM_STATUS::IDLE);
    };
    rally(friendly, 1, player(), 2);
    open();
    EXPECT_THAT(row(1, "lb_des"), testing::StartsWith("集结中 00:0"));
    EXPECT_EQ(row(1, "lb_aim"), "风之道院");
    callBack();
    EXPECT_EQ(dev::teamOf(friendly, 1)->status, dev::TEAM_STATUS::GA_HEJI);
    // The guest's leaving has not ended this rally, so it is cancelled here to free the friend's
    // team 1 for the next one.
    dev::push::ga_cancel(world(), friendly,
                         Value::map({{"ga_id", dev::teamOf(friendly, 1)->target["ga_id"]}}));

    // Now the roles are swapped while the list stays open. Calling back the leader's team must set
    // the guest's team idle too.
    rally(player(), 2, friendly, 1);
    callBack();
    EXPECT_EQ(dev::teamOf(friendly, 1)->status, dev::TEAM_STATUS::IDLE);
}

TEST_F(TeamListTest, ATeamAgainstASealNamesTheMonsterAsItsPlace) {
    const Value aim = Value::map({{"aim_type", 15}, {"aim_id", "3"}});
    // Only the team's state is sent, with an empty block and no rally behind it. The row has to
    // take its place from the aim, whose id 3 appears as the level in "3级".
    send(2, dev::TEAM_STATUS::GA_HEJI, "",
         Value::map({{"ga_id", "7"}, {"aim_info", aim}, {"end_time", world().second() + 300}}));
    open();
    EXPECT_FALSE(shows(1, "sp_pos"));
    EXPECT_THAT(row(1, "lb_aim"), testing::StartsWith("3级"));
    // Compared with the row's own text, so the monster's name need not be written here.
    EXPECT_EQ(row(1, "lb_pos"), "(" + row(1, "lb_aim") + ")");
}

// --- the times of rows

TEST_F(HudTest, ARowThatIsUsedAgainShowsOnlyItsLatestCountdown) {
    Countdowns countdowns;
    auto label = eng::make<eng::Widget>(), gone = eng::make<eng::Widget>();
    const std::int64_t now = game_data->getServerTime();
    std::vector<std::string> told;
    auto tells = [&](const char* name) {
        // The name is captured by value because the inner function outlives the call that made it.
        return [&told, name](std::int64_t left) { told.push_back(name + std::to_string(left)); };
    };
    countdowns.start(label, now + 5, tells("old "));
    countdowns.start(gone, now + 5, tells("gone "));
    // A second start for the same label replaces the first, so "old" must not be heard again. Its
    // end starts yet another countdown for that label from within the callback, which must neither
    // be lost nor end twice.
    countdowns.start(label, now + 1, tells("new "), [&] {
        told.push_back("over");
        countdowns.start(label, now + 100, tells("next "));
    });
    // Each start reports the time left at once, before any second has passed: 5, 5 and 1.
    EXPECT_THAT(told, ElementsAre("old 5", "gone 5", "new 1"));
    told.clear();
    // This gives up the test's hold on the widget. Its countdown must not speak first at the next
    // second, where "new 0" is expected.
    gone = nullptr;
    client.wait(3.5);
    ASSERT_GE(told.size(), 3u);
    EXPECT_EQ(told[0], "new 0");
    EXPECT_EQ(told[1], "over");
    EXPECT_EQ(std::ranges::count(told, "over"), 1);
    EXPECT_THAT(told.back(), HasSubstr("next "));
}

}  // namespace
