// Teams, as the player puts them together and sends them out.
#include <gmock/gmock.h>

#include "app/rules/formation.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/chapter_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/battle/teams.h"
#include "devserver/world/players/bonuses.h"
#include "engine/ui/button.h"
#include "tools/drive/in_town.h"

using app::rules::Formation;
using eng::Value;
using testing::ElementsAre;

namespace {

// The table is indexed by stars - 1: one or two stars open one slot, three open two, four and more
// open three. Each round starts with an empty team, which isn't full even without a leader.
TEST(FormationRules, TheStarsOfTheLeaderOpenSlots) {
    const int opened[] = {1, 1, 2, 3, 3, 3};
    for (int stars = 1; stars <= 6; ++stars) {
        Formation team;
        EXPECT_FALSE(team.full());
        team.put("leader", stars);
        EXPECT_EQ(team.openSlots(), opened[stars - 1]) << stars;
        EXPECT_EQ(team.leader(), 1);
    }
}

// Slots count from 1. Swapping 1 and 3 turns a, b, empty into empty, b, a, and the queue writes 0
// for the empty slot.
TEST(FormationRules, TheLeaderTakesEverybodyAlong) {
    Formation team({"a", "b", ""}, 1, 4);
    team.swap(1, 3);
    EXPECT_EQ(team.leader(), 3) << "it leads from its new slot";
    EXPECT_EQ(team.queue(), Value::list({0, "b", "a"}));
    team.takeDown(2);
    EXPECT_THAT(team.cards(), ElementsAre("a"));
    // The newcomer takes the first free slot, number 1, although the leader stands in slot 3.
    team.put("c", 6);
    EXPECT_EQ(team.slotOf("c"), 1);
    // Taking down the leader empties the team, c included. What is left equals a new one, with a
    // single open slot.
    team.takeDown(3);
    EXPECT_EQ(team, Formation());
    EXPECT_EQ(team.queue(), Value::list({0}));
}

// Paths given to tap() start below the window, whereas those given to client are written out in
// full. The tests compare the window with the player on the server.
class FormationScreen : public drive::InTown {
  protected:
    FormationScreen() : InTown({.below = "formation_mul/"}) {
        enterTown();
        // Belongs to the server's world; the fixture only points at it, and it is null until the
        // town has been entered.
        player = world().playerNamed("青崖");
    }

    void open(int event, const char* action = "", const char* aim = "") {
        client.open("formation_mul",
                    Value::map({{"team_event", event}, {"team_action", action}, {"aim_id", aim}}));
        client.wait(1);
    }
    // Both middles are measured before the drag begins, since the cards move during it.
    void drag(const std::string& from, const std::string& to) {
        auto middle = [&](const std::string& path) {
            return client.widget("formation_mul/" + path)->screenFrame().centre();
        };
        client.engine().drag(middle(from), middle(to), 0.3);
        client.wait(0.5);
    }
    // The cards as the server has them, so a change in the window shows here only after it was
    // sent. Numbers start at 1.
    const std::vector<std::string>& team(int number) { return dev::teamOf(*player, number)->cards; }

