// A rally's battle, watched through the client.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/battle_ga_pvp/control.h"
#include "app/vo/alliance_data.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "devserver/handlers/battle/rally_battles.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "tools/drive/client_driver.h"

using eng::Value;
using eng::operator""_k;
using namespace app::ui::battle_ga_pvp;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const char* const PVP = "battle_ga_pvp";

// The constructor signs in and goes to the main scene, from which the tests begin. The destructor
// body runs while the client member still exists, so a report left over by a test fails that test
// there.
class RallyBattleWatch : public testing::Test {
  protected:
    RallyBattleWatch() {
        client.signIn();
        client.open("mainscene");
        client.wait(1);
    }
    ~RallyBattleWatch() override { EXPECT_THAT(client.takeReports(), IsEmpty()); }

    // Returns a reference into the player's own record, so tests that need a variant clone it
    // first. The id must exist, since the result of the lookup is dereferenced unchecked.
    static const Value& rally(const char* id) { return app::game_data->gaData->getGaInfoById(id)->record; }
    // May be called only while the window is open, because what find() returns is dereferenced at
    // once.
    BattleMPVPControl& control() { return static_cast<BattleMPVPControl&>(*app::rootController->find(PVP)); }
    // A failed ASSERT returns from this helper alone; the calling test goes on with its next line.
    void watch(const Value& rally) {
        client.open(PVP, rally);
        ASSERT_TRUE(client.untilOpen(PVP));
    }

    drive::ClientDriver client;
};

TEST_F(RallyBattleWatch, ItPlaysThroughAllStagesToItsEnd) {
    watch(rally("901"));
    std::vector<std::string> stages;
    // Polled until the model has a result. A label is noted only when it differs from the last one
    // noted, so the list holds the changes of stage and not a copy per poll.
    auto look = [&] {
        const std::string stage = client.text("battle_ga_pvp/lbStage");
        if (stages.empty() || stages.back() != stage) stages.push_back(stage);
        return control().model().hasBattleResult();
    };
    ASSERT_TRUE(client.until(look, 300));
    EXPECT_GE(stages.size(), 2u);
    EXPECT_EQ(stages.front(), "第1阶段");
    EXPECT_TRUE(client.untilOpen("battle.settle", 20));
}

TEST_F(RallyBattleWatch, ABattleOfAnySizeReachesItsEnd) {
    auto& world = client.server().world();
    for (const std::size_t size : {1, 9}) {
        // Takes players until the wanted size is reached, each with at most three cards. If the
        // world has fewer players than that, all of them join.
        Value members = Value::list();
        for (const auto& [id, player] : world.players()) {
            Value cards = Value::list();
            for (const auto& [card, record] : player->characters.entries())
                if (cards.size() < 3) cards.push(Value::map({{"cid", card.toText()}}));
            if (members.size() < size)
                members.push(Value::map({{"usr", Value::map({{"uid", id}})}, {"cards", cards}}));
        }
        // The two sizes get different ids, "of 1" and "of 9", so the second battle is not mistaken
        // for the first.
        const std::string id = "of " + std::to_string(size);
        const Value rally = Value::map({{"ga_id", id},
                                        {"battle_id", id},
                                        {"members", members},
                                        {"aim_info", Value::map({{"aim_type", 11}, {"aim_id", "24-19"}})}});
        dev::startRallyBattle(
            world, rally, [](bool) {}, true);
        watch(rally);
        EXPECT_TRUE(client.untilOpen("battle.settle", 600)) << size;
        client.open("mainscene");
    }
}

TEST_F(RallyBattleWatch, ItsMiddleLiesBetweenTheCampsHoweverManyTheyAre) {
    const Value& first = rally("901")["members"_k][0];
    Value members = Value::list();
    // The same member is entered twelve times, which makes a long row of teams without needing
    // twelve players.
    for (int team = 0; team < 12; ++team) members.push(first);
    Value many = rally("901").clone();
    many.set("battle_id"_k, "many");
    many.set("members"_k, members);
    dev::startRallyBattle(
        client.server().world(), many, [](bool) {}, true);
    watch(many);
    const float middle = eng::context().director->size().width / 2;
    // Horizontal place of the figure of a camp's first fighter, in world coordinates. The camp
    // must have at least one fighter.
    const auto standsAt = [&](int camp) {
        const RolePtr& leader = control().campTeam(camp).front();
        return control().view().field().getRoleAnimation(leader)->worldPoint({}).x;
    };
    client.wait(7);
    // Both distances count in the same direction: with the middle at 640, leaders at 340 and 940
    // give 300 and 300. A difference of up to 60 is accepted.
    EXPECT_NEAR(middle - standsAt(app::BATTLE_CONST::CAMP2), standsAt(app::BATTLE_CONST::CAMP1) - middle, 60);
}

