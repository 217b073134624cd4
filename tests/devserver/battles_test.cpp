// The battles that the stand-in server lets players watch.
#include <gmock/gmock.h>

#include "devserver/world/battle/battles.h"
#include "devserver/world/battle/fight_reports.h"
#include "devserver/world/battle/rally_battle.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/newcomer.h"
#include "devserver/world/town/hot_spring.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

using namespace dev;
using testing::AllOf;
using testing::Ge;
using testing::Le;

namespace {

struct Fought {
    bool won = true;
    std::int64_t rounds = 0, skills = 0;
    Value last;
};

// Early players at a chapter of about their strength.
class BattlesTest : public testing::Test {
  protected:
    // The engine takes its clock from a global context. The clock is a member of the fixture, so
    // the destructor has to withdraw the pointer before the clock is gone.
    BattlesTest() { eng::context().clock = &clock; }
    ~BattlesTest() override { eng::context().clock = nullptr; }

    // Sends one team through the waves of a chapter until one is lost. The same fighters go into
    // each fight, so wounds carry over from wave to wave. Rounds and skills are summed over all
    // waves, while last holds only the final fight.
    Fought attempt(std::int64_t chapter) {
        World world(".", 1);
        Fighters own =
            fightersOf(world, addPlayerLike(world, "early"), {"40005", "30001", "20001"}, SCOPE::MONSTERS);
        Fought fought;
        for (const Value& team : world.table("chapter")[chapter]["monster_team"].items()) {
            Fighters wave = enemyFighters(world, world.table("enemy_team")[team.integer()]["enemy_team"]);
            fought.last = fight(world, own, wave);
            for (const Value& step : fought.last["log"].items()) {
                fought.rounds += step.text("flag") == "rst";
                fought.skills += step["params"].integer("skill_index") > 0;
            }
            // A fight that ends with survivors on both sides is no victory.
            EXPECT_EQ(fought.last["win"].boolean(), anyAlive(own) && !anyAlive(wave));
            if (!(fought.won = fought.last["win"].boolean())) break;
        }
        return fought;
    }

    eng::SystemClock clock;
};

TEST_F(BattlesTest, EqualsFightForSomeRoundsWithTheirSkills) {
    const Fought fought = attempt(50);
    EXPECT_TRUE(fought.won);
    EXPECT_THAT(fought.rounds, AllOf(Ge(6), Le(24)));
    EXPECT_GE(fought.skills, 3);
    EXPECT_FALSE(fought.last["team"]["11"].has("skills")) << "what the client is not told";
    EXPECT_LT(fought.last["team"]["11"].num("hp"), fought.last["team"]["11"].num("maxhp"))
        << "from the first wave";
}

// All newcomers are called alike until they choose a name.
TEST_F(BattlesTest, TireWhoFoughtAndNobodyOfTheSameName) {
    World world(".", 1);
    Player &other = addPlayerLike(world, "new"), &fighter = addPlayerLike(world, "new");
    for (Player* player : {&other, &fighter}) give(world, *player, listOf(Goods::Character, "20001", 1));
    // The fighters must lead back to their player by something other than the name, which both
    // share; otherwise the wrong character 20001 would lose vigour.
    tire(world, fightersOf(world, fighter, {"20001"}, SCOPE::MONSTERS));
    EXPECT_GT(missingVigour(fighter, "20001"), 0);
    EXPECT_EQ(missingVigour(other, "20001"), 0);
}

TEST_F(BattlesTest, InARallyDefenceAndSpeedCountToo) {
    World world(".", 1);
    // Counts the wins in 200 battles against an equal who is a little faster, 110 to 100, after
    // raising one attribute by half. Speed then becomes 150 and overtakes the opponent.
    auto winsWithMore = [&](eng::Key attribute) {
        int wins = 0;
        for (int fought = 0; fought < 200; ++fought) {
            const Value other = Value::map(
                {{"atk", 100}, {"defend", 20}, {"hp", 1000}, {"maxhp", 1000}, {"speed", 110}, {"luck", 1}});
            // A plain copy would share its contents with the opponent, and both would change
            // together.
            Value own = other.clone();
            own.set("speed", 100);
            own.set(attribute, own.num(attribute) * 1.5);
            RallyBattle battle(world, {RallyBattle::makeFighter(world, own, "own", true)},
                               {RallyBattle::makeFighter(world, other, "other", false)});
            while (!battle.over()) battle.fightRound();
            wins += battle.attackersWon();
        }
        return wins;
    };
    // Half as much luck again serves as the baseline. The margin of 20 wins keeps chance from
    // passing for an effect.
    const int usual = winsWithMore("luck");
    EXPECT_GT(winsWithMore("defend"), usual + 20);
    EXPECT_GT(winsWithMore("speed"), usual + 20);
}

TEST_F(BattlesTest, ChaptersGrowHarder) {
    EXPECT_TRUE(attempt(1).won);
    EXPECT_FALSE(attempt(120).won);
}

}  // namespace