    dev::Player* player = nullptr;
};

TEST_F(FormationScreen, ChangedTeamsReachTheServerAndTheRallyBegins) {
    using namespace app::ui_const;
    // Set before the window opens, because the rally for place 3 builds on it.
    player->part<dev::Seals>() = {.places = {"3"}, .level = 25};
    open(TEAM_EVENT::SEAL_2, TEAM_ACTION::GA_Create, "3");
    ASSERT_TRUE(client.isOpen("formation_mul"));
    // Swaps the outer cards of 40005, 30001, 20001. The leader was in slot 1 and goes along, so
    // the server has to report slot 3.
    drag("carditem1", "carditem3");
    tap("com_target_info_ga/duration2");
    tap("com_target_info_ga/suggest3");
    tap("btn_action", 1);
    EXPECT_THAT(team(1), ElementsAre("20001", "30001", "40005"));
    EXPECT_EQ(dev::teamOf(*player, 1)->leader, 3);
    const Value& rally = dev::teamOf(*player, 1)->target;
    // The second duration is 120, and the third suggestion is kept as a row of four digits with
    // the third one set.
    EXPECT_EQ(rally.integer("duration"), 120);
    EXPECT_EQ(rally.text("suggest_cnt"), "0010");
    EXPECT_FALSE(client.isOpen("formation_mul")) << "it closes once the rally is there";
}

TEST_F(FormationScreen, ATemplesMonsterIsAttackedWithoutACheck) {
    using namespace app::ui_const;
    // A trap: had the client asked for the check, it would be refused and no target would reach
    // the server.
    client.server().faults().add({.request = "ga_create_check", .kind = dev::Fault::Kind::Refuse});
    client.open("formation_mul", Value::map({{"team_event", TEAM_EVENT::TEMPLE_MONSTER},
                                             {"team_action", TEAM_ACTION::GA_Create},
                                             {"aim_id", "24-19"},
                                             {"sub_id", "1"}}));
    client.wait(1);
    tap("btn_action", 1);
    EXPECT_EQ(dev::teamOf(*player, 1)->target["aim_info"].text("aim_id"), "24-19");
}

TEST_F(FormationScreen, AFightBeyondTheStaminaOffersMore) {
    // Shares its content with the player's resources, so the stamina is gone before the window
    // opens.
    Value(player->status["res"]).set("power", 0);
    open(app::ui_const::TEAM_EVENT::SEAL_1, "", "1");
    tap("btn_action");
    EXPECT_TRUE(client.untilOpen("supplement"));
    EXPECT_TRUE(client.isOpen("formation_mul"));
}

// Compares the text on the window with the server's arithmetic instead of a fixed number, so
// changed tables don't break it.
TEST_F(FormationScreen, GatheringIsAsFastAsItSays) {
    open(app::ui_const::TEAM_EVENT::GA_FOOD);
    const std::string promise = client.text("formation_mul/buff_add_1/title");
    // Cuts off the sign in front and the percent sign behind: "+15%" becomes 15.
    const double percent = Value(promise.substr(1, promise.size() - 2)).num();  // "+15%"
    EXPECT_GT(percent, 0);
    const Value bonuses = dev::teamBonuses(world(), *player, team(1));
    // A bonus in percent is a bonus in speed. With 15, a task of 115 seconds must take 115 / 1.15
    // = 100.
    EXPECT_NEAR(
        dev::changed(dev::Measure::GatherSeconds, 100 + percent, bonuses, dev::SCOPE::of(app::rules::FOOD)),
        100, 1e-6);
}

TEST_F(FormationScreen, ACharacterBelongsToOneTeam) {
    open(app::ui_const::TEAM_EVENT::GA_FOOD);
    const std::string strength = client.text("formation_mul/lb_combat");
    // A tap on a character of another team changes nothing here. With the second team in front it
    // takes the character out, after which the first can have it.
    tap("u_cardList/#2");  // stands in the second team
    EXPECT_EQ(client.text("formation_mul/lb_combat"), strength);
    tap("n2");
    tap("u_cardList/#2");
    EXPECT_NE(client.text("formation_mul/lb_combat"), strength);
    tap("n1");
    tap("carditem2");  // makes room in the first
    tap("u_cardList/#2");
    // The second team has lost one card but still counts as a team.
    EXPECT_EQ(client.text("formation_mul/cur_team_num"), "队伍 2/2");
    tap("btn_action");
    // The newcomer 30003 stands in the middle, the slot that 30001 has left.
    EXPECT_THAT(team(1), ElementsAre("40005", "30003", "20001"));
}

TEST_F(FormationScreen, WithoutAnIdleTeamItStaysClosed) {
    // Sends out both teams on the server; the wait gives the client time to hear of it.
    for (int number = 1; number <= 2; ++number)
        dev::sendTeam(world(), *player, *dev::teamOf(*player, number), dev::TEAM_STATUS::PICK, 3, "16-16");
    client.wait(0.5);
    open(app::ui_const::TEAM_EVENT::GA_FOOD);
    EXPECT_FALSE(client.isOpen("formation_mul"));
}

// The news arrives between a change and its sending. The card taken from the first team has to
// stay out, and the second team, now on its way, can no longer be brought to the front.
TEST_F(FormationScreen, NewsOfTheServerKeepWhatThePlayerIsDoing) {
    open(app::ui_const::TEAM_EVENT::GA_FOOD);
    tap("carditem3");
    dev::sendTeam(world(), *player, *dev::teamOf(*player, 2), dev::TEAM_STATUS::PICK, 3, "16-16");
    client.wait(0.5);
    tap("n2");
    tap("btn_action");
    EXPECT_THAT(team(1), ElementsAre("40005", "30001", ""));
    EXPECT_THAT(team(2), ElementsAre("20003", "30003", "")) << "the busy team can't be changed";
}

TEST_F(FormationScreen, WhomTheClientDoesNotKnowStaysInTheTeam) {
    // The handle shares its content with the client's own list, so the character is gone there
    // while the server's team still has it. Sending the team must not drop it.
    Value known = app::game_data->player->getCardList();
    known.erase("30001");
    open(app::ui_const::TEAM_EVENT::GA_FOOD);
    tap("carditem3");
    tap("btn_action");
    EXPECT_THAT(team(1), ElementsAre("40005", "30001", ""));
}

// The answer to the sent team is replaced by one with empty data. The window has to cope with that
// without a report of a fault.
TEST_F(FormationScreen, AnAnswerMayTellOfFewerTeams) {
    open(app::ui_const::TEAM_EVENT::GA_FOOD);
    tap("carditem3");
    client.server().rewrite = [](const std::string& api, Value& answer) {
        if (api == "team_create") answer.set("data", Value::map());
    };
    tap("btn_action", 1);
    EXPECT_THAT(client.takeReports(), testing::IsEmpty());
}

TEST_F(FormationScreen, DisbandingATeamOfTheCampaignLeavesTheOthersAsPlanned) {
    auto& campaign = player->part<dev::Campaign>();
    // The campaign keeps teams of its own on the server, apart from the usual ones. They are set
    // before the window reads them.
    campaign.teams = {{.cards = {"40005", "30001", "20001"}, .leader = 1},
                      {.cards = {"20003", "30003", ""}, .leader = 1}};
    constexpr int FOR_TWO_TEAMS = 76;
    app::game_data->player->chapter_data->enterChapter(FOR_TWO_TEAMS);
    open(app::ui_const::TEAM_EVENT::PVE_MISSION);
    tap("carditem3");  // out of the first team
    const std::string planned = client.text("formation_mul/lb_combat");
    // Disbanding reaches the server at once. The first team's change hasn't been sent yet, and the
    // equal strength shows that the answer didn't reset it.
    tap("n2/btn_del");
    EXPECT_TRUE(campaign.teams[1].cards.empty());
    EXPECT_EQ(client.text("formation_mul/cur_team_num"), "队伍 1/2");
    EXPECT_EQ(client.text("formation_mul/lb_combat"), planned);
}

TEST_F(FormationScreen, TheOrderOfCharactersIsKept) {
    // A stored value that is no number must fall back to the usual order instead of breaking the
    // window.
    app::game_data->cacheData->setUserCache("card_sort_type", "no number");
    open(app::ui_const::TEAM_EVENT::GA_FOOD);
    EXPECT_EQ(client.text("formation_mul/cardSortCombox/title"), "品阶");
    tap("cardSortCombox");
    // Rows count from 0 and the stored order from 1, so the row with index 2 is kept as "3". The
    // highest level then comes first.
    client.tap("popup/list/#2");
    client.wait(0.5);
    EXPECT_EQ(app::game_data->cacheData->getUserCache("card_sort_type"), "3");
    std::vector<std::string> levels;
    for (int row = 0; row < 4; ++row)
        levels.push_back(
            client.text("formation_mul/u_cardList/#" + std::to_string(row) + "/lbl_character_level"));
    EXPECT_THAT(levels, ElementsAre("14", "12", "12", "10"));
}

}  // namespace
