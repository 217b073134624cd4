// The server's milestones, played through the client. The world begins with the sixth one running.
#include <gmock/gmock.h>

#include "app/ui/history/milestones.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/town/buildings.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using eng::Value;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

// The tests reach a row through row() and read or tap the path it returns. The history window
// shares one list, so the place row() scrolled to last is where the next look finds it.
class History : public drive::InTown {
  protected:
    void open(const char* account = "early") {
        enterTown(account);
        client.open("history");
        client.wait(1);
    }
    // Positions count from 1 and paths from 0, so row(6, "pgb") scrolls to index 5 and returns
    // "history/list_content/#5/pgb". The scroll moves the list for real, so use the path before
    // asking for another row.
    std::string row(int position, const std::string& part) {
        auto list = std::dynamic_pointer_cast<eng::List>(client.widget("history/list_content"));
        list->scrollTo(position - 1, 0, eng::List::Place::Start);
        client.wait(0.1);
        return "history/list_content/#" + std::to_string(position - 1) + "/" + part;
    }
};

TEST_F(History, TellsHowEachMilestoneWent) {
    open();
    // Asked by a plain path, because row() would scroll there itself and hide where the window
    // opened.
    EXPECT_TRUE(client.has("history/list_content/#5/pgb")) << "it opens at the present one";
    EXPECT_THAT(client.text(row(1, "lb_result")), StartsWith("已达成 "));
    EXPECT_EQ(client.text(row(5, "lb_result")), "已结束 1/2");
    EXPECT_EQ(client.text(row(5, "lb_status")), "未达成");
    EXPECT_EQ(client.text(row(6, "pgb/title")), "24/60");
    // Only hours and minutes are compared, since the seconds run on while the test does.
    EXPECT_THAT(client.text(row(6, "lb_result")), HasSubstr("23:59:"));
    EXPECT_EQ(client.text(row(7, "lb_result")), "尚未开始");
    EXPECT_FALSE(client.has(row(7, "btn_view_guild")));

    client.tap(row(12, "btn_show_reward"));
    EXPECT_TRUE(client.untilOpen("history.reward_preview"));
    client.wait(0.5);
    // Path "#3" is the fourth row and covers two ranks, so a row's index doesn't tell its rank.
    EXPECT_EQ(client.text("history.reward_preview/list_view/#3/lb_rank"), "第4-5名");
    client.tap("history.reward_preview/btn_back");
    client.wait(0.5);
    client.tap(row(6, "btn_view_guild"));
    EXPECT_TRUE(client.untilOpen("history.rank"));
    client.wait(0.5);
    EXPECT_EQ(client.text("history.rank/list_view/#0/lb_name"), "[TXG]听雪阁");
}

TEST_F(History, CountsWhatIsDoneWhileAMilestoneRuns) {
    enterTown();
    dev::Player& player = *world().playerNamed("青崖");
    dev::startStronghold(world(), player, 1, "15-17", false);
    // The sixth milestone begins at 24, as the window shows in the test above, so this stronghold
    // makes it 25.
    client.server().skip(7200);
    EXPECT_EQ(dev::progressOf(world(), 6), 25);
    // The sixth has less than a day left, so this skip ends it and the seventh runs.
    client.server().skip(86400);
    const auto fights = [&](std::int64_t king) { dev::countFeat(world(), dev::Feat::DEFEAT_KING, 1, king); };
    fights(1);  // too weak to count
    fights(2);
    EXPECT_EQ(dev::progressOf(world(), 7), 1);
    // The seventh lasts just under two days, so this brings the eighth.
    client.server().skip(2 * 86400);
    dev::takeTemple(world(), "24-19", 1);
    EXPECT_GT(dev::progressOf(world(), 8), 0);
    EXPECT_FALSE(dev::isReached(world(), 8)) << "it counts who holds it in the end";
    client.server().skip(2 * 86400);
    EXPECT_TRUE(dev::isReached(world(), 8));
}

TEST_F(History, PaysOnceForAMilestone) {
    open();
    const auto owned = [] { return app::game_data->player->countItemForId("2602"); };
    // Taken before the tap, so that the test looks at the gain and not at what the account happens
    // to own.
    const std::int64_t before = owned();
    client.tap(row(1, "btn_reward"));
    closeRewards();
    EXPECT_EQ(owned(), before + 5);
    EXPECT_EQ(client.text(row(1, "lb_status")), "已领取");
    EXPECT_FALSE(client.has(row(1, "btn_reward")));
}

TEST_F(History, AsksForTheNextMilestoneWhenOneEnds) {
    open();
    client.server().skip(86400);
    // Only the server's clock was moved. The client has to find out by itself, so this keeps
    // looking for up to five seconds, and row() scrolls again on each try.
    ASSERT_TRUE(client.until([&] { return client.has(row(7, "pgb")); }, 5));
    EXPECT_EQ(client.text(row(6, "lb_result")), "已结束 24/60");
    EXPECT_THAT(client.text(row(7, "lb_result")), StartsWith("剩余时间： 1天23:59:"));
}

TEST_F(History, KeepsRewardsUntilTheMainBuildingIsHighEnough) {
    open("new");
    EXPECT_TRUE(client.has("history/lb_des"));
    EXPECT_TRUE(client.has("history/list_content/#0/title")) << "it opens at its top";
    // A tripwire: if the tap did send the request, the server would answer 500 and the client
    // would have a failure to tell of. No tips window therefore means no request.
    client.server().faults().add(
        {.request = "history_get_reward", .kind = dev::Fault::Kind::Http, .value = 500});
    client.tap(row(1, "btn_reward"));
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("common.game_tips")) << "nothing was asked";
}

TEST(HistoryFeatures, StandInTheirRowsTexts) {
    // The number after the last underscore is the type and the rest is the icon, so
    // "history_icon_b_2" gives "history_icon_b" and 2. Texts are matched by position, and "0"
    // stands for no features.
    const auto features = app::ui::history::readFeatures("history_icon_a_1,history_icon_b_2", "one|two");
    ASSERT_EQ(features.size(), 2u);
    EXPECT_EQ(features[1].func_icon, "history_icon_b");
    EXPECT_EQ(features[1].func_type, 2);
    EXPECT_EQ(features[1].func_des, "two");
    EXPECT_THAT(app::ui::history::readFeatures("0", ""), IsEmpty());
}

}  // namespace
