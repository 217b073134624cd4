// The player's costumes, tried on and saved through the client.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/fashion/wardrobe.h"
#include "app/ui/home/view.h"
#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using app::config::FashionDetail;
using app::ui::fashion::Piece;
using app::ui::fashion::Wardrobe;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// The order is that of the rows in list_tabs: openTab() turns the enumerator into a row number, so
// CLOTHES taps "#2" and SHOES "#5". The tutorial test spells these two rows out by hand.
enum Tab { HAIR, FACE, CLOTHES, ORNAMENTS, SOCKS, SHOES, SUITS };

// Decency hangs on the kinds worn: 8 and 9 count only together, 7 does alone, and 11 with 12 is
// not enough without them.
TEST(WardrobeTest, OnlyADecentDressingCanBeSaved) {
    struct Case {
        std::vector<int> worn;
        bool decent;
    };
    for (const Case& row : {Case{{}, false}, Case{{8}, false}, Case{{9}, false}, Case{{8, 9}, true},
                            Case{{7}, true}, Case{{7, 8, 11}, true}, Case{{11, 12}, false}}) {
        // All designs are made before a piece points at one; a later emplace_back could move the
        // vector's storage and leave those pointers dangling.
        std::vector<FashionDetail> designs;
        for (int kind = 7; kind <= 15; ++kind) designs.emplace_back().sub_sort = kind;
        std::vector<Piece> pieces;
        // Taken by reference, since the piece keeps the address of the element itself, which has
        // to outlive the Wardrobe below.
        for (const FashionDetail& design : designs)
            pieces.push_back({"", std::ranges::find(row.worn, design.sub_sort) != row.worn.end(), &design});
        EXPECT_EQ(Wardrobe(pieces).decent(), row.decent) << testing::PrintToString(row.worn);
    }
}

class Fashion : public drive::InTown {
  protected:
    // Targets passed to tap() leave out the screen's name, as in tap("btn_save"); those passed to
    // client.tap() spell it out, as in "fashion/btn_back".
    Fashion() : InTown({.below = "fashion/", .pause = 0.3}) {}

    // From the building of the home, with these pieces; those with a star are worn.
    void enter(std::initializer_list<const char*> pieces) {
        client.signIn();
        // The costumes are replaced on the server's side before the main scene opens, so that a
        // test begins with just the pieces it names.
        player().fashion = Value::map();
        for (std::string id : pieces) {
            const bool worn = id.back() == '*';
            // The star is a mark of the tests only and must be gone before the id is stored as
            // config_id.
            if (worn) id.pop_back();
            // Keys count up from "1" in the order given: {"100101*", "101101"} becomes "1" with
            // status 1 and "2" with status 0. saved() later reports in the order of the entries.
            player().fashion.set(std::to_string(player().fashion.size() + 1),
                                 Value::map({{"config_id", id}, {"status", worn ? 1 : 0}}));
        }
        client.open("mainscene");
        client.wait(1);
        client.tap("widget/btn_go_home");
        client.wait(1);
        // The house is found by its hit node, whose middle is carried from node to world to
        // screen, so the tap does not depend on where the panorama stands.
        const eng::Node& hit = *home().panorama().building(19)->hitNode();
        client.engine().tap(eng::context().director->worldToScreen(
            hit.worldPoint({hit.size().width / 2, hit.size().height / 2})));
        // A failed ASSERT leaves only this helper, not the test that called it, and it compiles
        // only in a function that returns void.
        ASSERT_TRUE(client.untilOpen("fashion"));
        client.wait(0.6);
    }
    // Looked up anew at each call, so no reference is kept to a view that may have been closed.
    // The cast throws if the controller's view is of another type.
    static app::ui::home::View& home() {
        return dynamic_cast<app::ui::home::View&>(*app::rootController->find("home")->viewOf());
    }
    // The server's record of the player, not the client's copy: what is read here has really been
    // saved.
    dev::Player& player() { return *client.server().world().playerNamed("青崖"); }

    void openTab(Tab tab) { tap("list_tabs/#" + std::to_string(tab)); }
    // The number is a row of list_kinds counted from 0, not a sub_sort.
    void openKind(int kind) { tap("list_kinds/#" + std::to_string(kind)); }
    void tapCell(int cell) { tap("list_content/#" + std::to_string(cell)); }
    void leave() {
        client.tap("fashion/btn_back");
        client.wait(0.5);
        // The question comes up only when the look differs from the saved one, so leave() serves
        // both cases; confirming gives the changes up.
        if (client.isOpen("common.game_tips")) client.tap("common.game_tips/btn_confirm");
        ASSERT_TRUE(client.untilClosed("fashion"));
        client.wait(0.5);
    }

