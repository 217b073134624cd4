// Battles as the player watches them: records of the server, broken ones, and those that the client fights
// out.
#include <gmock/gmock.h>

#include <random>

#include "app/frame/root_controller.h"
#include "app/ui/battle/control.h"
#include "app/ui/battle/settle/outcome.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/battle/battles.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "tools/drive/in_town.h"

using namespace app::BATTLE_CONST;
using app::ui::battle::battleControl;
using app::ui::battle::RoleAnimation;
using eng::Value;
using eng::operator""_k;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Two characters on the player's side, "11" and "12", against two enemies, "21" and "22", of 1000 hit points
// each.
class ReplayTest : public drive::InTown {
  protected:
    // The ids carry the place of a fighter: the first digit is the side, the second the index.
    // "21" is thus an enemy with index 1.
    ReplayTest() {
        enterTown();
        for (const auto& [id, config] :
             {std::pair{"11", "40005"}, {"12", "30001"}, {"21", "100111"}, {"22", "100112"}}) {
            const bool enemy = id[0] == '2';
            team.set(id, Value::map({{"config_id", config},
                                     {"is_monster", enemy},
                                     {"side", enemy ? CAMP2 : CAMP1},
                                     {"index", id[1] - '0'},
                                     {"maxhp", 1000},
                                     {"hp", 1000},
                                     {"atk", 300},
                                     {"defend", 10},
                                     {"speed", 100}}));
        }
    }
    // Appends to the log that watch() hands over. Entries added after watch() still reach the
    // running battle, because the list is shared and not copied; the test of the buffs relies on
    // that.
    void add(const char* flag, std::initializer_list<std::pair<eng::Key, Value>> params = {}) {
        log.push(Value::map({{"flag", flag}, {"params", Value::map(params)}}));
    }
    void change(const char* id, const char* field, const Value& value) {
        // A Value is a handle on shared data, so setting a field here changes the fighter inside
        // team. Call this before watch().
        Value fighter = team[id];
        fighter.set(field, value);
    }
    // One skill in a group of its own, between "lck" and "rls". A negative hurt heals. Targets,
    // hurts and types are given as lists here, while other tests pass plain values, so both forms
    // are exercised.
    void blow(const char* src, const char* des, double hurt, int index = 0) {
        add("lck");
        add("skl", {{"src", src},
                    {"des", Value::list({des})},
                    {"hurt", Value::list({hurt})},
                    {"htp", Value::list({0})},
                    {"eng", Value::map({{src, 300}})},
                    {"skill_index", index}});
        add("rls");
    }
    // Opens the battle with the team and log as they stand. The kind of log decides what happens:
    // entries are played, an empty list leaves the battle waiting, and a log that is none makes
    // the client fight by itself.
    void watch() {
        Value info = Value::map({{"team", team}, {"win", true}, {"leader_id", "40005"}});
        info.set("log", log);
        client.open("battle", Value::map({{"battleInfo", info}, {"team_event", 13}}));
        client.wait(1);
    }
    bool settles(double seconds = 60) { return client.untilOpen("battle.settle", seconds); }

    // The cast holds only while the battle is the root window, so hp() and view() must not be used
    // before watch(). All three are static, which lets the polling lambdas do without a capture.
    static battleControl& control() {
        return static_cast<battleControl&>(*app::rootController->getRootControl());
    }
    static double hp(const char* id) { return control().getRoleModelByIndex(id)->hp; }
    // Null once the figure has left the field, which is how tests recognise the dead and those who
    // did not come.
    static RoleAnimation* view(const char* id) { return control().view().field().find(id); }

    Value team = Value::map(), log = Value::list();
};

TEST_F(ReplayTest, ARecordIsPlayedToItsEndAtEverySpeed) {
    // Sets the round that the label must show. In the blows that follow, "21" loses 400 and 600
    // and so all of its 1000 hit points, while "12" loses 250 and keeps 750. The healing goes to
    // "11".
    add("rst", {{"no", 3}});
    blow("11", "21", 400);
    blow("12", "11", -100, 1);
    blow("21", "12", 250);
    blow("11", "21", 600, 1);
    add("dth", {{"src", "21"}});
    add("winer", {{"win", true}});
    double before = 1e9;
    // The same team and log are played three times. Since each run must end with the same hit
    // points, playing a battle may not change the fixture's data. The huge first value of before
    // lets the first speed pass.
    for (const char* speed : {"1", "2", "3"}) {
        app::game_data->cacheData->set("BATTLE_RHYTHM", speed);
        watch();
        EXPECT_EQ(client.text("battle/lb_round"), "第3/30回合");
        const double begin = eng::context().clock->monotonic();
        ASSERT_TRUE(settles());
        const double took = eng::context().clock->monotonic() - begin;
        EXPECT_LT(took, before);
        before = took;
        EXPECT_EQ(hp("12"), 750);
        EXPECT_EQ(view("21"), nullptr);
        EXPECT_EQ(view("11")->model()->state, VICTORY);
        // A tap that comes too early only hurries the settlement and does not close it, so its
        // show has to be over first.
        client.wait(2.5);
        client.tap("battle.settle/btn_close");
        ASSERT_TRUE(client.untilOpen("mainscene"));
        client.wait(1);
    }
}

