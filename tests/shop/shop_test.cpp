// The three shops, played through the client.
#include <gmock/gmock.h>

#include "app/rules/currencies.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/players/status.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

using app::rules::FOOD, app::rules::CRYSTAL;

// A test calls enter() first: it stores the shop's name, which tap() and text() put before their
// paths. What lies outside the shop, such as "popup", is reached through the client directly.
class Shop : public drive::InTown {
  protected:
    void enter(const char* which) {
        enterTown();
        shop = which;
        client.open(which);
        client.wait(1);
    }
    void tap(const std::string& path) {
        client.tap(shop + "/" + path);
        client.wait(0.5);
    }
    std::string text(const std::string& path) { return client.text(shop + "/" + path); }
    // Waits for the question to open before it answers. If none comes, the ASSERT leaves this
    // helper and the test goes on to its own checks.
    void confirm() {
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(0.5);
        client.tap("common.game_tips/btn_confirm");
        client.wait(0.5);
    }
    // Counts what the client believes the player has, so a purchase shows here once its answer has
    // been taken in.
    static std::int64_t owned(int currency) { return app::game_data->player->countForType(1, currency); }
    static std::int64_t items(const char* id) { return app::game_data->player->countItemForId(id); }

    std::string shop;
};

TEST_F(Shop, SellsAnyNumberOfEverydayItems) {
    enter("shop.putong");
    tap("btn_tab2");
    const std::string item = "1201";  // first of its tab: the lowest id
    EXPECT_EQ(text("lb_num"), "1");
    // One is the least: taking away from 1 changes nothing, and the two additions after it lead to
    // 3.
    tap("btn_sub");
    EXPECT_EQ(text("lb_num"), "1");
    tap("btn_add");
    tap("btn_add");
    EXPECT_EQ(text("lb_num"), "3");

    const std::int64_t crystal = owned(CRYSTAL);
    // The price for all three pieces, read before buying because the number then falls back to 1.
    // It must be shown without a comma, since stoll would read "60,000" as 60.
    const std::string price = text("btn_confirm/pfb_cost/title");
    tap("btn_confirm");
    confirm();
    EXPECT_EQ(crystal - owned(CRYSTAL), std::stoll(price));
    EXPECT_EQ(text("lb_num"), "1") << "the next purchase begins anew";

    tap("btn_tab5");
    EXPECT_FALSE(client.has("shop.putong/btn_confirm"));
}

TEST_F(Shop, OffersMoreCrystalInPlaceOfAPurchaseThatIsTooDear) {
    enter("shop.putong");
    const std::int64_t crystal = owned(CRYSTAL);
    tap("btn_confirm");  // 2000 crystals
    // The purchase is confirmed like any other; only then does the offer of more crystal appear,
    // with nothing spent.
    confirm();
    EXPECT_TRUE(client.isOpen("supplement"));
    EXPECT_EQ(owned(CRYSTAL), crystal);
}

TEST_F(Shop, ThePrivilegeShopSellsSoManyADay) {
    enter("shop.tequan");
    const std::int64_t food = owned(FOOD), dew = items("3202");
    tap("list_content/#0/btn_buy");  // with food: no question
    EXPECT_EQ(owned(FOOD), food - 12000);
    EXPECT_EQ(items("3202"), dew + 1);
    EXPECT_EQ(text("list_content/#0/lb_num"), "29");
    EXPECT_FALSE(client.has("shop.tequan/list_content/#1/btn_buy")) << "for a higher level";

    EXPECT_EQ(client.text("popup/btn_mult_1/pfb_cost/title"), "60,000");
    // Five at 12,000 are the 60,000 on the button. Unlike a single piece they need a confirmation.
    // With the first one that makes 6 x 12,000 = 72,000 food, and the stock goes from 29 to 24.
    client.tap("popup/btn_mult_1");  // five more
    client.wait(0.5);
    EXPECT_EQ(owned(FOOD), food - 12000) << "several at once want to be meant";
    confirm();
    EXPECT_EQ(owned(FOOD), food - 6 * 12000);
    EXPECT_EQ(text("list_content/#0/lb_num"), "24");
}

TEST_F(Shop, ThePrivilegeShopRestocksWhenTheDayEnds) {
    dev::World& world = client.server().world();
    // Stops six seconds before the day ends, which leaves time to buy one piece and see 29 before
    // the stock returns to 30.
    world.time.skip(static_cast<double>(dev::nextDay(world.second()) - world.second() - 6));
    enter("shop.tequan");
    tap("list_content/#0/btn_buy");
    EXPECT_EQ(text("list_content/#0/lb_num"), "29");
    EXPECT_TRUE(client.until([&] { return text("list_content/#0/lb_num") == "30"; }));
    EXPECT_TRUE(text("lb_tick").starts_with("23:59:")) << text("lb_tick");
}

TEST_F(Shop, TheMysteryShopChangesItsGoods) {
    enter("shop.shenmi");
    const std::string first = text("list_content/#0/list_items/#0/lb_name");
    const std::int64_t crystal = owned(CRYSTAL);
    EXPECT_EQ(text("btn_refresh/title"), "免费刷新");
    // The free change uses up one of the five without a question. The next costs 20 crystals and
    // has to be confirmed.
    tap("btn_refresh");
    EXPECT_EQ(text("lb_times"), "4/5");
    EXPECT_EQ(owned(CRYSTAL), crystal);
    EXPECT_EQ(text("btn_refresh/pfb_cost/title"), "20");
    tap("btn_refresh");
    confirm();
    EXPECT_EQ(text("lb_times"), "3/5");
    EXPECT_EQ(owned(CRYSTAL), crystal - 20);
}

}  // namespace
