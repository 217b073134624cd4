// The privilege level, played through the client.
#include <gmock/gmock.h>

#include "app/rules/currencies.h"
#include "app/ui/vip/privileges.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/status.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

using app::rules::CRYSTAL;

// "early" is on level 2 with 150 points of 1200.
class Vip : public drive::InTown {
  protected:
    // Signs of the town are in place before each test starts; the tests only have to open the
    // window themselves.
    Vip() : InTown({.below = "vip/", .pause = 0.6}) { enterTown(); }
    // Opens the window and taps the three hints away, since they lie over it and would take the
    // taps meant for its buttons. This takes at least 4 s: 1 s at first and twice 0.5 s for each
    // hint.
    void open() {
        client.open("vip");
        client.wait(1);
        for (int hint = 0; hint < 3; ++hint) {  // the player reads the three hints
            ASSERT_TRUE(client.untilOpen("guide_trigger_pop"));
            client.wait(0.5);
            client.engine().tap({600, 700});
            client.wait(0.5);
        }
        ASSERT_TRUE(client.untilClosed("guide_trigger_pop"));
    }
    // Reads what the client knows, not the server's world, so a test sees whether the answer has
    // arrived.
    static Value status(eng::Key key) { return app::game_data->getUserStatusByKey("vip"_k, key); }
};

TEST_F(Vip, GivesOneRewardADay) {
    open();
    EXPECT_FALSE(client.has("vip/lb_countdown"));
    tap("btn_award");
    closeRewards();
    // The day's reward is worth 200 points: 150 become 350, still short of the 1200 for the next
    // level.
    EXPECT_EQ(status("exp"_k), 350);
    EXPECT_EQ(client.text("vip/progress/title"), "350/1200");
    EXPECT_FALSE(client.has("vip/btn_award"));
    EXPECT_TRUE(client.has("vip/lb_countdown"));

    tap("btn_daily");  // tomorrow again
    EXPECT_FALSE(client.isOpen("common.rewards_pop"));
    EXPECT_EQ(status("exp"_k), 350);
}

TEST_F(Vip, ANewDayBringsTheNextRewardWhileTheWindowIsOpen) {
    // Moves the world to 15 s before the next day. Opening the window uses more than 4 of them,
    // and the first reward must be taken before the day changes. The wait of up to 20 s below then
    // reaches past the change.
    world().time.skip(static_cast<double>(dev::nextDay(world().second()) - world().second() - 15));
    client.signIn();
    open();
    tap("btn_award");
    closeRewards();
    EXPECT_FALSE(client.has("vip/btn_award"));
    EXPECT_TRUE(client.until([&] { return client.has("vip/btn_award"); }, 20));
}

TEST_F(Vip, SellsTheGiftsOfReachedLevels) {
    open();
    EXPECT_EQ(client.text("vip/btn_gift/pfb_cost/title"), "30");
    const std::int64_t crystal = app::game_data->player->countForType(1, CRYSTAL);
    const std::int64_t packs = app::game_data->player->countItemForId("1204");
    tap("btn_gift");
    closeRewards();
    EXPECT_EQ(app::game_data->player->countForType(1, CRYSTAL), crystal - 30);
    EXPECT_EQ(app::game_data->player->countItemForId("1204"), packs + 5);
    EXPECT_EQ(client.text("vip/btn_gift/title"), "已购买");
    EXPECT_FALSE(client.has("vip/btn_gift/pfb_cost"));
    tap("btn_gift");  // once only
    // The count stays at 30 less than at the start, so the second tap was not paid for.
    EXPECT_EQ(app::game_data->player->countForType(1, CRYSTAL), crystal - 30);

    // One page on is level 3, which a player on level 2 hasn't reached: the button names the level
    // that unlocks the gift, and a tap brings no rewards.
    tap("btn_right");
    EXPECT_EQ(client.text("vip/btn_gift/title"), "特权3解锁");
    tap("btn_gift");
    EXPECT_FALSE(client.isOpen("common.rewards_pop"));
    // Three steps back from the page of level 3 lead to the first page, where the button for going
    // left is gone.
    for (int page = 3; page > 0; --page) tap("btn_left");
    EXPECT_FALSE(client.has("vip/btn_left"));
}

TEST_F(Vip, ItemsRaiseTheLevel) {
    dev::World& world = client.server().world();
    // The items are put into the server's world, and signing in again brings them to the client.
    dev::give(world, *world.playerNamed("青崖"), Value::list({Value::list({2, "605", 2})}));
    client.signIn();
    open();
    tap("btn_add");
    ASSERT_TRUE(client.isOpen("vip.supplement"));
    client.wait(0.5);
    EXPECT_EQ(client.text("vip.supplement/loader_progress/title"), "150/1,200");
    client.tap("vip.supplement/list_materials/#0/btn_use");
    client.wait(0.2);
    client.tap("vip.supplement/list_materials/#0/btn_use");
    client.wait(2);
    // The numbers fit 1000 points an item: the first makes 1150 of 1200, the second 2150. Level 3
    // takes 1200 of them, and 950 of the next 3500 remain.
    EXPECT_EQ(client.text("vip.supplement/lbl_vip_level"), "3");
    EXPECT_EQ(client.text("vip.supplement/loader_progress/title"), "950/3,500");
    client.tap("vip.supplement/btn_win_close");
    client.wait(0.5);
    // The window below must follow as well, without being opened again.
    EXPECT_EQ(client.text("vip/lb_level"), "3");
}

// A bar separates the lines and a leading @ marks a new one. The @ is taken off the text, while
// the font tags stay for the label to read.
TEST(Privileges, NewOnesAreMarkedAndSpokenWithoutTheirMark) {
    const auto lines = app::ui::vip::privilegeLines("@<font color='#379f62'>3%</font>|多一位工匠");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_TRUE(lines[0].isnew);
    EXPECT_EQ(lines[0].des, "<font color='#379f62'>3%</font>");
    EXPECT_FALSE(lines[1].isnew);
    EXPECT_EQ(lines[1].des, "多一位工匠");
}

}  // namespace
