// What reports of battles and scouting tell, and where their buttons lead.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/ui/mail/fight_sides.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/players/mailbox.h"
#include "engine/codec/json.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

// Puts reports together by hand, with just the fields that a test is about, and reads what the box
// makes of them. The town is entered in the constructor, so each test can begin by sending.
class Reports : public drive::InTown {
  protected:
    Reports() { enterTown(); }
    // Sends the player a report and opens the box on it.
    void read(int kind, const Value& body) {
        // Sent before the box opens, so that the tab of reports begins with this mail.
        dev::World& world = client.server().world();
        dev::sendMail(world, *world.playerNamed("青崖"),
                      Value::map({{"subcategory", kind}, {"title", "a"}, {"body_j", body}}));
        openReports();
    }
    // Apart from read(), so that a report which the server wrote itself can be opened too.
    void openReports() {
        client.open("mail");
        client.wait(0.5);
        tap("mail/btn_menu2");
    }
    // Row #0 of the content holds the title; the first entry of the report is therefore #1, the
    // second #2.
    std::string item(const std::string& path) { return client.text("mail/contentList/#1/" + path); }
};

// The least that a side needs here: a name and an empty team. Tests add further fields to it.
Value sideNamed(const char* name) { return Value::map({{"role_name", name}, {"team", Value::list()}}); }

Value battle(Value attackers, Value defenders) {
    return Value::map({{"atk_side", std::move(attackers)}, {"def_side", std::move(defenders)}});
}

TEST_F(Reports, AGatheringTellsItsBonusApart) {
    // The amount includes the bonus, so 1000 with a bonus of 120 is shown as 880 +120, and without
    // a bonus as plain 1000.
    const auto entry = [](int bonus) {
        return Value::map(
            {{"mine_type", "wild_mine"}, {"mine_id", "303"}, {"mine_amount", 1000}, {"mine_buff", bonus}});
    };
    read(21, Value::list({entry(120), entry(0)}));
    EXPECT_EQ(item("lbl_mine_num"), "880 +120");
    EXPECT_EQ(client.text("mail/contentList/#2/lbl_mine_num"), "1000");
}

TEST_F(Reports, AMonstersLossesAreShares) {
    Value monster = sideNamed("妖王");
    // Of 1000 points 750 are lost, which leaves 25.0% on the bar and -75.0% as the loss.
    monster.merge(Value::map({{"role_cid", "300011"}, {"team_hp_total", 1000}, {"team_hp_cost", 750}}));
    Value lost = sideNamed("空");  // nothing is known of its strength
    // Without a total there is nothing to divide by; the share has to come out as 0.0% and not as
    // some broken number.
    lost.set("role_cid", "300011");
    read(23,
         Value::map(
             {{"logs", Value::list({battle(sideNamed("青崖"), monster), battle(sideNamed("青崖"), lost)})}}));
    EXPECT_EQ(item("side_enemy/lbl_progress"), "25.0%");
    EXPECT_EQ(item("side_enemy/lbMonsterLoseHpVal"), "-75.0%");
    EXPECT_EQ(client.text("mail/contentList/#2/side_enemy/lbl_progress"), "0.0%");
}

TEST_F(Reports, TheOwnersSideStandsFirstWhoeverAttacked) {
    const Value logs = Value::list({battle(sideNamed("进攻"), sideNamed("防守"))});
    // The reader defended, so the defenders are shown on his side although the battle names the
    // attackers first.
    read(22, Value::map({{"side", "def"}, {"logs", logs}}));
    EXPECT_EQ(item("side_mine/lbl_role_name"), "防守");

    // A shared report can be read by anybody, so the side noted in it doesn't settle whose view to
    // take. That field says "def" in both calls; only the leader's id changes, and it alone turns
    // the sides round.
    const auto shared = [&](const Value& leader) {
        const Value body = Value::map(
            {{"side", "def"}, {"attack_side", Value::map({{"atk_leader_role_id", leader}})}, {"logs", logs}});
        // The body goes in as JSON text here, whereas read() hands it over as a value.
        client.open("mail.share_fight_report",
                    Value::map({{"subcategory", 22}, {"body_j", eng::writeJson(body)}}));
        client.wait(0.5);
        const std::string own = client.text("mail.share_fight_report/contentList/#1/side_mine/lbl_role_name");
        // Closed again so that the next call opens the window with its own report.
        tap("mail.share_fight_report/btn_win_close");
        return own;
    };
    EXPECT_EQ(shared(app::game_data->player->getUid()), "进攻");
    EXPECT_EQ(shared(7), "防守") << "somebody who wasn't there reads it as the defenders do";
}

TEST_F(Reports, WhoFightsAtAMineReadsOfItAndCanWatchItAgain) {
    const Value mine = Value::map({{"block_id", "16-16"}, {"position", 4}, {"team_index", 1}});
    // No report is made by hand here. The battle screen sends the attack to the server, and the
    // test reads what the server wrote about it.
    client.open("battle", Value::map({{"apiName", "attack_miner"}, {"apiParams", mine}, {"team_event", 13}}));
    client.wait(1);
    client.open("mainscene");
    client.wait(1);
    openReports();
    EXPECT_EQ(item("side_mine/lbl_role_name"), "青崖");
    tap("mail/contentList/#1/btnLookBuff");
    EXPECT_EQ(client.text("mail.fight_report_team_buff/comBuffLabel0/#0/lbBuff"), "+4.5%");
    tap("mail.fight_report_team_buff/btn_win_close");

    auto content = std::dynamic_pointer_cast<eng::List>(client.widget("mail/contentList"));
    // The content is longer than its window. The button for details is reached from the bottom,
    // the one for watching from the top, so the list is moved before each tap.
    content->scroll().toBottom();
    client.wait(0.2);
    tap("mail/contentList/#1/side_mine/btnLookDetail");
    EXPECT_TRUE(client.has("mail.fight_report_team_detail/contentList/#1/pfbHead"));
    tap("mail.fight_report_team_detail/btn_win_close");

    content->scroll().toTop();
    client.wait(0.2);
    tap("mail/contentList/#1/btnLookBattle");
    EXPECT_TRUE(client.untilOpen("mission_temple_battle"));
}

