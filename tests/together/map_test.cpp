// Rallies, garrisons and scouts, while others act.
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"
#include "app/vo/warning_data.h"
#include "app/vo/wild_data.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/players/mailbox.h"
#include "tests/together/together.h"

namespace {

namespace KIND = app::rules::EMSG_SUB_CAT;

// Rallies against kings, temples and monsters, called and joined straight on the server while the
// client looks on. A king has to be met before a rally against it can be called.
class TogetherOnTheMap : public Together {
  protected:
    static constexpr const char* KING = "26";

    std::string callAgainstKing(dev::Player& leader) {
        return callRally(leader, Value::map({{"aim_type", dev::TEAM_EVENT::SEAL_2}, {"aim_id", KING}}));
    }
    void meetKing() { meetKing(*player); }
    static void meetKing(dev::Player& player) {
        // KING stands in the first of the five places, which is why the test of a beaten king
        // looks at places[0].
        player.part<dev::Seals>() = {.places = {KING, "1", "2", "3", "4"}, .level = 25};
    }
    std::string kingOf(const char* ally) {
        meetKing(other(ally));
        return callAgainstKing(other(ally));
    }
    void join(const std::string& rally, int number) { join(*player, rally, number); }
    void join(dev::Player& member, const std::string& rally, int number) {
        dev::push::ga_join(world(), member,
                           Value::map({{"ga_id", rally}, {"joiner", Value::map({{"team_index", number}})}}));
    }
    std::string callAgainstMonster(dev::Player& leader) {
        return callRally(leader, Value::map({{"aim_type", dev::TEAM_EVENT::TEMPLE_MONSTER},
                                             {"aim_id", "14-13"},
                                             {"sub_id", "1"}}));
    }

    // Kinds of what the player has got since the start.
    std::vector<std::int64_t> newMails() {
        std::vector<std::int64_t> kinds;
        const auto& mails = player->part<dev::Mailbox>().mails;
        // New mails are taken to stand in front: with 5 before and 7 now, entries 0 and 1 are
        // read. Adding m_before on the left keeps the unsigned numbers from wrapping round if
        // there are fewer mails than before.
        for (std::size_t i = 0; i + m_before < mails.size(); ++i)
            kinds.push_back(mails[i].integer("subcategory"));
        return kinds;
    }

