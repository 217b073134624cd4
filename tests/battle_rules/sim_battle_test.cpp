// Battles that are fought by the client: who acts, whom it hits, and what the record says.
#include <gmock/gmock.h>

#include "app/rules/battle/sim_battle.h"
#include "app/rules/battle/skill_book.h"

using namespace app::rules;
using namespace app::BATTLE_CONST;
using eng::Value;
using testing::AllOf;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::Ge;
using testing::IsEmpty;
using testing::Le;

namespace {

// Fighters that always hit, never critically, and do what a test's scripts say.
class SimBattleTest : public testing::Test {
  protected:
    // One entry of the battle's record, kept in the order in which the battle reports it. Most
    // tests judge a battle by these entries.
    struct Step {
        std::string flag;
        Value params;
    };

    // Adds a fighter at full hit points. It gets no skill rows, so unless a test teaches it
    // something it has only its plain strike, which is written as skl as well.
    RolePtr add(const std::string& id, int camp, int pos, double speed, double hp = 1000, double atk = 100) {
        auto role = std::make_shared<RoleModel>(id);
        role->camp = camp;
        role->pos = pos;
        role->hp = role->max_hp = hp;
        role->setAttr("speed", speed);
        role->setAttr("atk", atk);
        learn(*role, {}, [](const std::string&) { return Value(); });
        roles.push_back(role);
        return role;
    }

    static void learn(RoleModel& role, const std::vector<KnownSkill>& skills,
                      const std::function<Value(const std::string&)>& row) {
        arm(role, skills, row);
        // Set after arm(), so that whatever arm() does to the attributes, this value stands.
        role.setAttr("hit", 100);
    }

    // A script of this test's own as a skill of the fighter, before all others.
    SkillItem& teach(const RolePtr& role, int trigger, decltype(SkillScript::action) action,
                     const Value& config = Value::map(), int index = 1) {
        // The skill items hold bare pointers to the scripts, so the fixture owns them; each has
        // its own allocation and stays in place when the vector grows.
        scripts.push_back(
            std::make_unique<SkillScript>(SkillScript{.name = "test", .action = std::move(action)}));
        auto& skills = role->skillTypeList[trigger];
        return *skills.insert(skills.begin(), {.index = index,
                                               .skillid = "9" + std::to_string(index),
                                               .skillcfg = config,
                                               .script = scripts.back().get()});
    }
    // Gives every target the same single blow. Without targets the result is empty, but the cast
    // is still recorded.
    static SkillScript::Result hitAll(const Roles& targets, double amount, int type = HTP_NOR) {
        SkillScript::Result result;
        for (const RolePtr& target : targets) result.hits.push_back({target, amount, type});
        return result;
    }

    // Builds a new battle from the current roles, so a test can clear roles and steps and fight
    // again. The first turn is already played when this returns; each turnNext() adds one more.
    SimBattle& start(int rounds = 30) {
        battle = std::make_unique<SimBattle>(roles, rounds, chance,
                                             [this](std::string_view flag, const Value& params) {
                                                 // The flag is only a view, so its text is copied to
                                                 // outlast the call.
                                                 steps.push_back({std::string(flag), params});
                                             });
        battle->start();
        return *battle;
    }
    void fight(int rounds = 30) {
        start(rounds);
        // The limit of 2000 turns keeps a battle that does not end from hanging the test; the
        // check below then fails.
        for (int turn = 0; turn < 2000 && !battle->over(); ++turn) battle->turnNext();
        EXPECT_TRUE(battle->over());
    }

    std::vector<std::string> flags() const {
        std::vector<std::string> flags;
        for (const Step& step : steps) flags.push_back(step.flag);
        return flags;
    }
    // The entries with one flag, in order: all("skl")[1] is the second cast of the battle.
    std::vector<Value> all(std::string_view flag) const {
        std::vector<Value> found;
        for (const Step& step : steps)
            if (step.flag == flag) found.push_back(step.params);
        return found;
    }
    // Who cast, in order. Answers to a hit appear here too, as they are written as skl, but
    // effects written as bck do not.
    std::vector<std::string> casters() const {
        std::vector<std::string> casters;
        for (const Value& skill : all("skl")) casters.push_back(skill.text("src"));
        return casters;
    }

