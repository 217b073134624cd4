// The ranking of an alliance's members.
#include "app/ui/rank/ranking.h"

#include <gmock/gmock.h>

#include "devserver/world/world.h"
#include "engine/codec/json.h"
#include "engine/ui/list.h"
#include "tools/drive/client_driver.h"

using app::ui::rank::Ranking;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Ranks the JSON list and keeps only the uids, so an expectation speaks of order alone. The parsed
// value is dereferenced unchecked, so members must be well-formed JSON.
std::vector<std::string> order(const char* members, Ranking by) {
    std::vector<std::string> ids;
    for (const auto& member : app::ui::rank::rankMembers(*eng::parseJson(members), by))
        ids.push_back(member.user.text("uid"));
    return ids;
}

TEST(RankMembers, EqualOnesStandByIdOrByWhoWasLast) {
    // 5.5 beats 5, so the fraction counts. The tie goes to the smaller id, compared as a number:
    // as text "12" would stand before "9".
    EXPECT_THAT(order(R"([{"user":{"uid":"12","all_fight":5}},{"user":{"uid":"9","all_fight":5}},
                          {"user":{"uid":"30","all_fight":5.5}}])",
                      Ranking::Combat),
                ElementsAre("30", "9", "12"));
    // Member 3 has 2 + 1 = 3 kills over two strata, level with the 3 of member 2, so the smaller
    // id comes first. Member 1 has no kill record and ranks last.
    EXPECT_THAT(order(R"([{"user":{"uid":"1"}},{"user":{"uid":"3"},"kill":{"stratum1":2,"stratum4":1}},
                          {"user":{"uid":"2"},"kill":{"stratum5":3}}])",
                      Ranking::Kills),
                ElementsAre("2", "3", "1"));
    // On equal donations the later donate_update_time, 200 against 100, goes first, which is the
    // reverse of the order by id.
    EXPECT_THAT(order(R"([{"user":{"uid":"1"},"donate":7,"donate_update_time":100},
                          {"user":{"uid":"2"},"donate":7,"donate_update_time":200}])",
                      Ranking::Donations),
                ElementsAre("2", "1"));
}

TEST(Rank, ShowsTheMembersAndThePlayersOwnPlace) {
    drive::ClientDriver client;
    client.signIn();
    client.open("mainscene");
    client.open("profile");
    client.wait(1);
    client.tap("profile/list_bottom_buttons/#1");
    ASSERT_TRUE(client.untilOpen("rank"));
    client.wait(1);
    EXPECT_EQ(client.text("rank/n20"), "战力");
    EXPECT_EQ(client.text("rank/n4/#0/n4"), "青崖");
    EXPECT_EQ(client.text("rank/n12/n4"), "青崖");

    client.tap("rank/n3/#2");
    client.wait(1);
    EXPECT_EQ(client.text("rank/n20"), "捐献");
    EXPECT_EQ(client.text("rank/n4/#0/n4"), "白露");
    EXPECT_EQ(client.text("rank/n4/#0/n5"), "2,520");
    EXPECT_FALSE(client.has("rank/n4/#7/n8"));

    // The list is refused from here on, so going back to the first tab must leave neither the old
    // title nor the player's own row, and the refusal must not turn up among the reports.
    client.server().faults().add({.request = "guild_ranking_list", .kind = dev::Fault::Kind::Refuse});
    client.tap("rank/n3/#0");
    client.wait(1);
    EXPECT_EQ(client.text("rank/n20"), "");
    EXPECT_FALSE(client.has("rank/n12"));
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

TEST(Rank, TellsWhoHasNoAllianceThatNobodyIsThere) {
    drive::ClientDriver client;
    client.signIn("new", "new");
    client.enterTown();
    client.open("rank");
    client.wait(1);
    // Without an alliance the screen stays open and shows its own notice instead of leading the
    // player to alliance.join.
    EXPECT_TRUE(client.has("rank/nobody"));
    EXPECT_FALSE(client.isOpen("alliance.join"));
}

}  // namespace
