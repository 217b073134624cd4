// The bag and the choice from a box, played through the client.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/rules/currencies.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/services/network_wrap.h"
#include "app/ui/backpack/entries.h"
#include "app/ui/game_skip_mng.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/rewards.h"
#include "engine/ui/list.h"
#include "engine/ui/text_input.h"
#include "tools/drive/in_town.h"

using app::rules::Goods;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;

namespace {

using app::rules::FOOD;
// The order is that of the entries in list_menu and of the lists in a Bag. A value serves both as
// the row to tap and as an index into what getBackpackList() returns, so a tab can't be moved here
// alone.
enum Tab { RESOURCES, SPEEDUPS, BONUSES, EQUIPMENT, OTHERS, FLOWERS };

// The server's player is changed first, and the client learns of it when the town is entered. So a
// test calls enter(), changes whatever else it needs and only then calls open().
class Backpack : public drive::InTown {
  protected:
    Backpack() : InTown({.below = "backpack/"}) {}

    // With nothing but these items.
    void enter(std::initializer_list<std::pair<const char*, int>> items) {
        // Signing in comes first because player() looks the player up by name and dereferences
        // what it finds. Both maps are then emptied, so that rows and counts depend on the given
        // items alone.
        client.signIn();
        player().packages = Value::map();
        player().equips = Value::map();
        for (const auto& [id, count] : items) dev::addItem(player(), id, count);
    }
    void open() {
        enterTown();  // with what the player has now
        client.tap("widget/backpack");
        client.wait(0.5);
    }

