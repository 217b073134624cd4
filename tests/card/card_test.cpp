// The player's characters, called and raised through the client.
#include <numbers>

#include <gmock/gmock.h>

#include "app/services/network_wrap.h"
#include "app/ui/card/art.h"
#include "app/ui/card/levelup/star/plan.h"
#include "app/ui/card/roster.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using app::ui::card::Entry;
using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

// Tests see the player from two sides: card() and items() read the client's own data, stored() the
// server's world. Where the two differ, a change has not been told or its answer is still on the
// way.
class Cards : public drive::InTown {
  protected:
    Cards() : InTown({.pause = 1}) {}

    // An empty selected goes out as a null Value, and the screen then shows the first of the list.
    // Goods given to stored() before this call are known to the client once it has signed in.
    void enter(const std::string& account = "late", const std::string& selected = "") {
        client.signIn(account, account);
        client.enterTown();
        client.open("card", Value::map({{"selectedCardID", selected.empty() ? Value() : Value(selected)}}));
        client.wait(1);
    }

    dev::Player& stored() { return *world().playerNamed("凌霄客"); }
    // Takes the row's number from getCardList(), so the roster must show its entries in that
    // order, divider included. The id has to be in the list: a missing one would give the number
    // past the last row.
    void choose(const std::string& id) {
        const auto list = app::ui::card::getCardList();
        const auto at = std::ranges::find(list, id, &Entry::id) - list.begin();
        const std::string cards = "card/roster/list_cards";
        std::dynamic_pointer_cast<eng::List>(client.widget(cards))->scrollTo(static_cast<int>(at));
        client.step();
        tap(cards + "/#" + std::to_string(at));
    }
    static const Value& card(const char* id) { return app::game_data->player->getCardByID(id); }
    static std::int64_t items(const char* id) { return app::game_data->player->countItemForId(id); }
};

// --- the roster

TEST_F(Cards, WhoCanBeCalledComesFirstAndTheMissingOnesLast) {
    enter();
    // Thirteen characters stand before the divider at 13: two that can be called, then the
    // player's own from 50006 on. Behind it are those still missing.
    const auto list = app::ui::card::getCardList();
    EXPECT_EQ(list[0].id, "30004");
    EXPECT_EQ(list[1].id, "20004") << "exactly enough fragments";
    EXPECT_EQ(list[2].id, "50006");
    EXPECT_EQ(std::ranges::count_if(list, &Entry::divider), 1);
    EXPECT_TRUE(list[13].divider());
    EXPECT_EQ(client.text("card/detail/lb_name"), "点灵之道·朱砚");
    EXPECT_EQ(client.text("card/btn_combat/title"), "15,304") << "what it is born with";
    EXPECT_FALSE(client.has("card/slots")) << "nobody wears equipment before the player has them";
}

TEST_F(Cards, EnoughFragmentsCallACharacterWhoStaysChosen) {
    enter();
    tap("card/btn_summon");
    tap("common.game_tips/btn_confirm", 0.2);
    ASSERT_TRUE(client.untilOpen("gacha.result.card"));
    client.engine().tap({667, 700});
    client.wait(1);
    EXPECT_EQ(card("30004").integer("level"_k), 1);
    // Fragment items carry 27 before the character's id, so these belong to 30004: what is left
    // once the call is paid.
    EXPECT_EQ(items("2730004"), 3);
    EXPECT_EQ(client.text("card/detail/lb_name"), "点灵之道·朱砚");
    EXPECT_TRUE(client.has("card/btn_levelup"));
}

TEST_F(Cards, AWindowClosedWhileACallShowsGivesItsRoomBack) {
    enter();
    const float before = client.middleOf("card/btn_combat").x;
    // The answer is held back for 4 and the test waits 2.5 after confirming, so the detail window
    // opens while the call is still unanswered.
    client.server().faults().add({.request = "character_call", .kind = dev::Fault::Kind::Slow, .value = 4});
    tap("card/btn_summon");
    tap("common.game_tips/btn_confirm", 2.5);  // the wait overlay has gone
    tap("card/detail");
    // The character is in the client's data before the result window opens. The detail window is
    // closed in that gap, and the button still has to end exactly where it began.
    ASSERT_TRUE(client.until([] { return card("30004").isMap(); }));
    client.wait(0.1);
    tap("card.detail/btn_close");
    ASSERT_TRUE(client.untilOpen("gacha.result.card"));
    client.engine().tap({667, 700});
    client.wait(1);
    EXPECT_EQ(client.middleOf("card/btn_combat").x, before);
}