    // Names of the listed pieces, with a star where one is worn.
    std::vector<std::string> list() {
        std::vector<std::string> names;
        std::dynamic_pointer_cast<eng::List>(client.widget("fashion/list_content"))
            ->eachRow([&](int index, eng::Component&) {
                // A row has no name of its own; its index builds the path, and the mere presence
                // of the "worn" widget gives the star.
                const std::string cell = "fashion/list_content/#" + std::to_string(index);
                names.push_back(client.text(cell + "/title") + (client.has(cell + "/worn") ? "*" : ""));
            });
        return names;
    }
    std::vector<std::string> saved() {
        std::vector<std::string> ids;
        for (const auto& [key, piece] : player().fashion.entries())
            if (piece.integer("status") == 1) ids.push_back(piece.text("config_id"));
        return ids;
    }
    // The figure of the home has its own hair where no costume covers it.
    static bool wearsHair() { return home().panorama().avatar().child("boy_toufaqian") != nullptr; }
};

TEST_F(Fashion, OnePieceAPlaceWhateverTheListShows) {
    enter({"100101*", "101101", "100102*", "101102"});
    EXPECT_THAT(list(), ElementsAre("束云冠发*", "流云散发"));
    // Putting on the second hair takes the first one off: the star moves from 100101 to 101101.
    tapCell(1);
    EXPECT_THAT(list(), ElementsAre("束云冠发", "流云散发*"));

    openTab(CLOTHES);
    tap("btn_search");
    ASSERT_TRUE(client.untilOpen("fashion.search"));
    client.wait(0.5);
    // The search narrows the list to one robe, so the worn 100102 is out of sight when row 0 is
    // tapped. It must come off all the same, which the full list shows afterwards.
    client.tap("fashion.search/list_content/#1");
    client.tap("fashion.search/btn_search");
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("fashion.search"));
    EXPECT_THAT(list(), ElementsAre("敛雾道袍"));
    tapCell(0);
    tap("btn_search");  // all again
    EXPECT_FALSE(client.isOpen("fashion.search"));
    EXPECT_THAT(list(), ElementsAre("春山长衫", "敛雾道袍*"));

    tap("btn_save");
    EXPECT_THAT(saved(), ElementsAre("101101", "101102"));
    // After a save the client's own data has to match the server's record, not only the screen.
    EXPECT_TRUE(app::game_data->getFashionData() == player().fashion);
}

TEST_F(Fashion, ANewLookIsNotDroppedUnasked) {
    enter({"100101*", "101101"});
    tapCell(1);
    // The order matters: cancelling keeps the screen open, which the second round checks first,
    // and only then does confirming close it.
    for (const char* answer : {"btn_cancel", "btn_confirm"}) {
        EXPECT_TRUE(client.isOpen("fashion"));
        client.engine().key(eng::EditKey::Escape);
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(0.5);
        client.tap(std::string("common.game_tips/") + answer);
        client.wait(0.5);
    }
    EXPECT_TRUE(client.untilClosed("fashion"));
}

TEST_F(Fashion, TheSearchIsLeftByATapBesideIt) {
    enter({"100101", "101101"});
    // The button's title is kept to compare with later; an abandoned search must leave it, and the
    // full list, as they were.
    const std::string all = client.text("fashion/btn_search/title");
    tap("btn_search");
    ASSERT_TRUE(client.untilOpen("fashion.search"));
    client.wait(0.5);
    client.tap("fashion.search/btn_search");  // nobody is chosen yet
    client.wait(0.3);
    ASSERT_TRUE(client.isOpen("fashion.search"));
    client.engine().tap({100, 400});
    ASSERT_TRUE(client.untilClosed("fashion.search"));
    EXPECT_EQ(list().size(), 2u);
    EXPECT_EQ(client.text("fashion/btn_search/title"), all);
}

TEST_F(Fashion, TheFigureOfTheHomeWearsWhatIsTriedOnUntilThePlayerLeaves) {
    enter({"100101*", "101101", "100102*"});
    // With 100101 worn the child that wearsHair() looks for is there; once that piece is tapped
    // off it is gone.
    EXPECT_TRUE(wearsHair());
    // Done twice, because restoring must leave a state from which the same steps work again, star
    // included.
    for (int times = 0; times < 2; ++times) {
        tapCell(0);
        EXPECT_FALSE(wearsHair());
        tap("btn_restore");
        EXPECT_TRUE(wearsHair());
        EXPECT_THAT(list(), ElementsAre("束云冠发*", "流云散发"));
    }
    // Row 0 takes 100101 off, row 1 puts 101101 on, and a second tap on row 1 takes that off too.
    // The player leaves bare-headed, yet figure and server go back to 100101.
    tapCell(0);
    tapCell(1);
    EXPECT_TRUE(wearsHair());
    tapCell(1);
    EXPECT_FALSE(wearsHair());
    leave();
    EXPECT_TRUE(wearsHair());
    EXPECT_THAT(saved(), ElementsAre("100101", "100102"));
}

TEST_F(Fashion, ASuitIsWornWholeAndAlone) {
    enter({"100101", "100102", "100103", "100104", "100105", "101101", "101106*", "101102*"});
    // The five pieces 100101 to 100105 make the listed suit. Of the other set only 01, 02 and 06
    // are owned, so it is not offered.
    openTab(SUITS);
    EXPECT_THAT(list(), ElementsAre("相见欢")) << "of the other one a piece is missing";
    EXPECT_FALSE(wearsHair());
    tapCell(0);
    EXPECT_TRUE(wearsHair());
    tap("btn_save");
    // The robe 101102 and the socks 101106 worn before are gone, although the suit has no socks to
    // put in their place.
    EXPECT_THAT(saved(), ElementsAre("100101", "100102", "100103", "100104", "100105"));
    openTab(ORNAMENTS);
    EXPECT_THAT(list(), ElementsAre("衔花玉簪*"));
    openKind(1);
    EXPECT_THAT(list(), ElementsAre("同心玉佩*"));
    openTab(SOCKS);
    EXPECT_THAT(list(), ElementsAre("踏雾布袜"));
}

