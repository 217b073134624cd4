// What the player wins: shown card by card, flown into the HUD, and counted there in every case.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/ui/goods_cell.h"
#include "app/ui/item_fly.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using namespace app;
using testing::IsEmpty;

namespace {

constexpr const char* POP = "common.rewards_pop";

// Starts in the main scene with the bar already open, because the amounts are read from the labels
// in it.
class Rewards : public drive::InTown {
  protected:
    Rewards() {
        client.signIn();
        client.open("mainscene");
        client.untilOpen("widget");
        client.wait(1);
    }
    // As after a request whose gains fly in: the bar still shows the old amount.
    static void winFood(double amount) {
        Value status = game_data->getUserStatusData().clone();
        status["res"_k];
        // A handle on the data inside the cloned status, so the new amount set through it is part
        // of what setUserStatus() receives.
        Value res = status["res"_k];
        res.set("food"_k, amount);
        game_data->setUserStatus(status, true);
    }
    std::string food() { return client.text("widget/currency3"); }
    // Flights still under way, counted as the children of the layer they fly in.
    static std::size_t flyIns() { return rootController->getRootWin(ui_const::Layer_FLY)->children().size(); }
};

TEST_F(Rewards, TheBarCountsThemOnArrivalAndAtOnceWhenNothingFlies) {
    winFood(500);
    client.wait(0.5);
    openItemFly({.data_list = {{.item = {1, 3, 500}, .start_pos = {600, 300}}}});
    // Looks while the goods are still in the air, when the bar must not yet show the new amount.
    // Two seconds later they have arrived and the layer is empty again.
    client.wait(0.8);
    EXPECT_NE(food(), "500");
    client.wait(2);
    EXPECT_EQ(food(), "500");
    EXPECT_EQ(flyIns(), 0u);

    const std::vector<FlyEntry> withoutFlight[] = {
        {},
        {{.item = {1, 2, 10}}},                         // stamina has no place in the bar
        {{.item = {1, 3, 500}}, {.item = {9, 1, 10}}},  // all fly or none
        {{.item = {2, 101, 0}}},
    };
    double amount = 500;
    for (const auto& entries : withoutFlight) {
        // A new amount for each case, from 501 to 504, so a label left over from the case before
        // cannot pass.
        winFood(++amount);
        openItemFly({.data_list = entries});
        client.wait(0.6);
        EXPECT_EQ(food(), std::to_string(static_cast<int>(amount)));
        EXPECT_EQ(flyIns(), 0u);
    }
}

TEST_F(Rewards, OnlyWhatWasWonIsShown) {
    rewardsTip({});
    EXPECT_FALSE(client.isOpen(POP));
    // Six entries make three cards. The count of 0 and the unknown id are dropped, and the two
    // entries of 102 join as 2 + 3 = 5 at the place of the first. Cards count from #0, so #1 is
    // the 5 and #2 the entry of type 9.
    rewardsTip({{1, 3, 500}, {2, 101, 0}, {2, 102, 2}, {9, 1, 5}, {2, 99999999, 1}, {2, 102, 3}});
    client.wait(1);
    const auto cards =
        std::dynamic_pointer_cast<eng::List>(client.widget(std::string(POP) + "/list_rewards"));
    EXPECT_EQ(cards->count(), 3);
    EXPECT_EQ(client.text(std::string(POP) + "/list_rewards/#1/material_item_label_num"), "5");
    EXPECT_EQ(client.text(std::string(POP) + "/list_rewards/#2/material_item_label_name"), "特权点");
}

TEST_F(Rewards, ImpatientTapsFlyThemOnceAndCloseNothingElse) {
    const eng::Vec2 beside{60, 700};
    rewardsTip({{1, 3, 500}, {2, 102, 2}});
    client.wait(1);
    // Taps three frames apart reach the window while the goods are flying. They may start no
    // second flight.
    for (int i = 0; i < 3; ++i) {
        client.engine().tap(beside);
        client.step(3);
    }
    EXPECT_EQ(flyIns(), 1u);
    EXPECT_TRUE(client.isOpen(POP));
    // New rewards arrive during the flight of the old ones. The end of that flight must not close
    // the window on them, so it is still open when the layer is empty.
    rewardsTip({{1, 4, 500}});  // the next answer of the server
    client.wait(2.5);
    EXPECT_TRUE(client.isOpen(POP));
    EXPECT_EQ(flyIns(), 0u);
    client.engine().key(eng::EditKey::Return);
    EXPECT_TRUE(client.untilClosed(POP, 1));
}

}  // namespace