// The cases hold each limit from both sides: a length of 151 counts and 140 does not, a tilt of 14
// degrees counts and 20 does not. To the right is a step back, to the left a step on; -166 degrees
// is left, tilted by 14.
TEST(Swipe, HasToBeLongAndLevel) {
    using app::ui::card::stepOfSwipe;
    auto drag = [](float length, float degrees) {
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        return eng::Vec2{length * std::cos(angle), length * std::sin(angle)};
    };
    const std::tuple<float, float, int> cases[] = {{151, 0, -1},  {151, 180, 1}, {140, 0, 0},
                                                   {151, 14, -1}, {151, 20, 0},  {151, -166, 1}};
    for (const auto& [length, degrees, step] : cases)
        EXPECT_EQ(stepOfSwipe(drag(length, degrees)), step) << length << " at " << degrees;
}

TEST_F(Cards, ASwipeGoesPastTheDividerAndStopsAtTheEnds) {
    enter("late", "20002");  // the last that the player has
    // 250 to the left makes a step of 1. The next row is the divider, which is no character, so
    // the step has to lead one row further.
    client.engine().drag({700, 300}, {450, 300}, 0.2);
    client.wait(1);
    EXPECT_EQ(client.text("card/detail/lb_name"), "启明之道·长庚") << "the first that is missing";
    client.engine().drag({450, 300}, {700, 300}, 0.2);
    client.wait(1);
    EXPECT_EQ(client.text("card/detail/lb_name"), "蜉蝣之道·明槐");
    choose("30004");
    client.engine().drag({450, 300}, {700, 300}, 0.2);
    client.wait(1);
    EXPECT_EQ(client.text("card/detail/lb_name"), "点灵之道·朱砚");
}

// --- levels

TEST_F(Cards, SingleUsesAreToldTogetherAfterAPause) {
    enter("late", "40012");
    tap("card/btn_levelup");
    const std::string use = "card.levelup/list_materials/#0/btn_use";
    const double before = card("40012").num("level_exp"_k);
    // The three uses take about 0.9 together, less than the pause after which they are sent. Each
    // is worth 100.
    for (int i = 0; i < 3; ++i) tap(use, 0.3);
    EXPECT_EQ(items("2801"), 137) << "the player sees it at once";
    EXPECT_EQ(card("40012").num("level_exp"_k), before + 300);
    EXPECT_EQ(stored().packages["2801"].integer("amount"), 140) << "the server does not know yet";
    client.wait(2);
    EXPECT_EQ(stored().packages["2801"].integer("amount"), 137);
    EXPECT_EQ(stored().characters["40012"].num("level_exp"), before + 300);

    // Use and closing are over after 0.7, while the first three were still untold after 0.9. So it
    // is the closing that sends this one, not the pause.
    tap(use, 0.2);
    tap("card.levelup/btn_win_close", 0.5);
    EXPECT_EQ(stored().packages["2801"].integer("amount"), 136) << "closing tells what waits";
}

TEST_F(Cards, ALateAnswerKeepsWhatWasUsedMeanwhile) {
    enter("late", "40012");
    tap("card/btn_levelup");
    const std::string use = "card.levelup/list_materials/#0/btn_use";
    const double before = card("40012").num("level_exp"_k);
    client.server().answerLate(4);
    tap(use, 4.5);  // told after a pause, and the wait overlay has gone
    tap(use, 0.5);
    EXPECT_EQ(card("40012").num("level_exp"_k), before + 200);
    // This answer knows of one use only. Taken over as it stands, it would set the experience back
    // to before + 100 and the count up to 139, and the second use would be lost from view.
    client.wait(1);  // the first answer has come
    EXPECT_EQ(card("40012").num("level_exp"_k), before + 200);
    EXPECT_EQ(items("2801"), 138);
    client.server().answerLate(0);
}

TEST_F(Cards, WhatTheServerRefusedWaitsForTheNextTime) {
    enter("late", "40012");
    tap("card/btn_levelup");
    // Only the first telling is refused. Its use stays counted on the client and goes along with
    // the next one: 140 - 2 = 138, where a forgotten use would leave 139.
    client.server().faults().add({.request = "character_addexp", .kind = dev::Fault::Kind::Refuse});
    tap("card.levelup/list_materials/#0/btn_use", 2);
    EXPECT_EQ(stored().packages["2801"].integer("amount"), 140);
    tap("card.levelup/list_materials/#0/btn_use", 2);
    EXPECT_EQ(stored().packages["2801"].integer("amount"), 138);
}

