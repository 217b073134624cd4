// Where the fighters of a rally wait.
#include "app/rules/battle/rally_queue.h"

#include <gmock/gmock.h>

using namespace app::rules;
using namespace app::BATTLE_CONST;
using testing::ElementsAre;

namespace {

// The ids are the indices as text, and the first fighter is the leader.
std::vector<RolePtr> team(int size) {
    std::vector<RolePtr> team;
    for (int i = 0; i < size; ++i) {
        team.push_back(std::make_shared<RoleModel>(std::to_string(i)));
        team.back()->isLeader = i == 0;
    }
    return team;
}

// In the order of the team, not of the queue; 0 stands for a fighter without a spot.
std::vector<int> spots(const RallyQueue& queue, const std::vector<RolePtr>& team) {
    std::vector<int> spots;
    for (const RolePtr& role : team) spots.push_back(queue.spotOf(*role));
    return spots;
}

TEST(RallyQueue, TheLeaderMayStandApart) {
    RallyQueue queue(CAMP1, {667, 375});
    const auto fighters = team(4);
    queue.lineUp(fighters, true);
    // The leader has the first row of three to itself, in its middle spot 2, and the others start
    // with the second row at 4.
    EXPECT_THAT(spots(queue, fighters), ElementsAre(2, 4, 5, 6));
    EXPECT_EQ(queue.end(), queue.place(6));
    EXPECT_EQ(fighters[0]->getPosition(), (eng::Vec2{1017, 225}));
    EXPECT_EQ(fighters[1]->getPosition(), (eng::Vec2{1252, 375}));
    EXPECT_EQ(RallyQueue(CAMP2, {667, 375}).place(5), (eng::Vec2{107, 225}));
    queue.lineUp(fighters, false);
    EXPECT_THAT(spots(queue, fighters), ElementsAre(1, 2, 3, 4));
}

TEST(RallyQueue, LanesCloseUpOnTheirOwn) {
    RallyQueue queue(CAMP1, {});
    const auto fighters = team(11);
    queue.lineUp(fighters, false);
    // These three held spots 2, 3 and 5. A lane is every third spot, so 8 and 11 move up to 2 and
    // 5, and 6 and 9 to 3 and 6. The lane of 1, 4, 7 and 10 stays, which leaves 8 as the first
    // free spot.
    for (int gone : {1, 2, 4}) queue.leave(*fighters[gone]);
    EXPECT_EQ(queue.firstFree(), 2);
    EXPECT_EQ(queue.closeUp().size(), 4u);  // two in the second lane, two in the third
    EXPECT_THAT(spots(queue, fighters), ElementsAre(1, 0, 0, 4, 0, 3, 7, 2, 6, 10, 5));
    queue.put(fighters[1], queue.firstFree());
    EXPECT_EQ(queue.spotOf(*fighters[1]), 8);
}

TEST(RallyQueue, WhoFindsNoSpotStaysOutside) {
    RallyQueue queue(CAMP2, {});
    // One fighter too many: it gets spot 0 and keeps its position, and firstFree() gives 0 for a
    // full queue.
    const auto fighters = team(RallyQueue::SPOTS + 1);
    fighters.back()->setPosition({-350, 7});
    queue.lineUp(fighters, false);
    EXPECT_EQ(queue.spotOf(*fighters.back()), 0);
    EXPECT_EQ(fighters.back()->x, -350);
    EXPECT_EQ(queue.firstFree(), 0);
}

}  // namespace
