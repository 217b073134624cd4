// The alliance's shop: what members buy and sell there, and how officials stock it.
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/rewards.h"
#include "engine/ui/text_input.h"
#include "tests/alliance/hub.h"

namespace {

class GuildShop : public Hub {
  protected:
    void enter(int tab = 1) {
        client.open("alliance.shop");
        client.wait(0.5);
        if (tab > 1) press("btn_tab" + std::to_string(tab));
    }
    void press(const std::string& name) { tap("alliance.shop/" + name); }
    std::string text(const std::string& name) { return client.text("alliance.shop/" + name); }
    void choose(int group, int index) { press(cell(group, index)); }
    std::string count(int group, int index) { return text(cell(group, index) + "/material_item_label_num"); }
    eng::Ref<eng::TextInput> box() {
        return std::dynamic_pointer_cast<eng::TextInput>(client.widget("alliance.shop/input_num"));
    }
    std::string number() { return box()->text(); }
    // Empties the box first, so that the number stands alone, then gives the shop time to correct
    // it.
    void type(const char* number) {
        box()->setText("");
        client.type("alliance.shop/input_num", number);
        client.wait(0.2);
    }
    // More than a question: where it returns true, the prompt is still open and has to be
    // answered, as confirm() does.
    bool asks() {
        press("btn_submit");
        return client.isOpen("common.game_tips");
    }
    void confirm() {
        // A failed ASSERT ends only this helper; the test that called it goes on.
        ASSERT_TRUE(asks());
        tap("common.game_tips/btn_confirm");
    }
    double points() { return player().status["res"].num("my_guild_coin"); }
    double coin() { return dev::allianceOf(world(), 1)["res"].num("coin"); }
    std::int64_t items(const char* id) { return player().packages[id].integer("amount"); }

  private:
    static std::string cell(int group, int index) {
        return "list_content/#" + std::to_string(group) + "/list_items/#" + std::to_string(index) + "/cell";
    }
};

TEST_F(GuildShop, SellsItsStockForPersonalPoints) {
    eng::Value(player().status["res"]).set("my_guild_coin", 2000);
    enter();
    const std::int64_t before = items("1201");
    press("btn_add");
    press("btn_add");
    // Three at 800 make 2400, more than the 2000 points: the count may show it, but submitting
    // asks nothing. Two make 1600, and the stock falls from 36 to 34.
    EXPECT_EQ(number(), "3") << "what is too dear may be counted";
    EXPECT_FALSE(asks());
    press("btn_sub");
    confirm();
    EXPECT_EQ(points(), 2000 - 2 * 800);
    EXPECT_EQ(items("1201"), before + 2);
    EXPECT_EQ(count(0, 0), "34");
    EXPECT_EQ(number(), "1");

    type("0");
    EXPECT_FALSE(asks());
    // More than the stock is cut to the 34 that are left.
    type("99");
    EXPECT_EQ(number(), "34");
}

TEST_F(GuildShop, OfficialsStockItWithTheAlliancesCoin) {
    enter(2);
    choose(0, 2);  // for 10000
    const double before = coin();
    // A typed 500 stands although it is too much, but it cannot be submitted. The plus button
    // brings it down to 126, as the coin covers 126 * 10000 = 1260000 but not 10000 more.
    type("500");
    EXPECT_EQ(number(), "500");
    EXPECT_FALSE(asks());
    press("btn_add");
    EXPECT_EQ(number(), "126") << "what the alliance can pay";
    // Four at 10000 cost 40000 and raise the stock from 3 to 7, which the buying tab shows as
    // well.
    type("4");
    EXPECT_EQ(text("lb_info"), "当前库存：3");
    confirm();
    EXPECT_EQ(coin(), before - 40000);
    EXPECT_EQ(text("lb_info"), "当前库存：7");
    press("btn_tab1");
    EXPECT_EQ(count(0, 2), "7");

    // Lowered on the server alone: the shop still asks, but the coin stays as it was. The change
    // of tabs has moved the choice off the third good, hence a stock of 36.
    dev::officeOf(player()).level = 1;
    press("btn_tab2");
    confirm();
    EXPECT_EQ(coin(), before - 40000);
    EXPECT_EQ(text("lb_info"), "当前库存：36");
}

TEST_F(GuildShop, TakesWhatMembersDoNotNeed) {
    // One was there already, so 3 can be sold, at 10 points each.
    dev::addItem(player(), "171012", 2);
    const double before = points();
    enter(3);
    type("7");
    EXPECT_EQ(number(), "3") << "all that the player has";
    confirm();
    EXPECT_EQ(points(), before + 30);
    EXPECT_EQ(items("171012"), 0);
    EXPECT_FALSE(client.has("alliance.shop/btn_submit")) << "nothing is left to sell";

    press("btn_record");
    ASSERT_TRUE(client.isOpen("alliance.shop.info"));
    EXPECT_EQ(client.text("alliance.shop.info/list_view/#0/lb_name"), "青崖") << "the latest comes first";
    EXPECT_EQ(client.text("alliance.shop.info/list_view/#1/lb_name"), "温酒");
}

TEST_F(GuildShop, WhatIsToBeSoldStaysChosenWhenOtherGoodsCome) {
    dev::addItem(player(), "171012", 2);
    enter(3);
    const std::string chosen = text("lb_name");
    // The new item's id is one lower than that of the item added above, so it may come before it
    // in the list; a choice kept by its place would then jump to other goods.
    dev::sendRewards(world(), player(), dev::listOf(dev::Goods::Item, 171011, 1));
    client.wait(0.5);
    EXPECT_EQ(text("lb_name"), chosen);
}

}  // namespace
