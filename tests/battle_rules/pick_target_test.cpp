/*
 * Checks how targets are picked from a team by row, taunt, chance, hit points or attribute. Slots
 * 1 and 2 form the front row and the slots from 3 on the back row. The helpers build a team from
 * slot numbers and turn the picked fighters back into those numbers, so each expectation reads as
 * a list of slots.
 */
#include <gmock/gmock.h>

#include "app/rules/battle/pick_target.h"

using namespace app::rules;
using namespace app::BATTLE_CONST;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// One side with living fighters in these slots; each is named by its slot and has that many hit points.
Team team(std::initializer_list<int> slots) {
    Team team;
    for (int slot : slots) {
        auto role = std::make_shared<RoleModel>(std::to_string(slot));
        role->camp = CAMP2;
        role->pos = slot;
        role->hp = slot * 100;
        // Teams count from 0 and slots from 1, so foes[3] in the tests is the fighter in slot 4.
        team[static_cast<std::size_t>(slot) - 1] = role;
    }
    return team;
}

RoleModel attacker(int pos, const RolePtr& taunter = nullptr) {
    RoleModel role("attacker");
    role.camp = CAMP1;
    role.pos = pos;
    if (taunter) {
        auto taunt = std::make_shared<BufferModel>();
        taunt->name = BUFFER_TAUNT;
        // The attacker of a taunt is the one who gave it, and so the one who must be hit.
        taunt->attacker = taunter;
        role.addBuff(taunt);
    }
    return role;
}

std::vector<std::string> ids(const Roles& roles) {
    std::vector<std::string> ids;
    for (const RolePtr& role : roles) ids.push_back(role->index);
    return ids;
}

using namespace PickTarget;

TEST(PickTargetTest, TheOwnSlotDecidesWhoIsNearest) {
    EXPECT_THAT(ids(frontRowFirst(team({1, 3, 4}), attacker(2))), ElementsAre("1"));
    EXPECT_THAT(ids(frontRowFirst(team({4, 5}), attacker(5))), ElementsAre("5"));
    EXPECT_THAT(ids(backRowFirst(team({1, 3, 4}), attacker(4))), ElementsAre("4"));
    EXPECT_THAT(ids(inFrontOf(team({1, 3}), 3)), ElementsAre("3"));
}

TEST(PickTargetTest, ATauntWorksWithinItsRow) {
    Team foes = team({1, 3, 4});
    // The taunter stands in the back row, so it does not count while slot 1 holds the front.
    EXPECT_THAT(ids(frontRowFirst(foes, attacker(2, foes[3]))), ElementsAre("1"));
    foes[0]->isDead = true;
    // With the front row empty the choice passes to the back row, where the taunt now decides
    // between 3 and 4.
    EXPECT_THAT(ids(frontRowFirst(foes, attacker(2, foes[3]))), ElementsAre("4"));
    foes = team({1, 2, 3});
    EXPECT_THAT(ids(backRowFirst(foes, attacker(1, foes[1]))), ElementsAre("3"));
    eng::Random chance(1);
    // A random choice is not bound to a row, so the taunt decides whatever the seed.
    EXPECT_THAT(ids(random(foes, 1, attacker(1, foes[1]), chance)), ElementsAre("2"));
}

TEST(PickTargetTest, ARowIsTakenWholeAndTheOtherOneWhenItIsEmpty) {
    EXPECT_THAT(ids(frontRowAll(team({1, 2, 4}))), ElementsAre("1", "2"));
    EXPECT_THAT(ids(frontRowAll(team({4, 5}))), ElementsAre("4", "5"));
    EXPECT_THAT(ids(backRowAll(team({1, 2}))), ElementsAre("1", "2"));
}

TEST(PickTargetTest, FewerThanAskedForAreAllTaken) {
    eng::Random chance(1);
    EXPECT_THAT(ids(random(team({2, 4}), 3, attacker(1), chance)), ElementsAre("2", "4"));
    // Hit points are 500, 100 and 300; the two lowest come out weakest first.
    EXPECT_THAT(ids(minHp(team({5, 1, 3}), 2)), ElementsAre("1", "3"));
    // The last argument asks for the highest value first, hence 300 before 100.
    EXPECT_THAT(ids(byAttribute(team({1, 3}), 1, "hp", true)), ElementsAre("3"));
    EXPECT_THAT(ids(random(team({}), 3, attacker(1), chance)), IsEmpty());
}

}  // namespace
