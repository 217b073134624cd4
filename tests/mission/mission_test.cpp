// Fights of several battles, and the seal monsters.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/battle/view.h"
#include "app/utils/game_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/battle/battles.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/players/characters.h"
#include "engine/ui/button.h"
#include "tools/drive/in_town.h"

using eng::Value;
using testing::IsEmpty;

namespace {

// The tests sign in with enter(), which also finds the server's side of the player. Whatever uses
// player needs that first, as the pointer is null until then. The fights are worked out by the
// server in advance and only played by the screen, so a test can change their outcome before it
// opens the screen.
class Fights : public drive::InTown {
  protected:
    void enter(const char* account, const char* nickname) {
        client.signIn(account, account);
        player = client.server().world().playerNamed(nickname);
        client.open("mainscene");
        client.wait(1.5);
    }
    // Two teams against chapter 1; the first one hardly stands.
    void fightWithTwoTeams() {
        player->part<dev::Campaign>().teams = {{.cards = {"20002"}, .leader = 1},
                                               {.cards = {"40005"}, .leader = 1}};
        // This has to come before fightChapter, which settles all battles at once. The temporary
        // Value must share its contents with the player's character, or the 1 would be lost with
        // it.
        Value(player->characters["20002"]["propertys"]).set("hp", 1);
        player->part<dev::Campaign>().attempt = dev::fightChapter(client.server().world(), *player, 1);
    }
    void openMission() {
        // In auto mode the button to go on would not wait for a tap, and the tests need it to.
        app::game_data->cacheData->setBool("CACHE_KEY_IS_MISSION_AUTO", false);
        client.open("mission",
                    Value::map({{"chapter_id", 1},
                                {"queue", Value::list({Value::list({"20002"}), Value::list({"40005"})})},
                                {"queue_li", Value::list({1, 1})}}));
        ASSERT_TRUE(client.untilShows("mission/btn_go"));
    }
    // The town proposes an alliance to who has none.
    void closeRecommendation() {
        if (client.isOpen("alliance_recommend")) client.tap("alliance_recommend/btn_win_close");
        client.wait(0.5);
    }
    bool grey(const std::string& path) { return client.widget(path)->grey(); }

