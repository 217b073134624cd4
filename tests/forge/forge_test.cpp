// The forge: what can be made, what makes up for what is short, and the race of a new piece.
#include <gmock/gmock.h>

#include "app/rules/make_up.h"
#include "app/ui/equip/forge.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using app::rules::Goods;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// --- what makes up for what is short

Goods item(std::int64_t id, std::int64_t count) { return {2, id, count}; }

// A stock for makeUp. The boxes are handed over themselves and lose what is used, while owned is
// only looked up, so a second make() finds the same items but fewer boxes. Looking up an id that
// isn't there yields 0.
struct Supply {
    std::map<std::int64_t, std::int64_t> owned;
    std::vector<app::rules::ChoiceBox> boxes;

    app::rules::MakeUp make(Goods shortfall, std::vector<Goods> parts) {
        return app::rules::makeUp(
            shortfall, parts, [this](std::int64_t id) { return owned[id]; }, boxes);
    }
    // The content of a box in table form, a list of triples. The leading 2 is the same kind that
    // item() uses.
    static Value gives(int id, int count) { return Value::list({Value::list({2, id, count})}); }
};

// One 1603 costs four 1602 or sixteen 1601, so two need eight 1602. Five are there; the three that
// lack are worth 3 × 4 = 12 of the 1601. The nearer tier is used up first.
TEST(MakeUp, LowerTiersCombineUpwards) {
    Supply supply{{{1602, 5}, {1601, 20}}, {}};
    const auto made = supply.make(item(1603, 2), {item(1602, 4), item(1601, 16)});
    EXPECT_EQ(made.covered, 2);
    EXPECT_THAT(made.spent, ElementsAre(item(1602, 5), item(1601, 12)));
}

// Ten of the thirty are owned and twenty remain. At six a box that takes four boxes, which hold
// 24, yet covered stays at the 30 asked for.
TEST(MakeUp, BoxesCoverTheRestOfADrawing) {
    Supply supply{{{181011, 10}}, {{2101, 5, Supply::gives(181011, 6)}}};
    const auto made = supply.make(item(181011, 30), {item(181011, 1)});
    EXPECT_EQ(made.covered, 30);
    EXPECT_THAT(made.spent, ElementsAre(item(181011, 10), item(2101, 4)));
    EXPECT_EQ(supply.boxes[0].amount, 1) << "the next one finds what is left";
    // The stock still says ten, but one box is left: 10 + 6 = 16, short of 30.
    EXPECT_LT(supply.make(item(181011, 30), {item(181011, 1)}).covered, 30);
}

// Two 1602 need eight 1601: three from the stock and five from boxes with one each. The box with a
// 1604 stays shut, since that is no part of the price.
TEST(MakeUp, ABoxOfALowerTierJoinsWhatIsThere) {
    Supply supply{{{1601, 3}}, {{1901, 9, Supply::gives(1601, 1)}, {1904, 9, Supply::gives(1604, 1)}}};
    const auto made = supply.make(item(1602, 2), {item(1601, 4)});
    EXPECT_EQ(made.covered, 2);
    EXPECT_THAT(made.spent, ElementsAre(item(1601, 3), item(1901, 5)));
}

// A price of zero covers nothing, though nine are at hand. Four pieces at INT64_MAX each would
// overflow 64 bits when multiplied; the answer has to be 0 there too.
TEST(MakeUp, ATableMayAskForAnything) {
    Supply supply{{{1601, 9}}, {}};
    EXPECT_EQ(supply.make(item(1602, 2), {item(1601, 0)}).covered, 0);
    const auto none = [](std::int64_t) { return 0; };
    EXPECT_EQ(app::rules::makeUpDrawings(4, item(181011, INT64_MAX), none, supply.boxes).covered, 0);
}

// --- in the building

class Forge : public drive::InTown {
  protected:
    Forge() : InTown({.pause = 1}) {}

