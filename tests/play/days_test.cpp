// The first days of a player who does the sensible thing: there is always something to do.
#include <gmock/gmock.h>

#include "tools/play/days.h"

namespace {

TEST(FirstDays, LeadOnThroughTheMainTasks) {
    play::Player player({.days = 3});
    std::string told;
    const int longestWait = play::playDays(player, 3, [&](const std::string& day) { told += day + "\n"; });
    const auto now = play::Standing::of(player.world(), player.onServer());
    EXPECT_LE(longestWait, 2) << told;
    EXPECT_GE(now.residence, 6) << told;
    EXPECT_GE(now.task, 18) << told;
    EXPECT_GE(now.chapter, 12) << told;
    EXPECT_GE(now.level, 7) << told;
}

}  // namespace