  private:
    // Set after the base class is built, so player is there, and before the test body does
    // anything.
    std::size_t m_before = player->part<dev::Mailbox>().mails.size();
};

TEST_F(TogetherOnTheMap, ABeatenKingIsNotFoughtAgain) {
    meetKing();
    client.open("seal_monster");
    client.wait(1);
    tap("seal_monster/m1", 1);
    ASSERT_TRUE(client.isOpen("seal_monster.monster_pop"));
    // The king goes on the server while its window is still open in the client. Both have to
    // refuse: the window opens no formation, and a rally called on the server leaves team 1 idle.
    dev::removeSeal(*player, KING);
    tap("seal_monster.monster_pop/btnFightBoss", 1);
    EXPECT_FALSE(client.isOpen("formation_mul"));
    callAgainstKing(*player);
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
}

TEST_F(TogetherOnTheMap, ABeatenKingTakesItsWindowAlong) {
    meetKing();
    client.open("seal_monster");
    client.wait(1);
    callAgainstKing(*player);
    client.wait(1);
    tap("seal_monster/m1", 1);
    ASSERT_TRUE(client.isOpen("seal_monster.monster_pop"));
    // 61 seconds are just past the time a rally gathers, so the teams are fighting by then. Tests
    // below count on this too, and on 50 seconds being still within it.
    skip(61);
    EXPECT_TRUE(client.until([&] { return !client.isOpen("seal_monster.monster_pop"); }, 300));
    EXPECT_EQ(player->part<dev::Seals>().places[0], "");
}

TEST_F(TogetherOnTheMap, TheWindowOfABeatenKingDoesNotComeBackWithTheTown) {
    meetKing();
    client.open("seal_monster");
    client.wait(1);
    tap("seal_monster/m1", 1);
    // The battle takes the place of the town and its windows, and returning brings them back. The
    // king is removed in between, so its own window must stay away while seal_monster returns.
    client.open("battle", Value::map({{"battleInfo", Value::map({{"log", Value::list()}})}}));
    client.wait(1);
    dev::removeSeal(*player, KING);
    client.open("mainscene");
    client.wait(3);
    EXPECT_TRUE(client.isOpen("seal_monster"));
    EXPECT_FALSE(client.isOpen("seal_monster.monster_pop"));
}

TEST_F(TogetherOnTheMap, WhoLeavesTheAllianceTakesTheTeamsAlong) {
    join(callRally(other("白露"), Value::map({{"aim_type", 11}, {"aim_id", "14-13"}})), 1);
    dev::push::wild_join_building(world(), *player, Value::map({{"block_id", "16-16"}, {"team_index", 2}}));
    // Both teams have to be away first, or finding them idle below would say nothing.
    ASSERT_EQ(team(1), dev::TEAM_STATUS::GA_JOIN);
    ASSERT_EQ(team(2), dev::TEAM_STATUS::MINE_DEFEND);
    dev::api::guild_delete_member(world(), other("白露"), on(*player));
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
    EXPECT_EQ(team(2), dev::TEAM_STATUS::IDLE);
}

TEST_F(TogetherOnTheMap, NobodyLeavesABattle) {
    join(kingOf("白露"), 1);
    skip(61);
    const Value leaves = Value::map({{"team_index", 1}});
    // Asked for in the middle of the fight, the return is ignored. The team is idle again once the
    // battle is over, within the next 1200 seconds.
    dev::push::team_cancel_action(world(), *player, leaves);
    EXPECT_EQ(team(1), dev::TEAM_STATUS::FIGHT);
    skip(1200);
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
}

TEST_F(TogetherOnTheMap, StaminaForOneKingIsNotPromisedTwice) {
    const double cost = dev::sealCost(world(), *player, *dev::teamOf(*player, 1), KING);
    // Stamina for one and a half fights: at a cost of 10 there would be 15. The first join lays
    // claim to 10, and the 5 that remain free are too few for the second.
    Value(player->status["res"]).set("power", 1.5 * cost);
    join(kingOf("白露"), 1);
    join(kingOf("阿篱"), 2);
    EXPECT_EQ(team(1), dev::TEAM_STATUS::GA_JOIN);
    EXPECT_EQ(team(2), dev::TEAM_STATUS::IDLE);
}

TEST_F(TogetherOnTheMap, SomePlacesAreLeftInPeace) {
    constexpr const char* TEMPLE = "14-13";
    // A reference, so the times read further down are those that hold after takeTemple.
    const dev::Temple& temple = dev::templeAt(world(), TEMPLE);
    const auto mayAttack = [&](const char* who, const char* monster = "") {
        const Value aim = Value::map({{"aim_type", 11}, {"aim_id", TEMPLE}, {"sub_id", monster}});
        return dev::api::ga_create_check(world(), other(who), aim).status == 0;
    };
    EXPECT_FALSE(mayAttack("陆行舟", "0")) << "no such monster is there, and the temple would fall";
    dev::takeTemple(world(), TEMPLE, 1);
    EXPECT_TRUE(mayAttack("陆行舟"));
    // One second past each limit: attacks are allowed up to fightsUntil, then none until
    // protectedUntil, then again.
    world().time.skip(temple.fightsUntil - world().now() + 1);
    EXPECT_FALSE(mayAttack("陆行舟")) << "it is protected";
    world().time.skip(temple.protectedUntil - world().now() + 1);
    EXPECT_TRUE(mayAttack("陆行舟"));
    EXPECT_FALSE(mayAttack("白露")) << "it is the own one";
}

TEST_F(TogetherOnTheMap, TheMapShowsWhatIsBesieged) {
    const auto fights = [this] {
        client.wait(0.5);
        return app::game_data->wildData->getMineDataById("16-18").integer("is_guild_conflict") == 1;
    };
    client.open("mine");
    EXPECT_FALSE(fights());
    const std::string rally = callRally(other("陆行舟"), Value::map({{"aim_type", 16}, {"aim_id", "16-18"}}));
    EXPECT_TRUE(fights());
    dev::push::ga_cancel(world(), other("陆行舟"), Value::map({{"ga_id", rally}}));
    EXPECT_FALSE(fights());
}

TEST_F(TogetherOnTheMap, AMonsterBesideATempleIsNobodys) {
    dev::takeTemple(world(), "14-13", 1);
    // The temple belongs to the player's alliance, but the rally is against the monster beside it,
    // so there is neither a warning nor a mail.
    callAgainstMonster(other("陆行舟"));
    client.wait(0.5);
    EXPECT_EQ(app::game_data->player->warningData->getWarningList().size(), 0u);
    EXPECT_THAT(newMails(), testing::IsEmpty());
}

TEST_F(TogetherOnTheMap, TheDotOfTheRalliesKnowsWhatTheirListShows) {
    const auto dot = [this] {
        client.wait(0.5);
        return app::game_data->reddotData->get_redot_alliance_gather();
    };
    callAgainstMonster(other("白露"));
    EXPECT_FALSE(dot());
    callRally(other("沈惊鸿"), Value::map({{"aim_type", 11}, {"aim_id", "14-13"}}));
    EXPECT_TRUE(dot());
}

TEST_F(TogetherOnTheMap, WhoeverComesByJoinsAgainstAMonster) {
    client.open("mine.temple", Value::map({{"id", "14-13"}, {"groundGID", 30}}));
    const std::string rally = callAgainstMonster(other("陆行舟"));
    const auto members = [&] {
        client.wait(0.5);
        return app::game_data->gaData->getGaInfoById(rally)->members.size();
    };
    client.wait(1);
    tap("mine.temple/m0");
    tap("mine.temple.monster_pop/btn_attack", 1);
    // The list is sent anew while the team is being chosen. The rally was called by a stranger to
    // the alliance and must outlast that, or the team would have nothing to join.
    dev::push::ga_sync_list(world(), *player, {});
    sendTeam();
    EXPECT_EQ(members(), 2u);
    dev::callBackTeam(world(), *player, *dev::teamOf(*player, 1));
    EXPECT_EQ(members(), 1u);
}

TEST_F(TogetherOnTheMap, AgainstAMonsterItIsTheTeamsThatCount) {
    dev::Player& strong = other("凌霄客");
    dev::joinAlliance(world(), strong, 1);
    const std::string rally = callAgainstMonster(other("白露"));
    for (const int number : {1, 2}) {
        join(rally, number);
        join(strong, rally, number);
    }
    // The leader's team and two each of two players: 1 + 2 + 2. Counted by players it would be
    // three.
    EXPECT_EQ(dev::teamOf(other("白露"), 1)->target["members"].size(), 5u);
    client.wait(0.5);
    EXPECT_TRUE(app::game_data->gaData->getGaInfoById(rally)->takesTeams());
}

TEST_F(TogetherOnTheMap, NobodyActsForAPlayerWhoIsAway) {
    dev::Player& away = other("凌霄客");  // of the account "late"
    dev::joinAlliance(world(), away, 1);
    callRally(*player, Value::map({{"aim_type", 11}, {"aim_id", "14-13"}}));
    // The next test finds that allies have joined after 50 seconds, so this is long enough to
    // tell, and too short for the rally to set out.
    skip(50);
    EXPECT_EQ(dev::teamOf(away, 1)->status, dev::TEAM_STATUS::IDLE);
}

TEST_F(TogetherOnTheMap, AlliesJoinARallyAgainstAKing) {
    for (const std::int64_t alliance : {1, 2, 3, 4, 5}) {
        dev::leaveAlliance(world(), *player);
        dev::joinAlliance(world(), *player, alliance);
        meetKing();
        callAgainstKing(*player);
        skip(50);
        EXPECT_GT(dev::teamOf(*player, 1)->target["members"].size(), 1u) << alliance;
    }
}

TEST_F(TogetherOnTheMap, NoTeamIsChosenForARallyThatHasSetOut) {
    callRally(other("白露"), Value::map({{"aim_type", 11}, {"aim_id", "14-13"}}));
    client.open("idol.gather", dev::teamOf(other("白露"), 1)->target);
    client.wait(1);
    tap("idol.gather/list/#0", 1);
    ASSERT_TRUE(client.isOpen("formation_mul"));
    // The formation was opened while the rally gathered. Once it has set out there is nothing left
    // to join, so the window has to close by itself.
    skip(61);
    EXPECT_FALSE(client.isOpen("formation_mul"));
}

TEST_F(TogetherOnTheMap, ARallyOffersAllOthersToJoinItAndToEndItsBattle) {
    callRally(other("白露"), Value::map({{"aim_type", 11}, {"aim_id", "14-13"}}));
    dev::push::wild_scout_world_map(world(), other("凌霄客"),
                                    Value::map({{"id", 1}, {"target_id", "16-18"}}));
    client.wait(0.5);
    client.open("idol.gather_list");
    client.wait(1);
    const auto offers = [&](int row, const char* button) {
        return client.has("idol.gather_list/list/#" + std::to_string(row) + "/" + button);
    };
    // Row numbers for what is under way in this test; a further rally or scout could shift them.
    constexpr int FIGHTS = 0, GATHERS = 3, SCOUT = 4;
    for (const int row : {FIGHTS, GATHERS}) EXPECT_TRUE(offers(row, "btnJoin"));
    EXPECT_TRUE(offers(FIGHTS, "btnCancel"));
    EXPECT_FALSE(offers(GATHERS, "btnCancel"));
    // The scout's row is looked at after the list has been dragged up by 300.
    client.engine().drag({667, 500}, {667, 200}, 0.5);
    client.wait(1);
    ASSERT_TRUE(offers(SCOUT, "selfName"));
    for (const char* button : {"btnJoin", "btnCancel"}) EXPECT_FALSE(offers(SCOUT, button));
}

TEST_F(TogetherOnTheMap, WhoHoldsThePlaceIsWarnedOnceOfEachBird) {
    const auto warnings = [this] {
        client.wait(0.5);
        return app::game_data->player->warningData->getWarningList().size();
    };
    for (const char* place : {"16-18", "16-16", "16-16"})
        dev::push::wild_scout_world_map(world(), other("凌霄客"),
                                        Value::map({{"id", 1}, {"target_id", place}}));
    // All three go out as bird 1, and one bird is one warning. The next test sends birds 1 and 2
    // to the same place and gets two.
    EXPECT_EQ(warnings(), 1u);
    dev::leaveAlliance(world(), *player);
    // Warnings follow the alliance: the bird is still on its way, so coming back brings the
    // warning back.
    EXPECT_EQ(warnings(), 0u);
    dev::joinAlliance(world(), *player, 1);
    EXPECT_EQ(warnings(), 1u);
}

TEST_F(TogetherOnTheMap, AWarningHidesNoneThatABrokenLineDidNotBring) {
    const auto sendBird = [this](int id) {
        dev::push::wild_scout_world_map(world(), other("凌霄客"),
                                        Value::map({{"id", id}, {"target_id", "16-18"}}));
    };
    client.server().faults().add({.request = "card_open", .kind = dev::Fault::Kind::Slow, .value = 5});
    whileCutOff([&] { sendBird(1); });
    const Value& warnings = app::game_data->player->warningData->getWarningList();
    EXPECT_EQ(warnings.size(), 0u);
    // With an answer held back for 5 seconds the client has not yet heard of bird 1. The push
    // about bird 2 comes first and must not pass for the whole list: in the end both are there.
    sendBird(2);
    client.wait(5);
    EXPECT_EQ(warnings.size(), 2u);
}

TEST_F(TogetherOnTheMap, ANewMemberBringsARallyAlong) {
    // Called before 小满 belongs to the alliance, so the client has to learn of it through the
    // admission.
    const std::string rally = kingOf("小满");
    // The application is entered directly, as there has to be one for 白露 to accept.
    dev::applicantsOf(world(), 1)[other("小满").id] = 1;
    ASSERT_EQ(dev::api::guild_commit_request(world(), other("白露"), on(other("小满"))).status, 0);
    client.wait(0.5);
    EXPECT_TRUE(app::game_data->gaData->getGaInfoById(rally));
}

TEST_F(TogetherOnTheMap, TheAttackedReadOfIt) {
    dev::Player& enemy = other("陆行舟");
    callRally(enemy, Value::map({{"aim_type", 16}, {"aim_id", "16-18"}}));
    dev::push::wild_scout_world_map(world(), enemy, Value::map({{"id", 1}, {"target_id", "16-16"}}));
    // An hour, for the fight and the bird to be over. Exactly three mails must have come, in
    // whatever order: two about the attack and one about the scouting.
    skip(3600);
    EXPECT_THAT(newMails(),
                testing::UnorderedElementsAre(KIND::ALLIANCE_BUILD_BE_ATTACKING, KIND::REPORT_SCOUTED_GUILD,
                                              KIND::REPORT_FIGHT_PVP));
}

}  // namespace