    // Signs in anew each time, so whatever was changed on the server beforehand is in the data
    // that the client gets.
    void enter(const Value& params = Value::map()) {
        client.signIn("late", "late");
        client.enterTown();
        client.open("equip", params);
        client.wait(1);
    }
    // The server's player. Changes made here reach the client with its next sign-in.
    dev::Player& stored() { return *client.server().world().playerNamed("凌霄客"); }
    // With a piece whose race is still to be chosen.
    std::string enterWithExclusive(const char* kind) {
        // This first sign-in makes sure that the server has the player; enter() signs in again and
        // so fetches the new piece as well.
        client.signIn("late", "late");
        const std::string id = dev::addEquipment(world(), stored(), kind);
        // The temporary Value shares its content with the stored one, so set() changes the
        // player's piece and not a copy.
        Value(stored().equips[id]).set("exclusive", 1);
        enter(Value::map({{"pageIdx", 1}}));  // where it is listed already
        client.wait(1);
        return id;
    }
    std::string text(const std::string& path) { return client.text("equip/" + path); }
    std::string chosen() { return text("lb_big_name"); }
    // The row is worked out from the same list that the screen shows, because its place depends on
    // the filter and on what can be made. The kind must be in that list, otherwise the index is
    // one past its end.
    void choose(const std::string& kind, int filter) {
        tap("equip/list_filter/#" + std::to_string(filter), 0.3);
        const auto list = app::ui::equip::getEquipList(filter, 0);
        const auto at =
            static_cast<int>(std::ranges::find(list, kind, &app::ui::equip::Entry::id) - list.begin());
        // A row out of sight can't be tapped, so the list is scrolled there and gets two frames to
        // lay out its rows.
        std::dynamic_pointer_cast<eng::List>(client.widget("equip/list_equip"))->scrollTo(at);
        client.step(2);
        tap("equip/list_equip/#" + std::to_string(at), 0.3);
    }
    // Counted in the client's data, so it also shows that the answer has been taken in.
    std::size_t pieces() { return app::game_data->player->getAllEquip().size(); }
};

TEST_F(Forge, EachStateOfARecipeHasItsWay) {
    enter();
    const std::tuple<const char*, int, const char*, const char*> cases[] = {
        {"1011", 1, "锻造", ""},
        {"2013", 3, "快速锻造", "equip.synthesize_quick"},
        {"5011", 1, "获取图纸", "supplement_skip"}};
    for (const auto& [kind, filter, title, screen] : cases) {
        choose(kind, filter);
        EXPECT_EQ(text("btn_action/title"), title) << kind;
        // An empty name stands for the plain forge button, which would start the forging instead
        // of opening a window.
        if (!*screen) continue;
        tap("equip/btn_action");
        EXPECT_TRUE(client.isOpen(screen)) << screen;
        client.tap(std::string(screen) + "/btn_win_close");
        client.wait(0.5);
    }
}

TEST_F(Forge, ANewPieceGoesToTheCharacters) {
    enter();
    choose("1011", 1);
    const std::size_t before = pieces();
    // A short pause, so that the next tap comes while the forging is still going on.
    tap("equip/btn_action", 0.2);
    client.engine().tap({300, 50});
    client.wait(0.2);
    EXPECT_EQ(text("btn_action/title"), "锻造") << "the other page waits until the piece is there";
    ASSERT_TRUE(client.untilOpen("equip.success"));
    EXPECT_EQ(pieces(), before + 1);
    // A new piece may turn out exclusive, and then its race has to be chosen first. The way to the
    // characters is tried only with an ordinary one. It looks at the last entry, where the newest
    // piece stands.
    if (app::game_data->player->getAllEquip().entries().back().value.integer("exclusive"_k) == 0) {
        tap("equip.success/btn_cards");
        EXPECT_TRUE(client.isOpen("card"));
        EXPECT_FALSE(client.isOpen("equip"));
    }
}

// The choice must follow the kind and not the row number. Forging uses up material, the recipe
// turns into one for quick forging, and its row moves within the unfiltered list.
TEST_F(Forge, AForgedKindStaysChosenWhenItsRowMoves) {
    enter();
    choose("2011", 0);
    const std::string name = chosen();
    tap("equip/btn_action", 0.2);
    ASSERT_TRUE(client.untilOpen("equip.success"));
    client.wait(1);
    // This button is there when the piece needs a race; without confirming it the window would
    // stay open.
    if (client.has("equip.success/btn_confirm")) tap("equip.success/btn_confirm");
    client.engine().tap({40, 700});
    client.wait(1);
    EXPECT_EQ(text("btn_action/title"), "快速锻造") << "those come first";
    EXPECT_EQ(chosen(), name);
}