TEST_F(Fashion, WhatIsNotSavedStaysOnTheScreen) {
    enter({"100101*", "101101", "100102*"});
    tapCell(1);
    // The fault must be in place before the save is tapped. It is used up by then: the last save
    // of this test goes through without its being removed.
    client.server().faults().add({.request = "equip_fashion_once", .kind = dev::Fault::Kind::Refuse});
    tap("btn_save");
    EXPECT_THAT(saved(), ElementsAre("100101", "100102"));
    EXPECT_THAT(list(), ElementsAre("束云冠发", "流云散发*"));
    openTab(CLOTHES);
    // Taking off the only robe leaves hair alone, which is not decent, so this save changes
    // nothing. The next tap puts the robe back.
    tapCell(0);
    tap("btn_save");
    EXPECT_THAT(saved(), ElementsAre("100101", "100102")) << "nobody goes out like this";
    tapCell(0);
    tap("btn_save");
    EXPECT_THAT(saved(), ElementsAre("101101", "100102"));
}

TEST_F(Fashion, ALookThatCouldNotBeSavedStaysOnTheScreen) {
    enter({"100101*", "101101", "100102*"});
    tapCell(0);
    client.server().faults().add({.request = "equip_fashion_once", .kind = dev::Fault::Kind::Drop});
    tap("btn_save", 1);
    client.tap("common.game_tips/btn_cancel");
    client.wait(2);
    // The hair taken off stays off, though the server still has it as worn.
    EXPECT_THAT(list(), ElementsAre("束云冠发", "流云散发"));
    EXPECT_FALSE(wearsHair());
}

TEST_F(Fashion, WhatIsTriedOnDuringASlowSaveStaysOn) {
    enter({"100101*", "101101", "100102*"});
    // The tap on row 1 falls about 2 into the delay of 4, and the list is read after 5 in all. The
    // late answer, which knows only of 100101, must not undo the newer choice.
    client.server().faults().add(
        {.request = "equip_fashion_once", .kind = dev::Fault::Kind::Slow, .value = 4});
    tap("btn_save");
    client.wait(2);  // the wait overlay has gone
    tapCell(1);
    client.wait(3);
    EXPECT_THAT(list(), ElementsAre("束云冠发", "流云散发*")) << "as the figure shows it";
}

TEST_F(Fashion, ThePreviewShowsTheFigureAlone) {
    enter({"100101*"});
    tap("btn_preview");
    EXPECT_FALSE(client.has("fashion/btn_save"));
    // The same button brings the controls back, so it has to stay within reach during the preview.
    tap("btn_preview");
    EXPECT_TRUE(client.has("fashion/btn_save"));
}

TEST_F(Fashion, TheTutorialDressesThePlayer) {
    client.signIn("new", "new");
    // The switch is shared with the other tests, which expect it on; the last line turns it back.
    app::game_switches().GUIDE_SKIP = false;
    // The chapter is the step divided by 100, here 5 for 502, and it is set before any screen
    // opens.
    app::game_guide_controller->setGuideId(5, 502);
    client.open("mainscene");
    client.wait(1);
    client.open("home");
    client.wait(1);
    client.open("fashion");
    client.wait(1);
    EXPECT_TRUE(home().panorama().avatar().visible());
    // Each pair holds what to tap and the step that the guide must have reached afterwards: the
    // robes, the second robe, the shoes, the second pair, then the save.
    const std::pair<const char*, int> steps[] = {{"list_tabs/#2", 503},
                                                 {"list_content/#1", 504},
                                                 {"list_tabs/#5", 505},
                                                 {"list_content/#1", 506},
                                                 {"btn_save", 507}};
    for (const auto& [target, next] : steps) {
        ASSERT_TRUE(client.isOpen("guide_pop")) << target;
        client.tap(std::string("fashion/") + target);
        client.wait(1.5);
        // At least, since the guide may have gone further on its own during the wait.
        EXPECT_GE(app::game_guide_controller->getGuideId(), next) << target;
    }
    const Value& costumes = client.server().world().playerNamed("无名道友")->fashion;
    std::vector<std::string> worn;
    for (const auto& [key, piece] : costumes.entries())
        if (piece.integer("status") == 1) worn.push_back(piece.text("config_id"));
    // Only which pieces are worn matters here, not the order in which the record holds them.
    EXPECT_THAT(worn, UnorderedElementsAre("100102", "104107"));
    client.tap("fashion/btn_back");
    EXPECT_TRUE(client.untilClosed("fashion"));
    app::game_switches().GUIDE_SKIP = true;
}

}  // namespace