TEST_F(Reports, BonusesAreColouredByHowTheyCompare) {
    // Each bonus is a list of four numbers, of which only the first is set, so the comparison
    // rests on one number for each kind.
    const auto side = [](int attack, int defence, int hp) {
        return Value::map({{"buff_list", Value::map({{"attack_buff", Value::list({attack, 0, 0, 0})},
                                                     {"defense_buff", Value::list({defence, 0, 0, 0})},
                                                     {"hp_buff", Value::list({hp, 0, 0, 0})}})}});
    };
    client.open("mail.fight_report_team_buff", Value::list({side(5, 3, 4), side(3, 5, 4)}));
    client.wait(0.5);
    const auto color = [&](const std::string& cell) {
        return std::dynamic_pointer_cast<eng::Text>(
                   client.widget("mail.fight_report_team_buff/comBuffLabel" + cell + "/lbBuff"))
            ->color();
    };
    // The rows are attack, defence and hp. The first side has 5 against 3 and is shown in green,
    // then 3 against 5 in red, then 4 against 4 in the neutral brown.
    EXPECT_EQ(color("0/#0"), (eng::Color{45, 122, 53}));
    EXPECT_EQ(color("0/#1"), (eng::Color{168, 60, 47}));
    EXPECT_EQ(color("0/#2"), (eng::Color{127, 99, 86}));
    // The other side isn't coloured: its attack of 3 against 5 stays neutral.
    EXPECT_EQ(color("1/#0"), (eng::Color{127, 99, 86}));
}

TEST_F(Reports, ABirdTellsMoreTheMoreItHasSeen) {
    // The level decides what the report knows of a card: at 1 only its cid, above that its level
    // and stars as well. The strata 1 to 12 are sent in either case.
    const auto seen = [](int level) {
        Value card = Value::map({{"cid", "40008"}});
        if (level > 1) card.merge(Value::map({{"lv", 36}, {"star_lv", 2}}));
        Value strata = Value::list();
        for (int i = 1; i <= 12; ++i) strata.push(i);
        return Value::map({{"info_level", level}, {"card_info", Value::list({card})}, {"stratum", strata}});
    };
    read(26, seen(1));
    EXPECT_EQ(item("cardListLv0/#0/lbCardName"), "惊蛰");
    // At level 1 the plain list with names takes the place of the one with full cards.
    EXPECT_FALSE(client.has("mail/contentList/#1/cardListLv1"));
    // The box is closed so that the second read() opens it anew on the new mail.
    client.tap("mail/btn_win_close");
    client.wait(0.5);
    read(26, seen(5));
    EXPECT_EQ(item("cardListLv1/#0/cardItem/lb_level"), "36");
    // The twelve strata come out as the number 12, not as a list.
    EXPECT_EQ(item("numitem3/num2"), "12");
    EXPECT_EQ(item("numitem3/num3"), "");
}

TEST_F(Reports, APlaceIsShownOnTheMapThatIsOpen) {
    client.open("mine");
    client.wait(1);
    // Kept to compare the screen itself and not just its name: the map has to be the one that was
    // open, not a second one in its place.
    const auto map = app::rootController->find("mine");
    read(26, Value::map({{"subject", "界碑"}, {"district_id", 1}, {"map_id", "16-18"}}));
    tap("mail/contentList/#1/comTargetInfo/lbPosition");
    EXPECT_FALSE(client.isOpen("mail"));
    EXPECT_EQ(app::rootController->find("mine"), map);
}

TEST(FightSides, ALeadersStarsOpenTheOtherSlots) {
    using app::ui::mail::getFightCardStatus;
    using enum app::ui::mail::SlotStatus;
    // The team below holds only its leader, so slot 1 is filled and his stars decide the rest: 3
    // open the second slot, 4 the third as well. With 0 stars nothing is shown as locked.
    const struct {
        int stars;
        app::ui::mail::SlotStatus second, third;
    } cases[] = {{0, Open, Open}, {2, Locked, Locked}, {3, Open, Locked}, {4, Open, Open}};
    for (const auto& [stars, second, third] : cases) {
        const Value team = Value::list({Value::map({{"cid", "40008"}, {"star_lv", stars}})});
        EXPECT_EQ(getFightCardStatus(team, 1).status, Filled);
        EXPECT_EQ(getFightCardStatus(team, 2).status, second) << stars;
        EXPECT_EQ(getFightCardStatus(team, 3).status, third) << stars;
    }
    // Without a leader there are no stars to judge by, which is a state of its own.
    EXPECT_EQ(getFightCardStatus(Value::list(), 2).status, NoLeader);
}

TEST(FightSides, WhatABattleCostIsKeptBySide) {
    using app::ui::mail::fatigueRecordOf;
    // The mark in _side chooses which record is read. With "def" it is def_fatigue_record and its
    // one entry; with "atk" the map has no matching record, so the result is empty.
    Value side = Value::map(
        {{"def_fatigue_record", Value::map({{"7", Value::map({{"wins", 1}})}})}, {"_side", "def"}});
    EXPECT_EQ(fatigueRecordOf(side).size(), 1U);
    side.set("_side", "atk");
    EXPECT_TRUE(fatigueRecordOf(side).empty());
}

}  // namespace