TEST_F(ReplayTest, AGroupEndsWhenAllInItAreHomeAndOneFighterActsAfterTheOther) {
    add("lck");
    // "11" has two skills in the group and "12" has one. The first skill of each runs at the same
    // time and takes 200 together; the second one of "11" has to wait, and brings "21" from 800 to
    // 700.
    for (const char* src : {"11", "11", "12"})
        add("skl", {{"src", src}, {"des", "21"}, {"hurt", 100}, {"skill_index", 0}});
    add("rls");
    // Stands behind the group, so its effect shows whether the battle waits for the last fighter
    // to be home. The 1500 are cut to the limit of 1000.
    add("eng", {{"src", "22"}, {"value", 1500}});
    watch();
    client.until([] { return hp("21") < 1000; });
    client.wait(0.2);
    EXPECT_EQ(hp("21"), 800) << "two fighters at once, the second skill of the first one waits";
    EXPECT_EQ(control().getRoleModelByIndex("22")->getEnergy(), 0);
    client.until([] { return control().getRoleModelByIndex("22")->getEnergy() > 0; });
    EXPECT_EQ(hp("21"), 700);
    EXPECT_EQ(control().getRoleModelByIndex("22")->getEnergy(), 1000);
}

// The fourth skill of a character has three blows. What each of them leaves of 1000 hit points:
TEST_F(ReplayTest, NormalHurtsAreSpreadOverTheBlowsAndOthersComeWhole) {
    struct Case {
        double hurt;
        int type;
        std::vector<double> left;
    };
    // A normal hurt of 100 falls as 33, 33 and 34, the last blow taking what the division leaves.
    // Of a hurt of 2, the first two blows get nothing and the last one gets both points, so one
    // change is seen. A critical hurt comes in one piece, and a miss changes nothing.
    for (const Case& one : {Case{100, HTP_NOR, {967, 934, 900}}, Case{2, HTP_NOR, {998}},
                            Case{100, HTP_CRIT, {900}}, Case{100, HTP_MISS, {}}}) {
        // A fresh list for each case, or the skills of the earlier cases would be played again.
        log = Value::list();
        add("skl", {{"src", "11"}, {"des", "12"}, {"hurt", one.hurt}, {"htp", one.type}, {"skill_index", 4}});
        watch();
        std::vector<double> left{1000};
        // Goes frame by frame so that no value between two blows is missed. The starting 1000 is
        // there to compare with and is taken out before the check.
        for (int frame = 0; frame < 300; ++frame) {
            client.step();
            if (hp("12") != left.back()) left.push_back(hp("12"));
        }
        left.erase(left.begin());
        EXPECT_EQ(left, one.left) << one.hurt << " of type " << one.type;
    }
}

TEST_F(ReplayTest, WhoCanNotDieIsLeftWithOneHitPoint) {
    // The buff protects "12" alone. The equal blow against "11" is the counterpart: it kills, even
    // without a "dth" entry in the log.
    add("mkb", {{"src", "12"}, {"des", "12"}, {"name", BUFFER_IMMORTAL}, {"insid", "i"}});
    blow("21", "12", 5000);
    blow("21", "11", 5000);
    watch();
    client.wait(5);
    EXPECT_EQ(hp("12"), 1);
    EXPECT_EQ(control().getRoleModelByIndex("11")->state, DEAD);
}

TEST_F(ReplayTest, BuffsComeActAndGo) {
    // The buff brings new hit points with it, 1800 of 2000. The "bck" entry then takes 50, which
    // leaves 1750.
    add("mkb",
        {{"src", "11"}, {"des", "12"}, {"insid", "x"}, {"effid", "12002"}, {"max_hp", 2000}, {"hp", 1800}});
    add("bck", {{"src", "12"}, {"des", "12"}, {"insid", "x"}, {"hurt", 50}, {"htp", 2}});
    watch();
    client.wait(1);
    EXPECT_TRUE(control().getRoleModelByIndex("12")->hasBufferByName("x"));
    EXPECT_EQ(hp("12"), 1750);
    // The battle has played its log to the end and picks up entries that are appended now.
    // Removing a buff that nobody has must do no harm. The key here is "instId", unlike "insid"
    // when a buff is made.
    add("rmb", {{"des", "12"}, {"instId", "x"}});
    add("rmb", {{"des", "12"}, {"instId", "nothing"}});
    client.wait(1);
    EXPECT_FALSE(control().getRoleModelByIndex("12")->hasBufferByName("x"));
}