    dev::Player& player() { return *world().playerNamed("青崖"); }
    void tapIn(const char* screen, const std::string& path) {
        client.tap(screen + ("/" + path));
        client.wait(0.5);
    }
    void openTab(Tab tab) { tap("list_menu/#" + std::to_string(tab)); }
    void select(int row) { tap("list_content/#" + std::to_string(row)); }
    std::string name() { return client.text("backpack/lb_name"); }
    // Null when the widget isn't there, as on the BONUSES tab. num() and typeNum() don't check for
    // that, so they need a chosen item whose count can be set.
    eng::Ref<eng::TextInput> numBox() {
        return std::dynamic_pointer_cast<eng::TextInput>(client.widget("backpack/input_num"));
    }
    std::string num() { return numBox()->text(); }
    // The old text is cleared so that the new digits stand alone. The last tap ends the typing, so
    // num() then tells the settled number; tests that need a number still being typed do without
    // this helper.
    void typeNum(const char* text) {
        numBox()->setText("");
        client.type("backpack/input_num", text);
        tap("lb_name");  // the keyboard goes
    }
    int rows() {
        return std::dynamic_pointer_cast<eng::List>(client.widget("backpack/list_content"))->count();
    }
    // This and food() ask the client's own player data, not the server's, so they also show that
    // an answer has arrived and been taken in.
    static std::int64_t items(const char* id) { return app::game_data->player->countItemForId(id); }
    static std::int64_t food() { return app::game_data->player->countForType(1, FOOD); }
};

TEST_F(Backpack, SortsWhatThePlayerHas) {
    // These 31 items and the three pieces of equipment below make 34 entries, and the expected
    // lists name each of them once. An entry in two tabs, or in none, fails the test.
    enter({{"101", 1},  {"107", 1},    {"401", 1},    {"502", 1},    {"602", 1},  {"701", 1},  {"801", 1},
           {"902", 1},  {"1002", 1},   {"1301", 1},   {"1206", 1},   {"1504", 1}, {"1501", 1}, {"1601", 1},
           {"1604", 1}, {"171011", 1}, {"172011", 1}, {"181011", 1}, {"1902", 1}, {"1901", 1}, {"2001", 1},
           {"2101", 1}, {"2201", 1},   {"2501", 1},   {"2601", 1},   {"2604", 1}, {"2801", 1}, {"2901", 1},
           {"3026", 1}, {"3201", 1},   {"2720001", 1}});
    for (const char* id : {"2011", "1012", "1011"}) dev::addEquipment(world(), player(), id);
    // The items went to the server's player, so the client has to sign in again before it can sort
    // them. No screen is needed: getBackpackList() works on the client's data.
    client.signIn();
    const app::ui::backpack::Bag bag = app::ui::backpack::getBackpackList();
    auto ids = [&](Tab tab) {
        // An entry without an item is a piece of equipment and gets a prefix. Each key is followed
        // by a space, hence the space at the end of the expected texts.
        std::string ids;
        for (const auto& entry : bag[tab]) ids += (entry.item ? "" : "piece ") + entry.goods.key() + " ";
        return ids;
    };
    EXPECT_EQ(ids(RESOURCES), "701 801 602 502 101 107 401 ");
    EXPECT_EQ(ids(SPEEDUPS), "902 1002 1206 1301 ");
    EXPECT_EQ(ids(BONUSES), "1501 1504 ");
    // Pieces stand before 171011 here. ATaskPointsAtTheFirstOfItsItemsThatIsThere relies on that
    // when it works out a row.
    EXPECT_EQ(ids(EQUIPMENT),
              "2001 1901 1902 2101 2201 piece 1012 piece 1011 piece 2011 172011 171011 181011 1604 1601 ");
    EXPECT_EQ(ids(OTHERS), "3026 2901 3201 2801 2604 2601 2501 2720001 ");
    EXPECT_EQ(ids(FLOWERS), "");
}

TEST_F(Backpack, TheCountStaysWithinWhatThereIs) {
    enter({{"101", 20000}, {"201", 3}, {"301", 50}});
    open();
    // 9999 is the most at one time, even with 20000 there, and 1 is the least, whether typed as 0
    // or reached with the button.
    typeNum("12000");
    EXPECT_EQ(num(), "9999");
    typeNum("0");
    EXPECT_EQ(num(), "1");
    tap("btn_sub");
    EXPECT_EQ(num(), "1");

    select(1);
    tap("btn_max");
    tap("btn_add");
    EXPECT_EQ(num(), "3");
    tap("btn_sub");
    // The count of 2 is kept when the third item is chosen. After btn_max there, going back to the
    // item with only 3 has to cut the count down to 3.
    select(2);
    EXPECT_EQ(num(), "2") << "it stays for another item";
    tap("btn_max");
    select(1);
    EXPECT_EQ(num(), "3");
    openTab(FLOWERS);
    EXPECT_FALSE(client.has("backpack/btn_use"));
}

TEST_F(Backpack, UsesSeveralAtOnce) {
    enter({{"101", 5}, {"201", 1}});
    open();
    const std::int64_t before = food();
    // The number is typed without leaving the box, so btn_use itself has to take what stands
    // there.
    numBox()->setText("");
    client.type("backpack/input_num", "3");
    // The fault meets one request only: the first tap is refused, and the same tap again goes
    // through.
    client.server().faults().add({.request = "package_item_use", .kind = dev::Fault::Kind::Refuse});
    tap("btn_use");
    EXPECT_EQ(num(), "3") << "refused: all is as it was";

    tap("btn_use");
    // Three items at 1000 food each. Of the five, two are left, so the count falls from 3 to 2,
    // and the next tap uses up the whole stack.
    EXPECT_EQ(food(), before + 3000);
    EXPECT_EQ(num(), "2") << "so many are left";
    EXPECT_EQ(client.text("backpack/lb_has"), "拥有：2");
    tap("btn_use");
    EXPECT_EQ(name(), "1000灵木") << "the next one in its place";
    tap("btn_use");
    EXPECT_EQ(rows(), 0);
    EXPECT_FALSE(client.has("backpack/btn_use"));
}

TEST_F(Backpack, TheChosenItemStaysChosenWhenOthersCome) {
    enter({{"101", 5}, {"201", 7}});
    open();
    // The second row is chosen and its count left unfinished. The reward then adds a third row, so
    // the choice has to follow the item and not a row number, and the refreshed list must not
    // touch the text in the box.
    select(1);
    numBox()->setText("");
    client.type("backpack/input_num", "6");
    dev::sendRewards(world(), player(), dev::listOf(dev::Goods::Item, 102, 1));
    client.wait(1);
    EXPECT_EQ(rows(), 3);
    EXPECT_EQ(name(), "1000灵木");
    EXPECT_EQ(num(), "6") << "half typed";
}

// The first use starts the bonus at once, as none is running. Later ones must be confirmed, and
// they renew the running bonus: the buff list still has one entry after two uses.
TEST_F(Backpack, AsksBeforeABonusBeginsAnew) {
    enter({{"1501", 3}});
    open();
    openTab(BONUSES);
    EXPECT_FALSE(client.has("backpack/input_num"));
    tap("btn_use");
    EXPECT_EQ(items("1501"), 2);
    EXPECT_EQ(app::game_data->player->getTempBuffList().size(), 1u);

    // Cancelling comes first and leaves the 2 items untouched; confirming then takes one, which
    // leaves 1.
    for (const auto& [button, left] : {std::pair("btn_cancel", 2), std::pair("btn_confirm", 1)}) {
        tap("btn_use");
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(0.5);
        tapIn("common.game_tips", button);
        EXPECT_EQ(items("1501"), left);
    }
    EXPECT_EQ(app::game_data->player->getTempBuffList().size(), 1u);
}

TEST_F(Backpack, ABoxGivesWhatThePlayerChooses) {
    enter({{"1901", 5}});
    open();
    openTab(EQUIPMENT);
    tap("btn_max");
    // For a box, btn_use only opens the window of choices. Nothing is spent until btn_use in that
    // window, so closing it leaves all 5.
    tap("btn_use");
    ASSERT_TRUE(client.untilOpen("backpack.box"));
    // Each choice shows its amount for the whole count, here for 5 boxes.
    EXPECT_EQ(client.text("backpack.box/list_content/#3/material_item_label_num"), "5");
    tapIn("backpack.box", "btn_win_close");
    EXPECT_FALSE(client.isOpen("backpack.box"));
    EXPECT_EQ(items("1901"), 5);

    tap("btn_use");
    tapIn("backpack.box", "list_content/#1");
    client.server().faults().add({.request = "package_item_use", .kind = dev::Fault::Kind::Refuse});
    tapIn("backpack.box", "btn_use");
    EXPECT_TRUE(client.isOpen("backpack.box")) << "the player may try again";
    // Nothing is chosen anew after the refusal, so the window must have kept its choice. All 5
    // boxes go in one request and become 5 of item 1606, the only row left on the tab.
    tapIn("backpack.box", "btn_use");
    EXPECT_FALSE(client.isOpen("backpack.box"));
    closeRewards();
    EXPECT_EQ(items("1901"), 0);
    EXPECT_EQ(items("1606"), 5);
    EXPECT_EQ(rows(), 1);
}

TEST_F(Backpack, ABoxOffersNoMoreThanThePlayerStillHas) {
    enter({{"1901", 5}});
    open();
    openTab(EQUIPMENT);
    tap("btn_max");
    tap("btn_use");
    ASSERT_TRUE(client.untilOpen("backpack.box"));
    const auto useElsewhere = [this](int boxes) {
        // pay() takes the boxes on the server, and the client hears of it with the answer to a
        // request. The request has no other purpose here. The open window then goes from 5 to 2
        // boxes, and closes when none are left.
        dev::pay(world(), player(), dev::listOf(dev::Goods::Item, 1901, boxes));
        app::sendRequest(app::NOBODY, std::make_shared<app::NetParams>("build_list"));
        client.wait(0.5);
    };
    useElsewhere(3);
    EXPECT_EQ(client.text("backpack.box/list_content/#3/material_item_label_num"), "2");
    useElsewhere(2);
    EXPECT_FALSE(client.isOpen("backpack.box"));
}

TEST_F(Backpack, ShowsWhatEquipmentDoes) {
    enter({});
    dev::addEquipment(world(), player(), "2011");
    // A Value that holds a map shares it when copied, so setting the character here changes the
    // player's own piece. It has to happen before open() for the client to see the wearer's head.
    Value piece = player().equips.entries()[0].value;
    piece.set("character_id"_k, "20001");
    open();
    openTab(EQUIPMENT);
    EXPECT_TRUE(client.has("backpack/list_content/#0/cardHead"));
    EXPECT_EQ(client.text("backpack/lb_sort"), "部位：武器");
    EXPECT_EQ(client.text("backpack/list_attr/#1"), "人族出手速度");
    EXPECT_EQ(client.text("backpack/list_attr/#1/lb_value"), "+4%");
    EXPECT_FALSE(client.has("backpack/btn_use"));
    // One of the suit's two pieces is there, yet the popup names both.
    EXPECT_EQ(client.text("backpack/suit/title"), "行云（1/2）");
    tap("suit");
    EXPECT_EQ(client.text("popup/title"), "行云剑\n行云裳");
}

TEST_F(Backpack, ATaskPointsAtTheFirstOfItsItemsThatIsThere) {
    // The task names 172011 first, but the player only has 171011. The 22 pieces fill rows 0 to 21
    // of the tab, so the drawing is in row 22, far enough down that the list must bring it into
    // view.
    constexpr int pieces = 22, useItems = 1046, drawings = 17;
    enter({{"1601", 1}, {"171011", 1}});
    for (int i = 0; i < pieces; ++i) dev::addEquipment(world(), player(), "1011");
    client.signIn();
    client.open("mainscene");
    client.wait(1);
    app::game_skip_mng::skipTo(Value::list({useItems, drawings, Value::list({172011, 171011}), 1}));
    ASSERT_TRUE(client.untilOpen("skip_view"));
    client.wait(0.5);
    EXPECT_EQ(name(), "寒月剑图纸");
    const std::string path = "backpack/list_content/#" + std::to_string(pieces);
    ASSERT_TRUE(client.has(path));
    const eng::Ref<eng::Node> cell = client.node(path);
    // A cell's box is given in its parent's coordinates. It is turned into world coordinates to
    // compare it with the place skip_view was told to mark, which must be where the cell is after
    // scrolling.
    const eng::Rect frame = cell->parent()->toWorld().frame(cell->box());
    const Value ring = app::rootController->find("skip_view")->modelBase()->params();
    EXPECT_EQ(ring.num("x"_k), frame.x);
    EXPECT_EQ(ring.num("y"_k), frame.y);
}

TEST_F(Backpack, ComesBackWithTheTownAlthoughThingsAreGone) {
    enter({{"1501", 1}, {"1503", 1}});
    open();
    openTab(BONUSES);
    select(1);
    client.open("login");
    client.wait(0.5);
    // This changes the client's copy alone, while the town is away. The row chosen before no
    // longer exists when the bag comes back, so the remaining item must be shown instead.
    app::game_data->player->updateItemData(Value::map({{"1503", Value::map({{"amount", 0}})}}));
    client.open("mainscene");
    client.wait(0.5);
    openTab(BONUSES);
    EXPECT_EQ(name(), "采灵符（8小时）");
}

TEST_F(Backpack, KnowsWhatAWindowAboveHasUsed) {
    enter({{"101", 3}});
    open();
    // The other window opens above the bag, which stays open beneath and has to follow the change
    // without being opened again.
    client.open("supplement");
    tapIn("supplement", "list_materials/#0/btn_use");
    tapIn("supplement", "btn_win_close");
    EXPECT_EQ(client.text("backpack/lb_has"), "拥有：2");
}

TEST_F(Backpack, IsExplainedOnce) {
    enter({{"101", 1}});
    // With no steps noted the hints count as unseen. It must be done before open(), which sets off
    // the first one. Each tap notes its hint and brings the next, and after 1202 nothing more
    // appears.
    player().guide.set("stage_step"_k, Value::map());
    open();
    for (int hint : {1201, 1202}) {
        ASSERT_TRUE(client.untilOpen("guide_trigger_pop")) << hint;
        client.wait(0.5);
        tapIn("guide_trigger_pop", "lb_content");
        EXPECT_EQ(app::game_guide_controller->getTriggerGuide(12), hint);
    }
    EXPECT_FALSE(client.isOpen("guide_trigger_pop"));
}

// Whatever the bag lets the player use, the server knows how to.
TEST_F(Backpack, EveryItemWithAUseWorks) {
    client.signIn();
    for (const std::string& id : world().table("item").keys()) {
        const Value& item = world().table("item")[id];
        // Left out are items without a button and those with a loot_detail. The rest go straight
        // to the handler, one of each, with the first use_effect as target.
        if (item.integer("button_sort") == 0 || !item.text("loot_detail").empty()) continue;
        dev::addItem(player(), id, 1);
        const Value args = Value::map({{"config_id", id}, {"num", 1}, {"target", item["use_effect"][0]}});
        EXPECT_EQ(dev::api::package_item_use(world(), player(), args).status, 0) << id;
    }
}

}  // namespace
