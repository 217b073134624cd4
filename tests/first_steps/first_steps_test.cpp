// A new player picks a face, a name and a companion; and the short dialogues of the table.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/drama/lines.h"
#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;

namespace {

// Drives a fresh account to one step of the guide. GUIDE_SKIP is a global switch that outlives a
// test, so the destructor turns it on again whatever the test has done.
class FirstSteps : public drive::InTown {
  protected:
    FirstSteps() : InTown({.pause = 0.6}) {}
    ~FirstSteps() override { app::game_switches().GUIDE_SKIP = true; }

    // Over the town, whose own steps would cover it.
    void open(const char* screen, int step) {
        // The switch is turned off and the step set once the town is there, so the guide starts
        // from the step under test. The screen is opened last, to lie on top.
        client.signIn("new", "new");
        client.enterTown();
        app::game_switches().GUIDE_SKIP = false;
        // The group of a step is its number without the last two digits: 501 gives group 5, 703
        // gives group 7.
        app::game_guide_controller->setGuideId(step / 100, step);
        client.open(screen);
        client.wait(0.5);
    }
    // Takes the second companion instead of the one shown first, so a confirm that ignored the
    // choice would be noticed. The name comes from the screen, the new character from the server's
    // player.
    void invite(int step) {
        open("guide_role", step);
        EXPECT_EQ(client.text("guide_role/lb_name"), "陆停云");
        tap("guide_role/btn_sel2");
        EXPECT_EQ(client.text("guide_role/lb_name"), "眠棠");
        tap("guide_role/btn_confirm");
        EXPECT_FALSE(client.isOpen("guide_role"));
        EXPECT_TRUE(player().characters.has("40009"));
    }
    dev::Player& player() {
        // The server's own record, found by the id that the client was given. It needs a client
        // that has signed in.
        return *world().player(app::game_data->getUserStatusByKey("role_id"_k).integer());
    }
    // Reads the client's data, not the server's. Two looks worn at once would both be listed, so
    // comparing with a single id also shows that nothing else is on.
    static std::vector<std::string> worn() {
        std::vector<std::string> ids;
        for (const auto& [id, costume] : app::game_data->getFashionData().entries())
            if (costume.num("status"_k) == 1 && costume.text("config_id"_k).starts_with("90"))
                ids.push_back(costume.text("config_id"_k));
        return ids;
    }
};

// The first page is left untouched, the second gets button 3 and the last gets button 2. The look
// that comes out is 90132, which ends in 1, 3, 2.
TEST_F(FirstSteps, TheFaceIsMadeOfThreeChoices) {
    open("guide_fashion", 501);
    EXPECT_FALSE(client.has("guide_fashion/btn_prev"));
    tap("guide_fashion/btn_next");
    tap("guide_fashion/btn_sel3");
    tap("guide_fashion/btn_next");
    tap("guide_fashion/btn_sel2");
    // Going back and forth once more must not lose what was chosen on either page.
    tap("guide_fashion/btn_prev");
    tap("guide_fashion/btn_next");

    // Has to be set before the next tap, since that tap on the last page sends the request. The
    // second tap goes through, so one fault spoils one request.
    client.server().faults().add(
        {.request = "add_and_equip_guide_fashion", .kind = dev::Fault::Kind::Refuse, .value = 102});
    tap("guide_fashion/btn_next");
    ASSERT_TRUE(client.isOpen("guide_fashion")) << "a refused look can be confirmed again";
    tap("guide_fashion/btn_next");
    EXPECT_FALSE(client.isOpen("guide_fashion"));
    EXPECT_THAT(worn(), ElementsAre("90132"));
    EXPECT_EQ(app::game_guide_controller->getGuideId(), 601);
}

// The typed text has seven characters between two blanks. The blanks go first, then the seventh
// character, so six remain: characters are counted, not bytes, which would be three for each of
// these in UTF-8.
TEST_F(FirstSteps, ANameHasOneToSixCharacters) {
    open("guide_rename", 605);
    // Nothing has been typed yet: the window stays and the stored name is still the one the
    // account began with.
    tap("guide_rename/btn_confirm");
    EXPECT_TRUE(client.isOpen("guide_rename"));
    EXPECT_EQ(player().status.text("nickname"), "无名道友");

    client.type("guide_rename/edit", " 云中谁寄锦书来 ");
    client.wait(0.2);
    EXPECT_FALSE(client.has("guide_rename/lb_hoder"));
    tap("guide_rename/btn_confirm");
    EXPECT_FALSE(client.isOpen("guide_rename"));
    EXPECT_EQ(player().status.text("nickname"), "云中谁寄锦书");
    EXPECT_EQ(app::game_guide_controller->getGuideId(), 701);
}

// Choosing a companion moves 703 on to 704; the next test does the same at 801, where the step has
// to stay.
TEST_F(FirstSteps, TheCompanionEndsTheStepThatAsksForOne) {
    invite(703);
    EXPECT_EQ(app::game_guide_controller->getGuideId(), 704);
}

TEST_F(FirstSteps, TheCompanionLeavesAnyOtherStepAlone) {
    invite(801);
    EXPECT_EQ(app::game_guide_controller->getGuideId(), 801);
}

// First the parsing of lines alone, then a dialogue on the screen, then an id that the table
// lacks.
TEST_F(FirstSteps, ADialogueGoesOnByTapsAndEndsOnce) {
    // Each bracket is one line: text, speaker, character and side, where -1 and 1 are the two
    // sides.
    const auto lines = app::ui::drama::readLines("[one,A,40004,-1],[two,B,40009,1]");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].text + lines[0].speaker + lines[0].character, "oneA40004");
    EXPECT_EQ(lines[0].side, -1);
    EXPECT_EQ(lines[1].text + lines[1].speaker, "twoB");
    EXPECT_EQ(lines[1].side, 1);
    // A bracket that is never closed still gives one line instead of none.
    EXPECT_EQ(app::ui::drama::readLines("[cut off").size(), 1u);

    client.signIn();
    client.enterTown();
    int ended = 0;
    const Value callback([&](const Value&) { return Value(++ended); });
    client.open("drama", Value::map({{"dramaID", "1"}, {"callback", callback}}));
    client.wait(1);
    // Dialogue 1 has three lines. The counter is looked at before each tap, so the callback may
    // come after the third tap and no sooner.
    for (const char* speaker : {"left", "right", "left"}) {
        EXPECT_TRUE(client.has(std::string("drama/node_chat_") + speaker));
        EXPECT_EQ(ended, 0);
        client.engine().tap({600, 300});
        client.wait(0.6);
    }
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(client.isOpen("drama"));

    // The same counter goes on from 1, so 2 means exactly one further call.
    client.open("drama", Value::map({{"dramaID", "none"}, {"callback", callback}}));
    client.wait(0.5);
    EXPECT_EQ(ended, 2) << "whoever waits for a dialogue that is not there goes on";
    EXPECT_FALSE(client.isOpen("drama"));
}

TEST_F(FirstSteps, TheHudIsAwayWhileSomebodySpeaks) {
    client.signIn("new", "new");
    client.enterTown();
    client.open("guide_pop", Value::map({{"show_id", "301"}}));
    // Each update asks the HUD again what it should show. None of them may bring it back while the
    // dialogue is up.
    for (int frame = 0; frame < 3; ++frame) {  // other windows open meanwhile
        app::rootController->updateWidgetState();
        client.step();
    }
    client.wait(1);
    // A negative shift means that this part of the HUD has been moved out of its usual place.
    EXPECT_LT(client.widget("widget/pfb_lt")->shift().y, 0);
}

}  // namespace
