// The first days of a player who does the sensible thing: there is always something to do.
#include <gmock/gmock.h>

#include "tests/base/temp_folder.h"
#include "tools/play/days.h"

namespace {

play::Standing standing(play::Player& player) {
    return play::Standing::of(player.world(), player.onServer());
}

TEST(FirstDays, LeadOnThroughTheMainTasks) {
    play::Player player({.days = 3});
    std::string told;
    // told gathers a line for each day and is printed only when a check fails, to show where the
    // player got stuck.
    const int standstill = play::playDays(player, 3, [&](const std::string& day) { told += day + "\n"; });
    const play::Standing now = standing(player);
    EXPECT_EQ(standstill, 0) << told;
    EXPECT_GE(now.residence, 6) << told;
    EXPECT_GE(now.task, 18) << told;
    EXPECT_GE(now.chapter, 12) << told;
    EXPECT_GE(now.level, 7) << told;
}

TEST(FirstDays, AreThereAgainAfterARestart) {
    // Declared first, so the folder outlives both players that use the journal in it.
    TempFolder folder;
    const std::string journal = folder.path() + "/world.journal";
    std::string left, goods;
    {
        // This player is gone at the end of the block, before the second one opens the same
        // journal. Only the file carries the world over, and the two strings keep what to compare
        // with.
        play::Player player({.journal = journal});
        play::playDays(player, 1, [](const std::string&) {});
        left = standing(player).text();
        goods = player.onServer().status["res"].text("food");
    }
    play::Player again({.journal = journal});
    // Checked before come(), so a report could stem only from starting on the journal.
    EXPECT_THAT(again.client.takeReports(), testing::IsEmpty()) << "it comes out as it was";
    again.come();
    EXPECT_EQ(standing(again).text(), left);
    EXPECT_EQ(again.onServer().status["res"].text("food"), goods);
}

}  // namespace