    dev::Player* player = nullptr;
};

TEST_F(Fights, TheNextTeamJumpsInForOneThatFalls) {
    enter("early", "青崖");
    // The list starts empty so that its one entry at the end can only come from this fight.
    player->part<dev::Campaign>().passed.clear();
    fightWithTwoTeams();
    const std::size_t battles = player->part<dev::Campaign>().attempt.battles.size();
    // The first team loses to the first wave, then the second team beats that wave and the next.
    // The checks below follow the same order.
    ASSERT_EQ(battles, 3u) << "one lost, two won";
    openMission();
    EXPECT_FALSE(grey("mission/teamHeads/n1"));
    client.tap("mission/btn_go");
    // A team's head turns grey when the team has fallen.
    ASSERT_TRUE(client.until([&] { return grey("mission/teamHeads/n1"); }, 60));
    EXPECT_TRUE(client.has("mission/monsterHeads/n1")) << "the wave still stands";
    EXPECT_FALSE(client.has("mission/btn_go")) << "the second team fights at once";
    ASSERT_TRUE(client.untilShows("mission/btn_go", 60));
    EXPECT_FALSE(client.has("mission/monsterHeads/n1"));
    EXPECT_TRUE(client.has("mission/monsterHeads/die1"));
    // What the server says of the stars, in either form. Its own word comes with the end of the next battle.
    for (const Value& lost : {Value::list({1, 0, 1}), Value::map({{"2", 0}})}) {
        auto& view =
            static_cast<app::ui::battle::battleView&>(*app::rootController->getRootControl()->viewOf());
        // All three stars are first set as held, so the second round does not start with the star
        // lost in the first.
        view.refreshConditionStar(Value::list({1, 1, 1}));
        EXPECT_FALSE(client.has("mission/condStar/tan2"));
        // The list goes by position, so its second 0 takes star 2. The map names the star by its
        // number, and stars it leaves out, such as 3, still count as held.
        view.refreshConditionStar(lost);
        EXPECT_TRUE(client.has("mission/condStar/tan2"));
        EXPECT_FALSE(client.has("mission/condStar/tan3"));
    }
    client.tap("mission/btnAuto");  // from now on nobody has to press anything
    EXPECT_TRUE(client.untilOpen("battle.settle", 120));
    // The chapter counts as passed although the first team was lost.
    EXPECT_EQ(player->part<dev::Campaign>().passed.size(), 1u);
}

TEST_F(Fights, AfterTheLastOfBothHasFallenTheNextTeamMeetsTheNextWave) {
    enter("early", "青崖");
    fightWithTwoTeams();
    std::vector<Value>& battles = player->part<dev::Campaign>().attempt.battles;
    ASSERT_EQ(battles.size(), 3u);
    // The second team's battle against the first wave is taken out, leaving the first team's
    // battle and the one against the second wave. As battles is a reference, this changes the
    // attempt itself, and it must happen before the screen opens.
    battles.erase(battles.begin() + 1);
    // Every fighter listed in the first battle gets a step that lets it die, whoever won. So team
    // and wave are both gone when it ends.
    for (const auto& [id, fighter] : battles.front()["team"].entries())
        dev::addSteps(battles.front(),
                      {Value::map({{"flag", "dth"}, {"params", Value::map({{"src", id.text()}})}})});
    openMission();
    client.tap("mission/btn_go");
    ASSERT_TRUE(client.until([&] { return grey("mission/teamHeads/n1"); }, 60));
    EXPECT_TRUE(client.has("mission/monsterHeads/die1"));
    // With a new wave ahead the screen waits for the button again, unlike in the test above, where
    // the next team jumps in against a wave that still stands.
    ASSERT_TRUE(client.untilShows("mission/btn_go"));
    client.tap("mission/btn_go");
    EXPECT_TRUE(client.untilOpen("battle.settle", 60));
}

TEST_F(Fights, AReportIsWatchedToItsEndAndLeavesTheOwnAutoModeAlone) {
    enter("early", "青崖");
    fightWithTwoTeams();
    Value battles = Value::list();
    for (const Value& battle : player->part<dev::Campaign>().attempt.battles) battles.push(battle);
    // The battles are kept under the id that the report asks for as battle_log_id. Without that
    // entry there would be nothing to play.
    client.server().world().part<dev::KeptBattles>().byId["7"] = battles;
    const Value report = Value::map({{"apiParams", Value::map({{"battle_log_id", "7"}})}, {"enemy_id", "1"}});
    client.open("mission_temple_battle", report);
    ASSERT_TRUE(client.untilOpen("mission_temple_battle"));
    client.wait(1);
    EXPECT_TRUE(client.has("mission_temple_battle/monsterHeads/n3"));
    client.tap("mission_temple_battle/btnAuto");
    EXPECT_TRUE(client.untilOpen("battle.settle", 180));
    // The button was pressed while watching a report, so the player's own setting must not have
    // been switched on by it.
    EXPECT_FALSE(app::game_data->cacheData->getBool("CACHE_KEY_IS_MISSION_AUTO"));
}

TEST_F(Fights, ASealMonsterIsBeatenAndItsPlaceIsEmpty) {
    enter("late", "凌霄客");
    // Such an attack makes sure of the victory, without which the place would not become empty.
    Value(player->characters[dev::teamOf(*player, 1)->cards.front()]["propertys"]).set("atk", 1e6);
    closeRecommendation();
    client.open("seal_monster");
    client.wait(1);
    client.tap("seal_monster/m2");
    ASSERT_TRUE(client.untilOpen("seal_monster.monster_pop"));
    client.wait(1);
    client.tap("seal_monster.monster_pop/btnFightMonster");
    sendTeam();
    ASSERT_TRUE(client.untilOpen("battle"));
    ASSERT_TRUE(client.untilOpen("battle.settle", 180));
    client.wait(8);
    client.tap("battle.settle/btn_close");
    ASSERT_TRUE(client.untilOpen("seal_monster", 20)) << "the town opens them again";
    client.wait(2);
    closeRecommendation();
    // The tap on the beaten monster's place must open nothing. After the refresh the same tap
    // opens a monster again, which shows that the place was empty and not just out of reach.
    client.tap("seal_monster/m2");
    client.wait(1);
    EXPECT_FALSE(client.isOpen("seal_monster.monster_pop"));

    client.tap("seal_monster/btnRefresh");
    client.wait(1);
    client.tap("seal_monster/m2");
    EXPECT_TRUE(client.untilOpen("seal_monster.monster_pop"));
}

// The first fight of a new player: the monster, the fight button, a character, the team's button.
TEST_F(Fights, TheTutorialLeadsThroughTheFirstSealFight) {
    // The switch belongs to the whole program and not to the fixture. The last line sets it back,
    // as it would otherwise stay on for whatever runs next.
    app::game_switches().GUIDE_SKIP = false;
    client.signIn("new", "new");
    // The character is given before the town opens, so that the team screen has a card to choose.
    // The sign-in above comes first because the player has to exist by then.
    dev::addCharacter(client.server().world(), *client.server().world().playerNamed("无名道友"), "20003");
    enter("new", "无名道友");
    // The guide is set to its step before the screen opens, so that the screen starts under its
    // direction.
    app::game_guide_controller->setGuideId(22, 2203);
    client.open("seal_monster");
    for (const char* target : {"seal_monster/m2", "seal_monster.monster_pop/btnFightMonster",
                               "formation_mul/u_cardList/#0", "formation_mul/btn_action"}) {
        ASSERT_TRUE(client.untilShows(target)) << target;
        // The guide must be up for each target before it is tapped. Otherwise the taps alone would
        // lead to the battle and prove nothing about the guide.
        ASSERT_TRUE(client.untilOpen("guide_pop")) << target;
        client.wait(1.5);
        client.tap(target);
        client.wait(0.5);
    }
    EXPECT_TRUE(client.untilOpen("battle"));
    app::game_switches().GUIDE_SKIP = true;
}

// Fights whose answers were lost have emptied the other places.
TEST_F(Fights, TheTutorialCallsNewMonstersWhenOnlyABossIsLeft) {
    app::game_switches().GUIDE_SKIP = false;
    enter("new", "无名道友");
    const std::string boss = "26";
    // Only the boss is left, so the guide has no common monster to point at.
    player->part<dev::Seals>() = {.places = {boss}, .level = 1};
    app::game_guide_controller->setGuideId(22, 2203);
    client.open("seal_monster");
    // The test follows the guide instead of naming the targets: one tap calls new monsters, the
    // next picks one of them.
    for (int taps = 0; taps < 2; ++taps) {
        client.wait(1.5);
        client.follow();
    }
    ASSERT_TRUE(client.untilOpen("seal_monster.monster_pop"));
    EXPECT_TRUE(client.has("seal_monster.monster_pop/btnFightMonster"));
    app::game_switches().GUIDE_SKIP = true;
}

// And they have taken the stamina.
TEST_F(Fights, TheTutorialLetsThePlayerGetMoreStamina) {
    app::game_switches().GUIDE_SKIP = false;
    client.signIn("new", "new");
    player = client.server().world().playerNamed("无名道友");
    dev::addCharacter(client.server().world(), *player, "20003");
    // Without stamina the fight cannot begin, and the guide has to lead to the screen where more
    // can be had.
    Value(player->status["res"]).set("power", 0);
    enter("new", "无名道友");
    app::game_guide_controller->setGuideId(22, 2203);
    client.open("seal_monster");
    // It follows the guide until the screen is open, for at most eight taps, so that a guide that
    // goes in circles ends the loop. The answer tells whether the screen was reached.
    const auto followTo = [this](const char* screen) {
        for (int taps = 0; taps < 8 && !client.isOpen(screen); ++taps) {
            client.wait(1.5);
            client.follow();
            client.wait(0.5);
        }
        return client.isOpen(screen);
    };
    ASSERT_TRUE(followTo("supplement"));
    // The stamina is put in directly, as the buying is not what is tested. The guide must then let
    // go of the supplement screen and lead on to the battle.
    Value(player->status["res"]).set("power", 100);
    client.tap("widget/currency3");  // opens it anew, without its opener
    client.wait(0.5);
    client.tap("supplement/btn_win_close");
    EXPECT_TRUE(client.untilClosed("supplement")) << "nothing lies over it";
    EXPECT_TRUE(followTo("battle"));
    app::game_switches().GUIDE_SKIP = true;
}

}  // namespace
