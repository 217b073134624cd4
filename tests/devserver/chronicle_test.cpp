// What the server's milestones open is there once they have begun, and not before.
#include <algorithm>

#include <gtest/gtest.h>

#include "app/rules/building_kinds.h"
#include "app/rules/duration.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/town/buildings.h"
#include "tests/devserver/client.h"

namespace {

// The base Play is built first, so the server is already running when token's initializer logs in;
// player is looked up by that token and must stay declared after it. Both helpers return the
// highest level they come across, or 0 when nothing fits, so a test can compare exactly: too
// strong a find fails just as a missing one does.
struct ChronicleOfTheServer : testing::Test, Play {
    std::int64_t strongestKing() {
        std::int64_t strongest = 0;
        // One refresh shows just one enemy, so it takes many draws for the strongest to turn up.
        // The place is read again after each refresh because the refresh may put another seal
        // there, and enemies of another type than 2 are passed over.
        for (int times = 0; times < 100; ++times) {
            call("refresh_seal_enemy", Value::map(), token);
            const Value& seal = server.world().table("seal")[player.part<dev::Seals>().places[0]];
            if (seal.integer("type") == 2) strongest = std::max(strongest, seal.integer("level"));
        }
        return strongest;
    }
    // In the middle of the map, where nobody has looked yet.
    std::int64_t richestMine(int column) {
        // Column 20 looks at 20-51, 20-53 and 20-55 and keeps the highest level among all their
        // mines. Callers pass a new column each time, so mines laid out under an earlier milestone
        // are not measured again.
        std::int64_t richest = 0;
        for (const char* row : {"-51", "-53", "-55"})
            for (const auto& [position, mine] : dev::minesOf(server.world(), std::to_string(column) + row))
                richest = std::max(richest, server.world().table("mine")[mine.id].integer("level"));
        return richest;
    }

    std::string token = enter("late");
    dev::Player& player = *dev::playerOfSession(server.world(), token);
};

TEST_F(ChronicleOfTheServer, OpensStrongerKingsAndRicherMines) {
    constexpr int TOP = 25;
    // The loop yields const entries, so the level is set through a copy of the Value; the
    // assertion below makes sure the write reached the player's own building.
    for (const auto& [id, building] : player.buildings.entries())
        if (building.integer("config_id") == app::buildings::KIND_MAIN) Value(building).set("level", TOP);
    ASSERT_EQ(dev::levelOf(player, app::buildings::KIND_MAIN), TOP);

    struct Case {
        int days, milestone, king, mine;
    };
    int passed = 0, column = 20;
    // Days count from the start, while skip takes the difference: the row for day 5 follows day 1
    // and skips 4 days, plus 1.0 to land past the boundary. Kings and mines rise at different
    // milestones: 9 lifts the king from 3 to 4 and leaves mines at 7, 10 lifts mines alone to 8.
    for (const Case& one : {Case{0, 6, 2, 7}, {1, 7, 3, 7}, {5, 9, 4, 7}, {7, 10, 4, 8}, {11, 12, 5, 9}}) {
        server.skip((one.days - passed) * app::rules::DAY + 1.0);
        frame();
        passed = one.days;
        ASSERT_EQ(dev::milestones(server.world()).size(), one.milestone);
        EXPECT_EQ(strongestKing(), one.king) << "milestone " << one.milestone;
        EXPECT_EQ(richestMine(column++), one.mine) << "milestone " << one.milestone;
    }
}

TEST_F(ChronicleOfTheServer, RewardsTheBestAlliancesInTheEnd) {
    constexpr std::int64_t LAST = 12;
    dev::World& world = server.world();
    const auto pass = [&](int days) {
        server.skip(days * app::rules::DAY + 1.0);
        frame();
    };
    pass(11);
    ASSERT_EQ(dev::milestones(world).size(), LAST);
    EXPECT_EQ(dev::progressOf(world, LAST), 0) << "whatever else is held";
    dev::takeTemple(world, "20-55", 2);
    EXPECT_EQ(dev::progressOf(world, LAST), 1);
    // Taken before the last milestone ends, so the rewards are checked against the order that
    // stood then. Ranks 1 and 2 are both used below, hence at least two entries.
    const auto ranking = dev::rankingOf(world, LAST);
    ASSERT_GE(ranking.size(), 2U);
    EXPECT_EQ(ranking[0].alliance, 2);

    pass(7);
    EXPECT_TRUE(dev::isReached(world, LAST));
    // Ranks start at 1 and the list at 0, so rank 2 is ranking[1], while history_rank is keyed by
    // the rank itself. The first member stands for the alliance, and found is checked before it is
    // dereferenced.
    for (int rank : {1, 2}) {
        dev::Player& member = *dev::membersOf(world, ranking[rank - 1].alliance)[0];
        const auto& mails = member.part<dev::Mailbox>().mails;
        const auto found =
            std::ranges::find(mails, "问鼎天道", [](const Value& mail) { return mail.text("title"); });
        ASSERT_NE(found, mails.end());
        EXPECT_EQ((*found)["annex"]["reward"], world.table("history_rank")[rank]["reward"]);
    }
}

}  // namespace
