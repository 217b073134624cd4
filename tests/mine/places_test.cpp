// What a player can do at flags, forts and temples, and how a monster wanders.
#include "app/rules/places.h"

#include <gmock/gmock.h>

#include "app/rules/wanderer.h"

namespace app::rules {

// Each row gives a state, a side, and the number and buttons expected for them. The last row
// checks a status no other row uses: 9 has to give number 0 and no buttons, even for the owner.
TEST(Places, FlagsOfferWhatTheSideMayDo) {
    constexpr Side OWNER = Side::Owner, ATTACKER = Side::Attacker, OTHER = Side::Other;
    const struct {
        PlaceState state;
        Side side;
        PlaceActions actions;
    } cases[] = {
        {{0, false, false}, OTHER, {0, {"btnDetect", "btnGa"}}},
        {{0, true, true}, ATTACKER, {1, {"btnDetect", "btnSupportGA"}}},
        {{1, false, false}, OTHER, {3, {"btnBuild"}}},
        {{2, false, false}, OWNER, {4, {"btnSupport"}}},
        {{2, true, true}, OTHER, {5, {}}},
        {{3, true, true}, OTHER, {8, {"btnDetect", "btnGa"}}},
        {{3, true, false}, OWNER, {9, {"btnWatchBattle"}}},
        {{4, false, false}, OWNER, {10, {"btnSupport", "btnFireFighting", "btnFireFightingByGuildCoin"}}},
        {{4, false, false}, OTHER, {10, {"btnDetect", "btnGa"}}},
        {{5, true, false}, ATTACKER, {15, {"btnWatchBattle"}}},
        {{9, false, false}, OWNER, {0, {}}},
    };
    for (const auto& [state, side, actions] : cases) {
        SCOPED_TRACE(testing::Message() << "status " << state.status << " side " << static_cast<int>(side));
        EXPECT_EQ(strongholdActions(state, side), actions);
    }
}

// Buttons are compared by their exact text. Temples say btnGA where flags and forts say btnGa, so
// a row cannot simply be copied from one table to the other.
TEST(Places, TemplesOfferWhatTheSideMayDo) {
    constexpr Side OWNER = Side::Owner, ATTACKER = Side::Attacker, OTHER = Side::Other;
    const struct {
        PlaceState state;
        Side side;
        PlaceActions actions;
    } cases[] = {
        {{5, false, false}, OWNER, {2, {"btnDetect", "btnGA"}}},
        {{5, true, true}, OWNER, {3, {"btnSupport"}}},
        {{5, true, true}, ATTACKER, {3, {"btnSupportGA", "btnDetect"}}},
        {{5, true, false}, OTHER, {4, {"btnWatchBattle"}}},
        {{1, false, false}, OWNER, {5, {"btnSupport"}}},
        {{1, false, false}, OTHER, {5, {"btnDetect", "btnGA"}}},
        {{2, true, true}, ATTACKER, {8, {"btnDetect", "btnGA"}}},
        {{3, true, false}, OWNER, {0, {"btnWatchBattle"}}},
        {{4, false, false}, OWNER, {1, {"btnSupport"}}},
    };
    for (const auto& [state, side, actions] : cases) {
        // The trace leaves out the two booleans of the state. The owner's rows {5, false, false}
        // and {5, true, true} therefore fail under the same words, and only the actions tell them
        // apart.
        SCOPED_TRACE(testing::Message() << "status " << state.status << " side " << static_cast<int>(side));
        EXPECT_EQ(templeActions(state, side), actions);
    }
}

TEST(Wanderer, StaysNearItsPlaceAndOnTheScreen) {
    eng::Random random(7);
    const eng::Size screen{1334, 750};
    // The place lies 20 from the left edge and the monster may stray 50 each way. That would be
    // -30 to 70 across, which the screen cuts to 0 to 70, while the height keeps its full 350 to
    // 450.
    Wanderer monster({20, 400});
    bool ran = false;
    for (int tick = 0; tick < 20000; ++tick) {
        monster.tick(random, screen);
        // One run anywhere in the 20000 ticks is enough, and the fixed seed makes the walk
        // repeatable.
        ran |= monster.runs();
        ASSERT_THAT(monster.place().x, testing::AllOf(testing::Ge(0.f), testing::Le(70.f)));
        ASSERT_THAT(monster.place().y, testing::AllOf(testing::Ge(350.f), testing::Le(450.f)));
    }
    EXPECT_TRUE(ran);
}

TEST(Wanderer, StandsStillWhileSomebodyLooks) {
    eng::Random random(7);
    Wanderer monster({400, 400});
    // The monster turns as soon as it gets its target, before any tick has moved it.
    monster.moveTo({440, 400});
    EXPECT_TRUE(monster.facesRight());
    monster.tick(random, {1334, 750});
    EXPECT_FLOAT_EQ(monster.place().x, 401);
    monster.freeze();
    // After one step from 400 to 401 the target at 440 is still 39 away, so a monster that ignored
    // the freeze would show it within these ticks.
    for (int tick = 0; tick < 500; ++tick) monster.tick(random, {1334, 750});
    EXPECT_FLOAT_EQ(monster.place().x, 401);
}

}  // namespace app::rules