    // A fixed seed, so that a battle runs the same way each time.
    eng::Random chance{7};
    Roles roles;
    std::vector<std::unique_ptr<SkillScript>> scripts;
    std::unique_ptr<SimBattle> battle;
    std::vector<Step> steps;
};

// Plays the record as the replay does: groups follow one another, nobody acts after its death, and the hit
// points that the steps leave are those of the battle.
TEST_F(SimBattleTest, ARecordKeepsTheRulesOfTheReplay) {
    const std::array<double, 3> kinds{3, 7, 8};
    for (int pos = 1; pos <= 3; ++pos)
        for (int camp : {CAMP1, CAMP2}) {
            // The camp is part of the speed, so the two fighters at the same position are never
            // equally fast.
            auto role = add(std::to_string(camp * 10 + pos), camp, pos, 90 + 5 * pos + camp, 900, 130);
            role->setAttr("arti_id", kinds[static_cast<std::size_t>(pos) - 1]);
            role->setAttr("arti_lv", 5);
            role->talents = Value::list();
            // Every fighter gets every bonus that acts at moments of the battle, so that many
            // kinds of steps mix in one record.
            for (const BonusKind& kind : BONUS_KINDS)
                if ((kind.scope & SCOPE::MOMENTS) != 0)
                    role->talents.push(Value::list({11, 4, kind.effect, 0, 20, -1}));
        }
    fight();
    EXPECT_EQ(steps.front().flag, "rst");
    EXPECT_EQ(steps.back().flag, "winer");

    std::map<std::string, double> hp;
    std::set<std::string> dead;
    // The replay starts from full hit points and knows only what the steps tell it.
    for (const RolePtr& role : roles) hp[role->index] = role->max_hp;
    bool open = false;
    for (const Step& step : steps) {
        if (step.flag == "lck" || step.flag == "rls") {
            // A group may open only when none is open, and close only when one is: lck expects
            // open to be false, rls expects it to be true.
            EXPECT_EQ(open, step.flag == "rls");
            open = step.flag == "lck";
        }
        if (step.flag == "dth") {
            // The blow that kills must stand in the record before the death, or hit points would
            // be left here.
            EXPECT_EQ(hp[step.params.text("src")], 0);
            // insert() tells false for an id that is already there, which would mean a second
            // death.
            EXPECT_TRUE(dead.insert(step.params.text("src")).second);
        }
        // Only these two kinds of steps are read for their hit points.
        if (step.flag != "skl" && step.flag != "bck") continue;
        EXPECT_FALSE(dead.contains(step.params.text("src")));
        for (std::size_t i = 0; i < step.params["des"].size(); ++i) {
            double& left = hp[step.params["des"][static_cast<int>(i)].text()];
            // Held between 0 and the 900 that every fighter starts with: a blow of 130 against 100
            // left gives 0, not -30.
            left = std::clamp(left - step.params["hurt"][static_cast<int>(i)].num(), 0., 900.);
        }
    }
    for (const RolePtr& role : roles) EXPECT_EQ(hp[role->index], role->hp) << role->index;
    // A decided battle costs one side all three fighters, and at worst both sides all six.
    EXPECT_THAT(dead.size(), AllOf(Ge(3u), Le(6u)));
}

TEST_F(SimBattleTest, TheFastestActsFirstAlsoWhenSpeedsChangeInTheRound) {
    add("slow", CAMP1, 1, 50);
    add("quick", CAMP2, 1, 90);
    auto middle = add("middle", CAMP1, 2, 60);
    auto herald = add("herald", CAMP1, 3, 100);
    teach(herald, SKILL_ACTIVE, [&](BSkillFunc& toolkit, const SkillCast& cast) {
        // Lifts middle from 60 to 110, past quick with its 90, before either has acted. An order
        // fixed at the start of the round would still put quick second.
        toolkit.addBuff(
            cast.caster, {middle},
            {.name = BUFFER_CHANGE_ATTR, .instId = "haste", .params = Value::map({{"speed", 50}})});
        return SkillScript::Result();
    });
    start();
    // The herald has acted in start(); these are the other three turns of the round.
    for (int turn = 1; turn < 4; ++turn) battle->turnNext();
    EXPECT_THAT(casters(), ElementsAre("herald", "middle", "quick", "slow"));
}

TEST_F(SimBattleTest, WithoutVictoryItIsLostAfterTheLastRound) {
    // A million hit points against blows of 100 make sure that nobody falls in three rounds.
    add("a", CAMP1, 1, 50, 1e6);
    add("b", CAMP2, 1, 40, 1e6);
    fight(3);
    // Each round opens with one rst.
    EXPECT_EQ(all("rst").size(), 3u);
    EXPECT_FALSE(all("winer")[0].boolean("win"));
}

TEST_F(SimBattleTest, ASideWithoutFightersHasLostAtOnce) {
    add("a", CAMP1, 1, 50);
    fight();
    // No skl in between: the battle ends before anyone acts. The flag win is told from the side of
    // CAMP1.
    EXPECT_THAT(flags(), ElementsAre("rst", "winer"));
    EXPECT_TRUE(all("winer")[0].boolean("win"));
}

TEST_F(SimBattleTest, TheLastDeathIsWrittenBeforeTheVictory) {
    auto poisoned = add("poisoned", CAMP2, 1, 50, 30);
    auto giver = add("giver", CAMP1, 1, 100);
    // The script itself hits nobody. The poison of 50 meets 30 hit points, so a death outside of
    // any blow has to be written before the end as well.
    teach(giver, SKILL_ACTIVE, [&](BSkillFunc& toolkit, const SkillCast& cast) {
        toolkit.addBuff(cast.caster, {poisoned},
                        {.name = BUFFER_POSION, .instId = "p", .rounds = 3, .params = 50});
        return SkillScript::Result();
    });
    fight();
    const std::vector<std::string> written = flags();
    EXPECT_THAT(written, Contains("dth"));
    EXPECT_EQ(written.back(), "winer");
}

// The last blow meets thorns.
TEST_F(SimBattleTest, WhoFallsByItsOwnLastBlowIsWrittenDead) {
    auto thorns = std::make_shared<BufferModel>();
    thorns->name = BUFFER_THORNS;
    thorns->endRound = 9;
    thorns->params = Value::list({0, 1, 0});
    // Both camps take the part of the striker, as the outcome must not depend on whose blow it
    // was.
    for (const int camp : {CAMP1, CAMP2}) {
        roles.clear();
        steps.clear();
        auto striker = add("striker", camp, 1, 100, 30), last = add("last", -camp, 1, 50, 100);
        last->addBuff(thorns);
        // The blow of 100 fells last, which has just 100, and the thorns fell the striker with its
        // 30, hence two deaths.
        teach(striker, SKILL_ACTIVE, [&](BSkillFunc&, const SkillCast&) { return hitAll({last}, 100); });
        fight();
        EXPECT_EQ(all("dth").size(), 2u);
        EXPECT_TRUE(all("winer")[0].boolean("win")) << "nobody is left to hold the field";
    }
}

TEST_F(SimBattleTest, WhoFallsInTheLastTurnHasFallenInTime) {
    auto thorns = std::make_shared<BufferModel>();
    thorns->name = BUFFER_THORNS;
    thorns->endRound = 9;
    thorns->params = Value::list({0, 1, 0});
    auto thorny = add("thorny", CAMP1, 1, 100), striker = add("striker", CAMP2, 1, 50, 30);
    thorny->addBuff(thorns);
    // Does nothing, so that the striker can fall by the thorns alone.
    teach(thorny, SKILL_ACTIVE, [](BSkillFunc&, const SkillCast&) { return SkillScript::Result(); });
    teach(striker, SKILL_ACTIVE, [&](BSkillFunc&, const SkillCast&) { return hitAll({thorny}, 100); });
    // With a single round the striker's turn is the last one; its death has to be counted before
    // the battle is given up as lost.
    fight(1);
    EXPECT_TRUE(all("winer")[0].boolean("win"));
}

// --- hits

TEST_F(SimBattleTest, FurtherBlowsStandBehindAllFirstOnes) {
    auto caster = add("caster", CAMP1, 1, 100);
    auto one = add("one", CAMP2, 1, 10), two = add("two", CAMP2, 2, 10);
    teach(caster, SKILL_ACTIVE, [&](BSkillFunc&, const SkillCast&) {
        // The first target takes a main blow of 100 and two further ones of 50 and 30. Their first
        // number picks the type shown: 1 gives HTP_REAL and 2 gives HTP_LY.
        return SkillScript::Result{.hits = {{one, 100, HTP_CRIT, {{1, 50}, {2, 30}}}, {two, 10}}};
    });
    start();
    const Value skill = all("skl")[0];
    // The lists des, hurt and htp run side by side, one place for each blow. The main blows on one
    // and two come first, then the further ones on one.
    EXPECT_EQ(skill["des"], Value::list({"one", "two", "one", "one"}));
    EXPECT_EQ(skill["hurt"], Value::list({100., 10., 50., 30.}));
    EXPECT_EQ(skill["htp"], Value::list({HTP_CRIT, HTP_NOR, HTP_REAL, HTP_LY}));
    // 1000 less 100, 50 and 30.
    EXPECT_EQ(one->hp, 820);
    EXPECT_EQ(skill.integer("skill_index"), 1);
}

// What a buff or an artifact makes of a hit of 100, and what the target has left of its 1000.
struct Defence {
    const char* name;
    // Changes the target itself or fills in the buff; a buff that stays without a name is not
    // given to the target.
    std::function<void(RoleModel& target, BufferModel& buff)> prepare;
    int type;
    // The damage as the record tells it, which need not be what the target loses: Immortal records
    // 100 but gives up only 49.
    double applied;
    int shown;
    double left;
};
// GoogleTest finds this function by its name and prints the case's name instead of its bytes.
void PrintTo(const Defence& defence, std::ostream* out) { *out << defence.name; }
class DefenceTest : public SimBattleTest, public testing::WithParamInterface<Defence> {};

TEST_P(DefenceTest, ChangesTheHit) {
    auto caster = add("caster", CAMP1, 1, 100), target = add("target", CAMP2, 1, 10);
    auto buff = std::make_shared<BufferModel>();
    buff->endRound = 9;
    // Comes after add(), so a case can replace the hit points that add() set.
    GetParam().prepare(*target, *buff);
    if (!buff->name.empty()) target->addBuff(buff);
    teach(caster, SKILL_ACTIVE,
          [&](BSkillFunc&, const SkillCast&) { return hitAll({target}, 100, GetParam().type); });
    start();
    const Value skill = all("skl")[0];
    EXPECT_EQ(skill["hurt"][0].num(), GetParam().applied);
    EXPECT_EQ(skill["htp"][0].integer(), GetParam().shown);
    EXPECT_EQ(target->hp, GetParam().left);
    EXPECT_EQ(target->getEnergy(), 20) << "a hit gives energy, also when a shield takes it";
}

// Each case starts from a blow of 100. A shield of 300 takes it whole, one of 30 lets 70 through,
// and a weakness of 0.5 makes it 150. Immortal goes from 50 hit points to 1 instead of 0. Artifact
// 9 cuts a critical hit to 80 and changes its type, and artifact 10 cuts a normal one to 85.
INSTANTIATE_TEST_SUITE_P(
    Sim, DefenceTest,
    testing::Values(
        Defence{"Bare", [](RoleModel&, BufferModel&) {}, HTP_NOR, 100, HTP_NOR, 900},
        Defence{"LargeShield", [](RoleModel&, BufferModel& b) { b.name = BUFFER_PROTECT, b.params = 300; },
                HTP_NOR, 0, HTP_NOR, 1000},
        Defence{"SmallShield", [](RoleModel&, BufferModel& b) { b.name = BUFFER_PROTECT, b.params = 30; },
                HTP_NOR, 70, HTP_NOR, 930},
        Defence{"Weakness",
                [](RoleModel&, BufferModel& b) { b.name = BUFFER_WEAKNESS, b.params = Value::list({0.5}); },
                HTP_NOR, 150, HTP_NOR, 850},
        Defence{"Immortal", [](RoleModel& r, BufferModel& b) { b.name = BUFFER_IMMORTAL, r.hp = 50; },
                HTP_NOR, 100, HTP_NOR, 1},
        Defence{"Composure", [](RoleModel& r, BufferModel&) { r.setAttr("arti_id", 9); }, HTP_CRIT, 80,
                HTP_CRIT_DANG, 920},
        Defence{"Armour", [](RoleModel& r, BufferModel&) { r.setAttr("arti_id", 10); }, HTP_NOR, 85, HTP_NOR,
                915}),
    [](const auto& info) { return std::string(info.param.name); });

TEST_F(SimBattleTest, ChainedFriendsShareAHit) {
    auto caster = add("caster", CAMP1, 1, 100), target = add("target", CAMP2, 1, 10);
    const Roles chained{target, add("left", CAMP2, 2, 10), add("right", CAMP2, 3, 10)};
    // Laid before the round so that the chain holds when the first active blow falls. The cooldown
    // keeps it from being laid again, and this cast is entry 0 of the skl steps.
    teach(
        caster, SKILL_BEFORE_ROUND,
        [&](BSkillFunc& toolkit, const SkillCast& cast) {
            toolkit.addBuff(
                cast.caster, chained,
                {.name = BUFFER_SOUL_CHAIN, .instId = "c", .rounds = 3, .params = Value::list({0.5, 0})});
            return hitAll({}, 0);
        },
        Value::map({{"cd", 9}}));
    teach(caster, SKILL_ACTIVE, [&](BSkillFunc&, const SkillCast&) { return hitAll({target}, 100); });
    start();
    EXPECT_EQ(all("skl")[1]["des"], Value::list({"target", "left", "right"}));
    // The target takes the whole 100; the chained half of it, 50, is divided between the two
    // others.
    EXPECT_EQ(all("skl")[1]["hurt"], Value::list({100., 25., 25.}));
}

TEST_F(SimBattleTest, ASkillThatExecutesGoesOnWhileItKills) {
    auto caster = add("caster", CAMP1, 1, 100);
    // The first two have 50 hit points and fall to a blow of 100; the third has 500 and stands.
    for (int pos = 1; pos <= 3; ++pos) add("e" + std::to_string(pos), CAMP2, pos, 10, pos == 3 ? 500 : 50);
    teach(caster, SKILL_ACTIVE, [](BSkillFunc&, const SkillCast& cast) {
        auto result = hitAll(PickTarget::minHp(cast.sides.enemy_team, 1), 100);
        // Asks for another cast in the same turn for as long as the blow kills. So start() alone
        // gives three casts: two that kill and one that leaves e3 alive and ends the row.
        result.repeats = true;
        return result;
    });
    start();
    EXPECT_THAT(casters(), ElementsAre("caster", "caster", "caster"));
    EXPECT_EQ(all("dth").size(), 2u);
}

TEST_F(SimBattleTest, WhoIsHitOrMissedAnswersAfterTheTurn) {
    auto caster = add("caster", CAMP1, 1, 100), target = add("target", CAMP2, 1, 10);
    // Captured by reference, so the test can turn later blows into misses between turns.
    int type = HTP_NOR;
    teach(caster, SKILL_ACTIVE,
          [&](BSkillFunc&, const SkillCast&) { return hitAll({target}, type == HTP_MISS ? 0 : 100, type); });
    // The answer strikes for the number of its own trigger, so the hurt in the record tells which
    // of the two was called. The trigger is copied into the script, as the loop variable is gone
    // by the time it runs.
    for (int trigger : {SKILL_PASSIVE_AFTER_ATTACKED, SKILL_PASSIVE_AFTER_MISS})
        teach(target, trigger,
              [trigger](BSkillFunc&, const SkillCast& cast) { return hitAll({cast.trigger}, trigger); });
    start();
    type = HTP_MISS;
    battle->turnNext();  // that of the target
    battle->turnNext();  // a new round
    const auto skills = all("skl");
    // Blow and answer, the target's own turn, then the second round with a miss and the answer to
    // it.
    EXPECT_THAT(casters(), ElementsAre("caster", "target", "target", "caster", "target"));
    EXPECT_EQ(skills[1]["hurt"][0].integer(), SKILL_PASSIVE_AFTER_ATTACKED);
    EXPECT_EQ(skills[4]["hurt"][0].integer(), SKILL_PASSIVE_AFTER_MISS);
}

// --- buffs

// With artifacts that strike the weak once more, and that strike back.
TEST_F(SimBattleTest, WhoIsAnsweredDoesNotHurtItself) {
    for (const int artifact : {7, 8}) {
        roles.clear();
        steps.clear();
        const RolePtr one = add("one", CAMP1, 1, 100), other = add("other", CAMP2, 1, 50);
        one->hp = 300;
        one->setAttr("arti_id", artifact);
        one->setAttr("arti_lv", 5);
        teach(other, SKILL_PASSIVE_AFTER_ATTACKED,
              [](BSkillFunc&, const SkillCast& cast) { return hitAll({cast.trigger}, 10); });
        start();
        battle->turnNext();
        ASSERT_THAT(casters(), Contains("other"));
        // An entry whose only target is its own source would be a fighter striking itself.
        for (const Value& blow : all("bck"))
            EXPECT_NE(blow["des"], Value::list({blow["src"]})) << "artifact " << artifact;
    }
}

TEST_F(SimBattleTest, PoisonsOfOneKindTickTogetherAndEnd) {
    // The target has no attack of its own, so its turns do not disturb the giver.
    auto giver = add("giver", CAMP1, 1, 100), target = add("target", CAMP2, 1, 10, 1000, 0);
    teach(
        giver, SKILL_ACTIVE,
        [&](BSkillFunc& toolkit, const SkillCast& cast) {
            toolkit.addBuff(cast.caster, {target},
                            {.name = BUFFER_POSION, .instId = "a", .rounds = 1, .params = 30});
            toolkit.addBuff(cast.caster, {target},
                            {.name = BUFFER_POSION, .instId = "b", .rounds = 1, .params = 20});
            return SkillScript::Result();
        },
        Value::map({{"cd", 9}}));
    fight(4);
    const auto ticks = all("bck");
    ASSERT_EQ(ticks.size(), 2u);
    // The first poison gives 30 and the second 20; they tick as one entry of 50 under the name of
    // the first. Their ends are still written one by one, hence two rmb.
    EXPECT_EQ(ticks[0].num("hurt"), 50);
    EXPECT_EQ(ticks[0].text("insid"), "a");
    EXPECT_EQ(all("rmb").size(), 2u);
}

TEST_F(SimBattleTest, AChangeOfStrengthEndsAndIsTakenBack) {
    auto giver = add("giver", CAMP1, 1, 100), target = add("target", CAMP2, 1, 10);
    teach(
        giver, SKILL_ACTIVE,
        [&](BSkillFunc& toolkit, const SkillCast& cast) {
            toolkit.addBuff(cast.caster, {target},
                            {.name = BUFFER_CHANGE_ATTR,
                             .instId = "a",
                             .rounds = 2,
                             .params = Value::map({{"max_hp", 500}, {"atk", -40}})});
            return SkillScript::Result();
        },
        Value::map({{"cd", 9}}));
    start();
    // 100 less 40. The raise of max_hp lifts the current hit points along with it, from 1000 to
    // 1500.
    EXPECT_EQ(target->get_atk(), 60);
    EXPECT_EQ(all("mkb")[0].num("max_hp"), 1500);
    EXPECT_EQ(all("mkb")[0].num("hp"), 1500);
    // With the turn in start() these make six, which is three full rounds for two fighters and so
    // past the buff's two.
    for (int turn = 0; turn < 5; ++turn) battle->turnNext();
    EXPECT_EQ(target->get_atk(), 100);
    EXPECT_EQ(target->max_hp, 1000);
    // The removal writes what is given back, so the sign is the reverse of the -40 that was laid
    // on.
    EXPECT_EQ(all("rmb")[0]["atk"], Value::list({40.}));
}

TEST_F(SimBattleTest, AStunCostsExactlyOneTurn) {
    // At 10 the target acts after the caster and loses its turn in the same round; at 200 it has
    // already acted and loses that of the next. Either way three of four turns remain.
    for (double speed : {10., 200.}) {
        roles.clear();
        steps.clear();
        auto caster = add("caster", CAMP1, 1, 100), target = add("target", CAMP2, 1, speed);
        caster->setEnergy(500);
        // The skill's row is asked for under its id followed by a 1, so id 7 becomes 71. Other
        // keys get an empty value.
        learn(*caster, {{.id = "7", .place = 1}}, [](const std::string& key) {
            return key == "71" ? Value::map({{"skill_type", 7}, {"target_num", 1}, {"rate", 100}, {"cd", 9}})
                               : Value();
        });
        fight(4);
        EXPECT_EQ(std::ranges::count(casters(), "target"), 3);
        EXPECT_EQ(all("mkb")[0].text("name"), BUFFER_FAINT);
        EXPECT_EQ(all("rmb").size(), 1u);
    }
}

TEST_F(SimBattleTest, ABombShieldBurstsOnItsGiversEnemies) {
    auto keeper = add("keeper", CAMP1, 1, 100), ward = add("ward", CAMP1, 2, 90);
    auto one = add("one", CAMP2, 1, 80), two = add("two", CAMP2, 2, 10);
    teach(
        keeper, SKILL_ACTIVE,
        [&](BSkillFunc& toolkit, const SkillCast& cast) {
            toolkit.addBuff(cast.caster, {ward}, {.name = BUFFER_BOMB_PROTECT, .instId = "b", .params = 300});
            return SkillScript::Result();
        },
        Value::map({{"cd", 9}}));
    // A blow of 400 is more than the shield of 300 can take, so it breaks.
    teach(one, SKILL_ACTIVE, [&](BSkillFunc&, const SkillCast&) { return hitAll({ward}, 400); });
    start();
    // After the keeper's turn in start() the ward acts, and then one breaks the shield.
    battle->turnNext();
    battle->turnNext();
    const auto bursts = all("bck");
    ASSERT_EQ(bursts.size(), 1u);
    EXPECT_EQ(bursts[0]["des"], Value::list({"one", "two"}));
    // The shield's 300 is divided between the two enemies of the keeper.
    EXPECT_EQ(bursts[0]["hurt"], Value::list({150., 150.}));
    // 1000 less 150 from the burst and 100 from the ward's plain strike.
    EXPECT_EQ(two->hp, 750) << "and the blow of its ward";
    EXPECT_EQ(all("rmb").size(), 1u);
}

TEST_F(SimBattleTest, AShieldInAnothersPlaceTakesItOffTheScreen) {
    auto keeper = add("keeper", CAMP1, 1, 100);
    add("other", CAMP2, 1, 10);
    teach(
        keeper, SKILL_ACTIVE,
        [&](BSkillFunc& toolkit, const SkillCast& cast) {
            // The first second takes the place of first, which must be written as gone. The other
            // one only renews a shield with the same instId, so no further rmb may follow.
            for (const char* shield : {"first", "second", "second"})
                toolkit.addBuff(cast.caster, {keeper},
                                {.name = BUFFER_PROTECT,
                                 .instId = shield,
                                 .rounds = 9,
                                 .params = 300,
                                 .additionType = BufferModel::Replace});
            return SkillScript::Result();
        },
        Value::map({{"cd", 9}}));
    start();
    battle->turnNext();
    const auto gone = all("rmb");
    ASSERT_EQ(gone.size(), 1u);
    EXPECT_EQ(gone[0].text("instId"), "first");
}

// --- artifacts

TEST_F(SimBattleTest, TheFallenLeavesItsEnergyToItsFriends) {
    auto killer = add("killer", CAMP1, 1, 100), heir = add("heir", CAMP2, 2, 10);
    // Ten hit points, so the killer's first plain strike fells it.
    auto fallen = add("fallen", CAMP2, 1, 20, 10);
    fallen->setAttr("arti_id", 3);
    fallen->setAttr("arti_lv", 5);
    fallen->setEnergy(90);
    start();
    // Half of the fallen one's 90 goes to heir, its only friend.
    EXPECT_EQ(heir->getEnergy(), 45);
    EXPECT_THAT(flags(), Contains("dth"));
}

TEST_F(SimBattleTest, AClearMindRefusesStunsInEveryThirdRound) {
    auto caster = add("caster", CAMP1, 1, 100), target = add("target", CAMP2, 1, 10, 1e6);
    target->setAttr("arti_id", 11);
    // The skill has no cooldown, so the caster can try to stun in every round.
    learn(*caster, {{.id = "7", .place = 1}}, [](const std::string& key) {
        return key == "71" ? Value::map({{"skill_type", 7}, {"rate", 100}}) : Value();
    });
    fight(7);
    std::vector<std::int64_t> stunned;
    std::int64_t round = 0;
    for (const Step& step : steps) {
        // An mkb step does not name its round, so the number is carried on from the last rst.
        if (step.flag == "rst") round = step.params.integer("no");
        if (step.flag == "mkb" && step.params.text("name") == BUFFER_FAINT) stunned.push_back(round);
    }
    EXPECT_THAT(stunned, testing::Not(testing::AnyOf(Contains(1), Contains(4), Contains(7))));
    // Without this the test would also pass if the skill never stunned at all.
    EXPECT_THAT(stunned, testing::Not(IsEmpty()));
}

// --- the choice of skills

TEST_F(SimBattleTest, TheStrongestSkillThatIsReadyAndPaidForIsUsed) {
    auto role = add("role", CAMP1, 1, 100);
    // Too many hit points to fall and no attack to do harm, so the battle runs its full six
    // rounds.
    add("foe", CAMP2, 1, 10, 1e6, 0);
    learn(*role, {{.id = "1", .place = 1}, {.id = "4", .place = 4}}, [](const std::string& key) {
        return key == "11"   ? Value::map({{"skill_type", 2}, {"skill_cost", 100}, {"cd", 1}})
               : key == "41" ? Value::map({{"skill_type", 2}, {"skill_cost", 200}, {"pre_cd", 1}})
                             : Value();
    });
    // Skill 4 is held back in the first round by its pre_cd, so skill 1 takes 100. Then skill 4
    // goes first and takes 200 twice, which uses up the 500. The fourth round is left with the
    // plain strike, index 0, and energy gained meanwhile pays for skill 1 once more.
    role->setEnergy(500);
    fight(6);
    std::vector<std::int64_t> used;
    for (const Value& skill : all("skl"))
        if (skill.text("src") == "role") used.push_back(skill.integer("skill_index"));
    EXPECT_THAT(used, ElementsAre(1, 4, 4, 0, 1, 0))
        << "silent in the first round, then as long as the energy lasts";
}

}  // namespace