// The window says 0 of 1 with one made up. After forging, the stock of 182013 stands at 34, which
// ties the promise to what was really taken.
TEST_F(Forge, QuickForgingSpendsWhatItShows) {
    enter();
    choose("2013", 3);
    tap("equip/btn_action");
    EXPECT_EQ(client.text("equip.synthesize_quick/list_need/#0/title"), "0/1");
    EXPECT_EQ(client.text("equip.synthesize_quick/list_need/#0/lb_added"), "+1");
    tap("equip.synthesize_quick/btn_action", 0.2);
    ASSERT_TRUE(client.untilOpen("equip.success"));
    EXPECT_EQ(app::game_data->player->countItemForId("182013"), 34);
}

TEST_F(Forge, TooLittleDewLeadsToMoreOfIt) {
    enter();
    // Changed on the server behind the client's back. Leaving the screen and signing in again is
    // what lets the client know of the 100.
    Value(stored().status["res"]).set("reiki", 100);
    tap("equip/btn_back");
    client.signIn("late", "late");
    client.open("equip");
    client.wait(1);
    choose("1011", 1);
    tap("equip/btn_action");
    EXPECT_TRUE(client.isOpen("supplement"));
    EXPECT_FALSE(client.isOpen("equip.success"));
}

// While the choice is open there is no way back and a tap beside the window does nothing. One race
// is looked at and given up, another confirmed, and the second is the one that counts.
TEST_F(Forge, AnExclusivePieceWaitsUntilItsRaceIsChosen) {
    const std::string id = enterWithExclusive("1011");
    ASSERT_TRUE(client.isOpen("equip.success"));
    EXPECT_FALSE(client.has("equip/btn_back"));
    client.engine().tap({40, 700});
    client.wait(0.5);
    EXPECT_TRUE(client.isOpen("equip.success")) << "not before the choice";

    tap("equip.success/ui_yaozu", 1.5);
    EXPECT_EQ(client.text("equip.success/lb_tip"), "恭喜获得妖族专属灵器！");
    tap("equip.success/btn_return");
    tap("equip.success/ui_lingzu", 1.5);
    tap("equip.success/btn_confirm");
    EXPECT_EQ(app::game_data->player->getAllEquip()[id].integer("exclusive_country"_k), 3);
    client.engine().tap({40, 700});
    client.wait(1);
    EXPECT_FALSE(client.isOpen("equip.success"));
    EXPECT_TRUE(client.has("equip/btn_back"));

    // Leaving the town and coming back rebuilds its screens. The forge returns, but the window for
    // the race must not, as the piece has its race by now.
    client.open("unit_test1");
    client.open("mainscene");
    client.wait(1);
    EXPECT_TRUE(client.isOpen("equip"));
    EXPECT_FALSE(client.isOpen("equip.success")) << "it was chosen";
}

// The answer to the choice is cut off. After the player confirms the message about it, the window
// must let go, or the forge would stay without its way back.
TEST_F(Forge, ARaceWhoseAnswerWasLostIsChosenAllTheSame) {
    enterWithExclusive("2011");  // for one race only
    client.server().faults().add({.request = "set_exclusive_country", .kind = dev::Fault::Kind::Cut});
    tap("equip.success/btn_confirm");
    tap("common.game_tips/btn_confirm");
    client.engine().tap({40, 700});
    client.wait(1);
    EXPECT_FALSE(client.isOpen("equip.success"));
    EXPECT_TRUE(client.has("equip/btn_back"));
}

// Starts on the page of finished pieces with one chosen already. Afterwards there is one piece
// less and the choice has moved to another, not stayed on the one that is gone.
TEST_F(Forge, TakingApartGivesTheMaterialsBack) {
    enter(Value::map({{"pageIdx", 1}}));
    const std::size_t before = pieces();
    const std::string name = chosen();
    tap("equip/list_need/#0");
    EXPECT_TRUE(client.isOpen("supplement_skip")) << "where else such material comes from";
    tap("supplement_skip/btn_win_close");
    tap("equip/btn_action");
    EXPECT_TRUE(client.isOpen("common.rewards_pop"));
    EXPECT_EQ(pieces(), before - 1);
    EXPECT_NE(chosen(), name);
}

}  // namespace