// Whatever a record holds, its end is reached.
TEST_F(ReplayTest, BrokenRecordsDoNotHoldTheBattle) {
    // The group is opened twice but closed once before the next blows, and a stray "rls" follows
    // later. In between stand an unknown flag, an unknown fighter, a skill without a target and a
    // skill index of 6.
    add("lck");
    add("lck");
    add("nonsense");
    add("skl", {{"src", "nobody"}, {"des", "21"}, {"hurt", 1}});
    add("skl", {{"src", "11"}, {"hurt", 1}});
    add("skl", {{"src", "11"}, {"des", "21"}, {"hurt", 1}, {"skill_index", 6}});
    add("mkb", {{"src", "11"}, {"des", "11"}, {"name", "buff_letufanshang"}, {"insid", "buff_letufanshang"}});
    add("rls");
    // "21" is frozen here and declared dead below, yet both of its blows on "12" count: 1000 less
    // 100 and 100 gives the 800 expected at the end.
    add("mkb", {{"src", "12"}, {"des", "21"}, {"name", BUFFER_FROZEN}, {"insid", "f"}, {"effid", "1"}});
    blow("21", "12", 100);
    add("dth", {{"src", "21"}});
    blow("21", "12", 100);
    blow("11", "21", 100, 1);
    add("rls");
    add("winer", {{"win", true}});
    add("winer", {{"win", false}});
    change("12", "config_id", "99999");  // without a figure
    watch();
    EXPECT_TRUE(settles());
    EXPECT_EQ(hp("12"), 800) << "the record is right, also about a frozen fighter";
    // The entries above may cause reports; they are taken out here without being judged.
    client.takeReports();
}