TEST_F(RallyBattleWatch, WhoComesLateSeesItAsItStands) {
    watch(rally("901"));
    // The outcome of this wait is not asserted; the check of the stage after coming back covers
    // it. That check accepts later stages too, because the battle may move on meanwhile.
    client.until([&] { return control().model().getCurStage() == 2; }, 60);
    client.tap("battle_ga_pvp/btnBack");
    ASSERT_TRUE(client.untilOpen("mainscene"));
    client.wait(5);
    watch(rally("901"));
    EXPECT_GE(control().model().getCurStage(), 2);
    const std::string before = client.text("battle_ga_pvp/com_yuanqi_r/bar/title");
    EXPECT_TRUE(
        client.until([&] { return client.text("battle_ga_pvp/com_yuanqi_r/bar/title") != before; }, 30))
        << "it goes on";
}

TEST_F(RallyBattleWatch, ABrokenLineFreezesNobody) {
    watch(rally("901"));
    client.wait(5);
    // Swaps the world's delivery for one that swallows messages and keeps the old one to put it
    // back. The battle goes on in the server while the client hears nothing of it.
    const auto deliver = std::exchange(client.server().world().deliver,
                                       [](const dev::Player&, std::string_view, const Value&) {});
    client.wait(8);  // rounds that nobody hears of
    client.server().world().deliver = deliver;
    client.server().dropLines();
    client.wait(2);
    ASSERT_TRUE(client.isOpen(PVP));
    EXPECT_TRUE(client.until([&] { return control().model().hasBattleResult(); }, 300));
}

TEST_F(RallyBattleWatch, WhatHasEndedWhileTheLineWasDownLeadsBackToTheTown) {
    watch(rally("901"));
    client.wait(3);
    // The battle is stopped before the lines drop, so the client comes back to a battle that is
    // gone.
    dev::stopRallyBattle(client.server().world(), rally("901").text("battle_id"_k));
    client.server().dropLines();
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(RallyBattleWatch, AgainstAnEmptyCampItIsWonAtOnce) {
    // The qualified name is needed: the variable being declared hides the helper of the same name,
    // even in its own initializer.
    Value rally = RallyBattleWatch::rally("901").clone();
    rally.set("battle_id"_k, "unguarded");
    client.open(PVP, rally);
    auto& world = client.server().world();
    // The team list is pushed by hand. Its team_log is JSON inside a text and names one attacker
    // and no defender.
    world.push(
        *world.playerNamed("青崖"), "Battle__team_list__s2c",
        Value::map({{"battle_id", "unguarded"},
                    {"team_log", R"({"atk": [{"id": "1", "side": 1, "cid": "40005", "maxhp": 10}]})"}}));
    EXPECT_TRUE(client.untilOpen("battle.settle", 20));
}

TEST_F(RallyBattleWatch, WithoutAnAllianceNobodyDefends) {
    Value status = app::game_data->getUserStatusData().clone();
    // With a guild_id of 0, a bare comparison would find 0 equal to 0 and take what belongs to
    // nobody for the player's own. A missing id must not match either.
    status.set("guild_id"_k, 0);
    app::game_data->setUserStatus(status);
    EXPECT_FALSE(app::AllianceData::isOwn(0));
    EXPECT_FALSE(app::AllianceData::isOwn({}));
}

TEST_F(RallyBattleWatch, APlayerFightsAlongAndMayCallItOff) {
    app::proto_mgr->send(
        app::NOBODY, app::proto::ga_create,
        Value::map({{"team_index", 1}, {"aim_info", Value::map({{"aim_type", 11}, {"aim_id", "14-13"}})}}));
    const std::vector<app::Rally>& list = app::game_data->gaData->getGaList();
    // The list is held by reference, so the poll sees it grow. The test counts on three rallies
    // being there before, which makes the new one the fourth, at index 3.
    ASSERT_TRUE(client.until([&] { return list.size() == 4; }));
    client.server().world().time.skip(61);
    ASSERT_TRUE(client.until([&] { return list[3].fights(); }));
    watch(list[3].record);
    EXPECT_EQ(client.text("battle_ga_pvp/t1/index"), "队伍1");
    EXPECT_TRUE(client.has("battle_ga_pvp/t1/slot3/pfbHead"));
    EXPECT_FALSE(client.has("battle_ga_pvp/t2"));

    control().updateMsg("ga_battle_cancel"_k);
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST(RallyBattleRounds, PlayInTheirOrderWhateverTheyArriveIn) {
    BattleMPVPModel model;
    auto round = [&](const Value& number, const char* log, int win = 2) {
        model.cacheSyncLog(Value::map({{"round", number}, {"battle_log", log}, {"win", win}}));
    };
    // Round 3 comes first and is held back, since round 1 is missing. Round 1 then arrives with
    // its number as text and an unreadable log, yet it keeps its turn with an empty log. The calls
    // below hand out 1, 2 and 3, told apart by the empty log, win 1 and stage 2, and then nothing.
    round(3, R"({"stage": 2})");
    EXPECT_EQ(model.getNextLog(), nullptr);
    round("1", "no record");
    round(2, "{}", 1);
    EXPECT_TRUE(model.getNextLog()->log.isNone());
    EXPECT_EQ(model.getNextLog()->win, 1);
    EXPECT_EQ(model.getNextLog()->log.integer("stage"_k), 2);
    EXPECT_EQ(model.getNextLog(), nullptr);
}

}  // namespace