TEST_F(Cards, WhatTheServerRefusesWhenThePlayerHasLeftIsNotUsed) {
    enter("late", "40012");
    const double before = card("40012").num("level_exp"_k);
    tap("card/btn_levelup");
    client.server().faults().add({.request = "character_addexp", .kind = dev::Fault::Kind::Refuse});
    tap("card.levelup/list_materials/#0/btn_use", 0.2);
    // Closing sends the waiting use. With the window gone no later use can carry a refused one
    // along, so the client has to take it back, item and experience both.
    tap("card.levelup/btn_win_close");
    EXPECT_EQ(items("2801"), 140);
    EXPECT_EQ(card("40012").num("level_exp"_k), before);
}

TEST_F(Cards, WhatTheServerHasHeardIsNotToldAgain) {
    enter("late", "40012");
    tap("card/btn_levelup");
    // Cut loses the answer, not the request, so the server has counted the use before the client
    // asks whether to try again. Confirming must not count it twice, and cancelling must not leave
    // it waiting for the next telling.
    for (const char* answer : {"common.game_tips/btn_confirm", "common.game_tips/btn_cancel"}) {
        client.server().faults().add({.request = "character_addexp", .kind = dev::Fault::Kind::Cut});
        tap("card.levelup/list_materials/#0/btn_use", 2);
        tap(answer, 2);
    }
    tap("card.levelup/list_materials/#0/btn_use", 2);
    EXPECT_EQ(stored().packages["2801"].integer("amount"), 137);
    EXPECT_EQ(items("2801"), 137);
}

TEST_F(Cards, ALevelIsGainedAtOnceAndTooMuchIsAskedAbout) {
    enter("late", "30002");
    tap("card/btn_levelup");
    // The 28 left over already count towards level 3.
    tap("card.levelup/list_materials/#0/btn_use");  // 100 of the 72 that the first level takes
    EXPECT_EQ(card("30002").integer("level"_k), 2);
    const std::string use = "card.levelup/list_materials/#3/btn_use";  // 10000
    // Three of these reach level 9. A fourth holds more than fits below the cap of 10, so the
    // client asks first: cancelling keeps all 4 items, confirming spends one.
    for (int i = 0; i < 3; ++i) tap(use);
    EXPECT_EQ(card("30002").integer("level"_k), 9);
    tap(use);
    ASSERT_TRUE(client.isOpen("common.game_tips"));
    tap("common.game_tips/btn_cancel");
    EXPECT_EQ(items("2804"), 4);
    tap(use);
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(card("30002").integer("level"_k), 10);
    tap(use);
    EXPECT_EQ(items("2804"), 3) << "at the cap nothing is used";
    tap("card.levelup/btn_win_close");
    EXPECT_TRUE(client.has("card/btn_star"));
}

// --- stars

TEST(StarPlan, MaterialsCarryThePreviewOverAStarAndBack) {
    using namespace app::ui::card::levelup::star;
    Plan plan({1, 0}, [](int star) { return star == 1   ? 500
                                            : star == 2 ? 1000
                                                        : 1e9; },
              {{.id = "a", .amount = 4, .exp = 400, .luck = 2}, {.id = "b", .amount = 1, .exp = 5}});
    // Three pieces bring 1200: 500 fill star 1, and 700 of the 1000 for star 2 remain, hence stage
    // 2 and 0.7. The luck is 3 * 2.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(plan.place("a"), Plan::Placed::Yes);
    EXPECT_EQ(plan.preview().stage, 2);
    EXPECT_DOUBLE_EQ(plan.progress().gathered, 0);
    EXPECT_DOUBLE_EQ(plan.progress().added, 0.7);
    EXPECT_EQ(plan.luck(), 6);
    // Each call takes back one piece. The 400 that stay no longer fill star 1, so the preview
    // returns to it with 400 / 500 = 0.8.
    plan.remove("a");
    plan.remove("a");
    EXPECT_EQ(plan.preview().stage, 1);
    EXPECT_DOUBLE_EQ(plan.progress().added, 0.8);
    EXPECT_EQ(plan.place("b"), Plan::Placed::Yes);
    EXPECT_EQ(plan.place("b"), Plan::Placed::NoneLeft);

    // 250 + 400 passes 500 and moves the preview on to star 2. gathered() does not follow it: it
    // still measures 250 against the 500 of star 1.
    Plan begun({1, 250}, [](int) { return 500; }, {{.id = "a", .amount = 1, .exp = 400}});
    begun.place("a");
    EXPECT_EQ(begun.preview().stage, 2);
    EXPECT_DOUBLE_EQ(begun.gathered(), 0.5) << "what is there already stays in its star";
}