// The log is an empty list and has no "winer" entry, so no settlement comes. Leaving asks first:
// cancelling keeps the battle open, confirming leads to the main scene.
TEST_F(ReplayTest, AnEmptyRecordWaitsUntilThePlayerLeaves) {
    watch();
    client.wait(10);
    EXPECT_FALSE(client.isOpen("battle.settle"));
    client.tap("battle/btn_exit");
    client.wait(0.5);
    client.tap("common.game_tips/btn_cancel");
    client.wait(0.5);
    EXPECT_TRUE(client.isOpen("battle"));
    client.tap("battle/btn_exit");
    client.wait(0.5);
    client.tap("common.game_tips/btn_confirm");
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(ReplayTest, ABattleIsAskedForByItsApiAndRefusalsOpenNothing) {
    // Opens the window with the name and parameters of a request instead of a finished record. If
    // the server refuses, no battle window may remain.
    auto attack = [this](int position) {
        const Value mine = Value::map({{"block_id", "16-16"}, {"position", position}, {"team_index", 1}});
        client.open("battle",
                    Value::map({{"apiName", "attack_miner"}, {"apiParams", mine}, {"team_event", 13}}));
        client.wait(1);
    };
    attack(2);
    EXPECT_FALSE(client.isOpen("battle")) << "a friend gathers there";
    app::game_data->cacheData->set("BATTLE_RHYTHM", "3");
    attack(4);
    ASSERT_TRUE(settles(200));
}

TEST_F(ReplayTest, WithoutARecordTheClientFightsItOut) {
    // None, not an empty list: this makes the client fight the battle itself.
    log = Value();
    change("21", "hp", 0);
    watch();
    EXPECT_EQ(view("21"), nullptr) << "who has no hit points does not come";
    app::game_data->cacheData->set("BATTLE_RHYTHM", "3");
    EXPECT_TRUE(settles(200));
}

// Characters with artifacts against monsters of all volumes, so that every kind of skill and buff has its
// turn.
TEST_F(ReplayTest, AReplayEndsWithTheHitPointsOfItsFight) {
    constexpr int BATTLES = 6, ARTIFACTS = 11, FULL_LEVEL = 5;
    app::game_data->cacheData->set("BATTLE_RHYTHM", "3");
    dev::Player& player = *world().playerNamed("凌霄客");
    std::vector<std::string> cards;
    for (const auto& [id, card] : player.characters.entries()) cards.push_back(id.toText());
    const std::vector<std::string> monsters = world().table("enemy").keys();
    // Default-seeded, so repeated runs draw the same battles and a failure can be met again.
    std::minstd_rand random;
    for (int battle = 0; battle < BATTLES; ++battle) {
        // Taking the first three after a shuffle gives three different cards. The monsters are
        // drawn one by one and may repeat.
        std::ranges::shuffle(cards, random);
        Value foes = Value::list();
        while (foes.size() < 3) foes.push(monsters[random() % monsters.size()]);
        dev::Fighters own = dev::fightersOf(world(), player, {cards[0], cards[1], cards[2]},
                                            dev::SCOPE::MONSTERS),
                      enemies = dev::enemyFighters(world(), foes);
        for (dev::Fighters* side : {&own, &enemies})
            for (Value& one : *side)
                one.merge(Value::map({{"hp", 4000},
                                      {"maxhp", 4000},
                                      {"atk", 400},
                                      {"defend", 100},
                                      {"arti_id", 1 + static_cast<int>(random() % ARTIFACTS)},
                                      {"arti_lv", FULL_LEVEL}}));
        client.open("battle", Value::map({{"battleInfo", dev::fight(world(), own, enemies)}}));
        ASSERT_TRUE(settles(300)) << cards[0] << " and others against " << foes.text();
        // After fight() the two lists hold the final hit points. Side and index form the id again,
        // as "1" and 2 give "12", and every fighter of the replay must agree with its entry.
        for (const auto& [side, fighters] : {std::pair{"1", own}, {"2", enemies}})
            for (const Value& one : fighters)
                EXPECT_EQ(hp((side + one.text("index")).c_str()), one.num("hp")) << one.text("config_id");
    }
}

TEST_F(ReplayTest, TheSpeedIsKeptForTheNextBattle) {
    watch();
    client.tap("battle/btn_speed");
    // The speeds go round in a circle: two taps lead from "1" to "3", and the third leads back to
    // "1".
    client.tap("battle/btn_speed");
    EXPECT_EQ(app::game_data->cacheData->get("BATTLE_RHYTHM"), "3");
    client.tap("battle/btn_speed");
    EXPECT_EQ(app::game_data->cacheData->get("BATTLE_RHYTHM"), "1");
}

TEST_F(ReplayTest, ThePlayersOwnCardsBecomeFighters) {
    namespace BattleUtils = app::ui::battle::BattleUtils;
    const auto& [id, card] = *app::game_data->player->getCardList().entries().begin();
    // Positions belong to ids by their place in the list. The unknown "nobody" is left out, but
    // the card keeps the second position, {3, 4}, and does not move up to {1, 2}.
    const BattleUtils::Roles roles = BattleUtils::create_own_data({"nobody", id.toText()}, {{1, 2}, {3, 4}});
    ASSERT_EQ(roles.size(), 1u);
    const app::rules::RoleModel& role = *roles.begin()->second;
    EXPECT_EQ(role.max_hp, card["propertys"_k].num("hp"_k));
    EXPECT_EQ(role.level, card.integer("level"_k));
    EXPECT_EQ(role.getPosition(), (eng::Vec2{3, 4}));
    EXPECT_FALSE(role.enable);
}

// --- the settlement

TEST_F(ReplayTest, ATapHurriesTheSettlementAndTheNextOneLeavesIt) {
    client.open(
        "battle.settle",
        Value::map({{"win", false}, {"team_event", 14}, {"rewards", Value::list({Value::list({1, 1, 5})})}}));
    // The first tap falls into the running show and the window must outlast it. The second comes
    // about a second and a half later and closes it.
    client.wait(0.3);
    client.engine().tap({900, 300});
    client.wait(0.5);
    EXPECT_TRUE(client.isOpen("battle.settle"));
    client.wait(1);
    client.engine().tap({900, 300});
    EXPECT_TRUE(client.untilClosed("battle.settle"));
}

TEST_F(ReplayTest, WhatASealHasHeldIsToldByTheReportAlone) {
    using app::ui::battle::settle::Outcome;
    constexpr int ATTACK = 13, SEAL = 14, RALLY_ON_SEAL = 15;
    // The three outcomes differ in nothing but the event. The same reward is listed for the attack
    // and left out for both events on a seal.
    for (const auto& [event, shown] : {std::pair{ATTACK, 1u}, {SEAL, 0u}, {RALLY_ON_SEAL, 0u}}) {
        const Value rewards = Value::list({Value::list({1, 1, 5})});
        const Value won = Value::map({{"win", true}, {"team_event", event}, {"rewards", rewards}});
        EXPECT_EQ(Outcome::read(won).rewards.size(), shown) << event;
    }
}

}  // namespace
