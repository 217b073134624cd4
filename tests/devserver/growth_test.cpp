// What makes characters stronger has its price, and each step is worth something.
#include <gmock/gmock.h>

#include "devserver/world/battle/battles.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/research.h"
#include "engine/codec/json.h"
#include "tests/devserver/client.h"

namespace {

// Tests change the state through requests or the world's own functions and read it back from the
// player, not only from the answer. The exact amounts they expect rest on what the "late" account
// starts with, so a change to that account's stock or characters moves them.
struct Growth : testing::Test, Play {
    std::string token = enter("late");
    dev::Player& player = *dev::playerOfSession(server.world(), token);

    Value ask(const char* api, std::initializer_list<std::pair<eng::Key, Value>> args) {
        return call(api, Value::map(args), token);
    }
    const Value& card(const char* id) { return player.characters[id]; }
    double power(const char* id) { return card(id)["total_fight"].num("total"); }
    std::int64_t items(const char* id) { return player.packages[id].integer("amount"); }
    // Adds up the counts over everything the deed was done to, so a test need not know under which
    // key it was recorded.
    double deeds(int deed) {
        double sum = 0;
        for (const auto& [what, times] : player.part<dev::Tasks>().deeds[static_cast<int>(deed)])
            sum += times;
        return sum;
    }
    // Gives the instance id of the first piece of this kind, since wearing and deleting go by
    // instance and not by kind; the text is empty when the player has none.
    std::string pieceOf(const char* kind) {
        for (const auto& [id, piece] : player.equips.entries())
            if (piece.text("config_id") == kind) return id.toText();
        return {};
    }
};

TEST_F(Growth, ADrawGivesAsManyAsThePoolNames) {
    dev::addItem(player, "2903", 100);
    const Value answer = ask("package_open_all_cards", {{"config_id", "3001"}});
    const Value& library = server.world().table("card_library")["3001"]["library"];
    EXPECT_GE(answer["data"]["reward"].size(), 100u);
    for (const Value& reward : answer["data"]["reward"].items()) {
        // A reward and a library entry both hold the id at [1] and the amount at [2]. The entry is
        // looked up by id and must exist before its amount is compared, so a reward from outside
        // the pool fails here.
        const auto entry = std::ranges::find_if(
            library.items(), [&](const Value& entry) { return entry[1].num() == reward[1].num(); });
        ASSERT_NE(entry, library.items().end()) << reward[1].text();
        EXPECT_EQ(reward[2].num(), (*entry)[2].num()) << reward[1].text();
    }
}

// Goes up in two stages: 30 of 2803 bring level 15, then a large mix brings level 20, where the
// character needs a star before it can learn more. At the cap one more item is refused and must
// not be taken: 20 of 2805 are added, 10 are used, 10 remain.
TEST_F(Growth, ExperienceRaisesTheLevelUpToTheCapOfTheStar) {
    const double before = power("20002");
    const Value answer =
        ask("character_addexp", {{"config_id", "20002"}, {"items", Value::map({{"2803", 30}})}});
    EXPECT_EQ(answer.integer("status"), 0);
    EXPECT_EQ(items("2803"), 2);
    EXPECT_EQ(card("20002").integer("level"), 15);
    EXPECT_GT(power("20002"), before);

    ask("character_addexp", {{"config_id", "20002"},
                             {"items", Value::map({{"2804", 7}, {"2803", 2}, {"2802", 66}, {"2801", 140}})}});
    dev::addItem(player, "2805", 20);
    ask("character_addexp", {{"config_id", "20002"}, {"items", Value::map({{"2805", 10}})}});
    EXPECT_EQ(card("20002").integer("level"), 20);
    EXPECT_TRUE(card("20002").boolean("need_star"));
    EXPECT_NE(ask("character_addexp", {{"config_id", "20002"}, {"items", Value::map({{"2805", 1}})}})
                  .integer("status"),
              0);
    EXPECT_EQ(items("2805"), 10) << "refused for free";
}

TEST_F(Growth, FightersLearnFromASealAndTheReportSaysHowMuch) {
    dev::Team& team = *dev::teamOf(player, 1);
    dev::give(server.world(), player, Value::list({Value::list({1, 2, 200})}));  // stamina
    // Fixes the enemy behind seal_index 1, which is places[0], so the report's level can be
    // compared with row 5 of the seal table.
    player.part<dev::Seals>().places[0] = "5";
    const std::string fighter = team.cards[0];
    dev::growCharacter(server.world(), player, fighter, 1, 1);
    // Read after growCharacter, so the comparison below covers the battle alone and not the
    // preparation.
    const double rested = player.characters[fighter]["propertys"].num("fatigueVule");
    EXPECT_TRUE(ask("seal_battle", {{"seal_index", 1}, {"team_index", 1}})["data"].boolean("win"));
    EXPECT_GT(player.characters[fighter].integer("level"), 1);
    EXPECT_GT(player.characters[fighter]["propertys"].num("fatigueVule"), rested)
        << "a new level is no burden";
    // The report travels as JSON text in the body of a mail, so it is parsed before its fields can
    // be read; the battle's mail is expected at the front of the box.
    const Value report = *eng::parseJson(player.part<dev::Mailbox>().mails[0].text("body_j"), "report");
    EXPECT_GE(report["logs"][0]["atk_side"]["team"][0].num("exp"), 500);
    EXPECT_FALSE(report["reward"].empty());
    EXPECT_EQ(report["logs"][0]["def_side"]["team"][0]["lv"], server.world().table("seal")["5"]["level"]);
}

// Two accepted offerings make one star: six of 2505 bring the total to at least 6000, and 2506
// completes it. RaiseStar therefore has to stand at 1, counting stars and not offerings. Skills
// are indexed from 0, so skills[3] is the fourth.
TEST_F(Growth, StarsTakeMaterialOfTheSameGradeAndOpenSkills) {
    ASSERT_EQ(card("30003").integer("star"), 3);
    ASSERT_TRUE(card("30003").boolean("need_star"));
    const Value wrong = Value::list({"2507"}),
                right = Value::list({"2505", "2505", "2505", "2505", "2505", "2505"});
    EXPECT_NE(ask("character_addstar", {{"config_id", "30003"}, {"items", wrong}}).integer("status"), 0);
    const Value answer = ask("character_addstar", {{"config_id", "30003"}, {"items", right}})["data"];
    EXPECT_GE(answer.num("total_exp"), 6000);
    ask("character_addstar", {{"config_id", "30003"}, {"items", Value::list({"2506"})}});
    EXPECT_EQ(card("30003").integer("star"), 4);
    EXPECT_EQ(card("30003")["skills"][3].integer("level"), 1) << "the fourth skill";
    EXPECT_FALSE(card("30003").boolean("need_star"));
    EXPECT_EQ(deeds(dev::Deed::RaiseStar), 1);
}

// The upgrade to level 5 is the last one: it sets need_wakeup, and a further upgrade is refused.
// Awakening then opens the fifth skill, skills[4], and cannot be repeated.
TEST_F(Growth, TheLastSkillUpgradeLeadsToTheAwakening) {
    const double before = power("30001");
    const Value raised = ask("character_add_skill_level", {{"config_id", "30001"}})["data"]["skill"];
    EXPECT_EQ(raised.integer("level"), 5);
    EXPECT_EQ(items("2730001"), 12);
    EXPECT_GT(power("30001"), before);
    EXPECT_TRUE(card("30001").boolean("need_wakeup"));
    EXPECT_NE(ask("character_add_skill_level", {{"config_id", "30001"}}).integer("status"), 0);
    EXPECT_EQ(ask("character_wakeup", {{"config_id", "30001"}}).integer("status"), 0);
    EXPECT_EQ(card("30001")["skills"][4].integer("level"), 1);
    EXPECT_NE(ask("character_wakeup", {{"config_id", "30001"}}).integer("status"), 0) << "once";
}

TEST_F(Growth, ABreakthroughLiftsItsRaceIntoTheNextRealmAndCountsInFights) {
    // Builds the fighter afresh on each call, so the attack after the breakthrough is not read
    // from an older copy. It returns a value because the list it comes from is gone when the call
    // ends.
    const auto fighter = [&] {
        return dev::fightersOf(server.world(), player, {"30001"}, dev::SCOPE::MONSTERS).front();
    };
    ASSERT_EQ(card("30001").integer("stratum_level"), 1);
    const double before = fighter().num("atk");
    dev::learn(server.world(), player, "209");
    EXPECT_EQ(card("30001").integer("stratum_level"), 2);
    EXPECT_EQ(card("40012").integer("stratum_level"), 1) << "of another race";
    EXPECT_GT(fighter().num("atk"), before);
}

// The foreign piece goes on first and changes nothing, then the sword takes the same slot and
// raises the power. When 40005 puts the sword on, 50006 falls back to its earlier power, which
// shows that the piece moved and was not doubled. A worn piece cannot be deleted, so it is taken
// off first by sending "-1" as the piece.
TEST_F(Growth, APieceIsWornByOneAndLeavesTheOther) {
    const std::string sword = dev::addEquipment(server.world(), player, "2051"), foreign = pieceOf("2011");
    auto wear = [&](const char* who, const Value& piece, int slot = 1) {
        return ask("character_add_equip", {{"character_id", who}, {"equip_id", piece}, {"pos", slot}})
            .integer("status");
    };
    const double before = power("50006"), other = power("40005");
    EXPECT_EQ(wear("50006", foreign), 0);
    EXPECT_EQ(power("50006"), before) << "it helps another race";
    EXPECT_EQ(wear("50006", sword), 0);
    EXPECT_GT(power("50006"), before);
    EXPECT_NE(wear("50006", sword, 2), 0) << "not on the head";
    EXPECT_NE(wear("20002", sword), 0) << "level 12";
    EXPECT_EQ(wear("40005", sword), 0);
    EXPECT_EQ(power("50006"), before);
    EXPECT_GT(power("40005"), other);
    EXPECT_EQ(player.equips[sword].text("character_id"), "40005");
    EXPECT_NE(ask("equipment_delete", {{"instance_id", sword}}).integer("status"), 0) << "worn";
    EXPECT_EQ(wear("40005", "-1"), 0);
    EXPECT_EQ(ask("equipment_delete", {{"instance_id", sword}}).integer("status"), 0);
    EXPECT_TRUE(player.equips[sword].isNone());
}

TEST_F(Growth, QuickForgingSpendsWhatThePreviewNamesAndNothingMore) {
    // 2013: 64 chips for the missing drawing, 10 of 1602 are there, 5 of 1612 are there.
    EXPECT_NE(ask("equipment_create", {{"config_id", "2013"}, {"is_fast", false}}).integer("status"), 0);
    // Counted after the refused request, so the one new piece comes from quick forging. The
    // amounts below are what is left over, and would also be off if the refusal had cost anything.
    // Making the missing drawing counts as a deed of its own beside the forging.
    const std::size_t pieces = player.equips.size();
    const Value made = ask("equipment_create", {{"config_id", "2013"}, {"is_fast", true}})["data"];
    EXPECT_TRUE(made.boolean("success"));
    EXPECT_EQ(player.equips.size(), pieces + 1);
    EXPECT_EQ(items("182013"), 34);
    EXPECT_EQ(items("1602"), 86);
    EXPECT_EQ(items("1612"), 39);
    EXPECT_EQ(player.status["res"].num("reiki"), 6150000);
    EXPECT_EQ(deeds(dev::Deed::Forge), 1);
    EXPECT_EQ(deeds(dev::Deed::MakeDrawing), 1);
}

TEST_F(Growth, AnExclusivePieceWaitsForItsRace) {
    dev::give(server.world(), player, dev::listOf(dev::Goods::Item, "171011", 40));
    dev::give(server.world(), player, dev::listOf(dev::Goods::Item, "1601", 4000));
    Value piece;
    // Whether a piece is exclusive varies from one forging to the next, so it tries until one is,
    // at most 40 times. The goods given above are meant to last that long: spread over 40 tries
    // they come to 1 of 171011 and 100 of 1601 each. The assertion stops the test if none turned
    // up.
    for (int i = 0; i < 40 && piece.integer("exclusive") == 0; ++i)
        piece = ask("equipment_create", {{"config_id", "1011"}, {"is_fast", false}})["data"]["equipment"];
    ASSERT_EQ(piece.integer("exclusive"), 1);
    EXPECT_EQ(ask("equipment_has_exclusive", {})["data"]["instance_id"], piece["instance_id"]);
    auto choose = [&](int race) {
        return ask("set_exclusive_country",
                   {{"instance_id", piece["instance_id"]}, {"exclusive_country", race}})
            .integer("status");
    };
    // A refused race does not use up the choice: 5 is turned down, 2 is still accepted, and after
    // that 3 is not. Once the race is set, the piece is no longer reported as waiting.
    EXPECT_NE(choose(5), 0);
    EXPECT_EQ(choose(2), 0);
    EXPECT_NE(choose(3), 0) << "for good";
    EXPECT_FALSE(ask("equipment_has_exclusive", {})["data"].has("instance_id"));
}

}  // namespace