TEST_F(Cards, AStarOpensTheNextLevels) {
    enter("late", "30003");
    tap("card/btn_star");
    tap("card.levelup.star/btn_auto");
    tap("card.levelup.star/btn_star", 3);
    EXPECT_EQ(card("30003").integer("star"_k), 4);
    EXPECT_TRUE(client.has("card.levelup.star/result"));
    client.engine().tap({667, 700});
    client.wait(1);
    // The touch that ends the result closes the star window too. Level 30 is now below the cap of
    // 40, so no further star is offered.
    EXPECT_FALSE(client.isOpen("card.levelup.star"));
    EXPECT_EQ(client.text("card/lb_level"), "等级 30/40");
    EXPECT_FALSE(client.has("card/btn_star"));
}

TEST_F(Cards, ANewStarShowsAlsoToWhoLeavesBeforeItsOutcome) {
    enter("late", "30003");
    tap("card/btn_star");
    tap("card.levelup.star/btn_auto");
    // The test above waits 3 for the outcome; after 0.3 it has not been shown, and the card screen
    // must learn of the star without it.
    tap("card.levelup.star/btn_star", 0.3);
    tap("card.levelup.star/btn_back");
    EXPECT_EQ(client.text("card/lb_level"), "等级 30/40");
}

TEST_F(Cards, EscapeLeadsBackFromTheArtAlone) {
    enter();
    tap("card/btn_art");
    for (const bool open : {true, false}) {
        client.engine().key(eng::EditKey::Escape);
        client.wait(1);
        EXPECT_EQ(client.isOpen("card"), open);
    }
}

// --- skills

TEST_F(Cards, TheLastUpgradeAwakensTheFifthSkill) {
    enter("late", "30001");
    // Held from before the skill window opens, so that the test can watch the figure leave this
    // container and return to it on closing.
    const auto art = client.widget("card/art/figure");
    tap("card/btn_skill");
    EXPECT_THAT(art->children(), IsEmpty()) << "lent";
    tap("card.levelup.skill/btn_upgrade", 2);
    EXPECT_EQ(items("2730001"), 12);
    client.engine().tap({667, 40});  // the proclamation
    client.wait(0.5);
    EXPECT_EQ(client.text("card.levelup.skill/btn_upgrade/title"), "觉醒");
    tap("card.levelup.skill/skill5", 2);
    EXPECT_EQ(card("30001")["skills"_k][4].integer("level"_k), 1);
    client.engine().tap({667, 40});
    client.wait(0.5);
    tap("card.levelup.skill/btn_back");
    EXPECT_EQ(art->children().size(), 1u) << "back in its place";
}

TEST_F(Cards, ARaisedSkillShowsAlsoWhenTheAnswerWasLost) {
    enter("late", "30001");
    tap("card/btn_skill");
    // The answer is lost once and the client sends the order again. The window must then show the
    // raise that the server made the first time.
    auto raise = [this](const char* order) {
        client.server().faults().add({.request = order, .kind = dev::Fault::Kind::Cut});
        tap("card.levelup.skill/btn_upgrade");
        tap("common.game_tips/btn_confirm");
    };
    raise("character_add_skill_level");
    EXPECT_TRUE(client.has("card.levelup.skill/shade")) << "the fifth one can awaken";
    raise("character_wakeup");
    EXPECT_FALSE(client.has("card.levelup.skill/shade"));
}

TEST_F(Cards, WhoHasNoFifthSkillIsCompleteWithFour) {
    enter("late", "20001");
    tap("card/btn_skill");
    EXPECT_EQ(client.text("card.levelup.skill/btn_upgrade/title"), "提升术法");
    EXPECT_FALSE(client.has("card.levelup.skill/shade"));
}

TEST_F(Cards, ATouchThatEndsTheProclamationTellsOfNoSkill) {
    dev::give(world(), stored(), dev::listOf(dev::Goods::Item, 2720002, 500));
    enter("late", "20002");
    tap("card/btn_skill");
    tap("card.levelup.skill/btn_upgrade", 2);
    // The same touch twice: the first only ends the proclamation, the second finds nothing in
    // front and opens the popup about the skill.
    for (const bool told : {false, true}) {
        client.engine().press(client.middleOf("card.levelup.skill/skill1"));
        client.wait(0.1);
        client.engine().release();
        client.wait(0.5);
        EXPECT_EQ(client.has("popup/title"), told);
    }
}

TEST_F(Cards, EachQuickTapRaisesASkill) {
    constexpr int TAPS = 6;
    dev::give(world(), stored(), dev::listOf(dev::Goods::Item, 2720002, 500));
    enter("late", "20002");
    const auto levels = [] {
        std::int64_t sum = 0;
        for (const Value& skill : card("20002")["skills"_k].items()) sum += skill.integer("level"_k);
        return sum;
    };
    const std::int64_t before = levels();
    tap("card/btn_skill");
    // The client gets a quarter of a second for each tap. Were taps dropped while a raise is under
    // way, the sum would stay below before + 6.
    for (int taps = 0; taps < TAPS; ++taps) tap("card.levelup.skill/btn_upgrade", 0.25);
    EXPECT_EQ(levels(), before + TAPS);
}

TEST_F(Cards, UniversalFragmentsMakeUpWhatASkillLacks) {
    enter("late", "50001");
    tap("card/btn_skill");
    tap("card.levelup.skill/btn_exchange");
    tap("card.exchange/btn_most");
    EXPECT_EQ(client.text("card.exchange/lb_universal"), "0") << "18 are there, 23 would be missing";
    dev::give(world(), stored(), dev::listOf(dev::Goods::Item, 2604, 2));
    app::sendRequest(app::NOBODY, std::make_shared<app::NetParams>("build_list"));
    client.wait(0.5);
    EXPECT_EQ(client.text("card.exchange/lb_universal"), "2") << "they came while it was open";
    // One less than the 18 chosen makes 17. They become the character's own one for one: 22 + 17 =
    // 39 of 45, and of the 18 + 2 universal ones 3 stay.
    tap("card.exchange/btn_less");
    tap("card.exchange/btn_exchange");
    EXPECT_EQ(items("2750001"), 39);
    EXPECT_EQ(items("2604"), 3);
    tap("card.exchange/btn_win_close");
    EXPECT_EQ(client.text("card.levelup.skill/prog_fragment/title"), "39/45");
}

// --- equipment

TEST_F(Cards, APieceMovesToTheCharacterThatIsChosenNow) {
    enter("late", "50006");
    tap("card/slots");
    tap("card/slot1");
    tap("card.equip/list/#0");
    tap("card.equip/btn_wear");
    const std::string worn = card("50006")["equips"_k][0].text();
    EXPECT_NE(worn, "-1");
    choose("40005");
    tap("card/slot1");
    const auto pieces = client.widget("card.equip/list");
    // The first piece offered is the one that 50006 wears. Putting it on here has to empty the
    // other slot, or two characters would wear one piece.
    tap("card.equip/list/#0");
    tap("card.equip/btn_wear");
    tap("common.game_tips/btn_confirm");  // another character wears it
    EXPECT_EQ(card("40005")["equips"_k][0].text(), worn);
    EXPECT_EQ(card("50006")["equips"_k][0].text(), "-1");
    choose("50012");  // not the player's: the slots close
    EXPECT_FALSE(client.isOpen("card.equip"));
    EXPECT_TRUE(client.has("card/btn_source"));
}

TEST_F(Cards, AWornPieceShowsAlsoWhenTheAnswerWasLost) {
    enter("late", "50006");
    tap("card/slots");
    tap("card/slot1");
    tap("card.equip/list/#0");
    client.server().faults().add({.request = "character_add_equip", .kind = dev::Fault::Kind::Cut});
    tap("card.equip/btn_wear");
    // The client does not ask again, yet the server has put the piece on. The slot has to show
    // what the server did, not the failed answer.
    tap("common.game_tips/btn_cancel");
    const auto slot = std::dynamic_pointer_cast<eng::Component>(client.widget("card/slot1"));
    EXPECT_EQ(slot->controller("worn").page(), 1);
}

TEST_F(Cards, TheSlotsGoWithTheScreenInWhichTheyStand) {
    enter("late", "50001");
    tap("card/slots");
    // The slots are a screen of their own, so opening the card screen anew has to take them along;
    // otherwise they would be listed here.
    client.open("card");
    client.wait(1);
    EXPECT_EQ(client.openScreens(), (std::vector<std::string>{"mainscene", "card"}));
}

}  // namespace
