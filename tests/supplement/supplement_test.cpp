// What is short, and how the player gets it, played through the client.
#include <gmock/gmock.h>

#include "app/rules/currencies.h"
#include "app/services/network_wrap.h"
#include "app/ui/supplement.h"
#include "app/ui/supplement/yield.h"
#include "app/ui/supplement_tips/supplement_tips.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using app::rules::Goods;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using app::rules::FOOD, app::rules::WOOD, app::rules::CRYSTAL;

// Goods are given in the server's world, while the counts come from what the client knows, so a
// check also covers the way from one to the other.
class Supplement : public drive::InTown {
  protected:
    // With further goods in the bag.
    void enter(std::initializer_list<Goods> given = {}) {
        client.signIn();
        dev::World& world = client.server().world();
        Value goods = Value::list();
        for (const Goods& each : given) goods.push(each.value());
        dev::give(world, *world.playerNamed("青崖"), goods);
        client.signIn();  // again, with these
        client.open("mainscene");
        client.wait(1);
    }
    // Kind 1 is a currency and kind 2 an item, here as in the triples of kind, id and amount that
    // the tests pass on.
    static std::int64_t owned(int currency) { return app::game_data->player->countForType(1, currency); }
    static std::int64_t items(const char* id) { return app::game_data->player->countItemForId(id); }
    int rows() {
        return std::dynamic_pointer_cast<eng::List>(client.widget("supplement/list_materials"))->count();
    }
    void tap(const std::string& path) {
        client.wait(0.3);
        client.tap("supplement/" + path);
        client.wait(0.3);
    }
    // The ASSERT ends this helper alone and not the test that called it, so the checks after the
    // call still run.
    void answer(const char* button) {
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(0.5);
        client.tap(std::string("common.game_tips/") + button);
        client.wait(0.5);
    }
};

TEST_F(Supplement, UsesItemsUntilThereIsEnough) {
    enter();
    int closed = 0;
    const std::int64_t food = owned(FOOD), packs = items("102");
    // The amount is what the player should have in the end, not what is to be added. One pack
    // gives 10000, so after the first use 25000 are missing and three packs cover that: x3, in all
    // 40000 for four packs.
    app::openSupplement({{1, FOOD, food + 35000}}, [&] { ++closed; });
    client.step(2);
    tap("list_materials/#0/btn_use");
    EXPECT_EQ(owned(FOOD), food + 10000);
    EXPECT_EQ(client.text("supplement/quickSupplement/btn_1"), "x3");
    EXPECT_FALSE(client.has("supplement/quickSupplement/btn_2"));

    tap("quickSupplement/btn_1");
    EXPECT_EQ(owned(FOOD), food + 40000);
    EXPECT_EQ(items("102"), packs - 4);
    EXPECT_FALSE(client.has("supplement/quickSupplement")) << "there is enough";
    EXPECT_EQ(client.text("supplement/list_materials/#0/lbl_material_have_num"), "拥有 42");

    // The callback waits for the window to close; having enough does not call it.
    EXPECT_EQ(closed, 0);
    tap("btn_win_close");
    EXPECT_FALSE(client.isOpen("supplement"));
    EXPECT_EQ(closed, 1);
}

TEST_F(Supplement, OffersMoreOfTheSameItemWhenNewOnesMoveItsRow) {
    enter();
    const std::int64_t food = owned(FOOD);
    app::openSupplement({{1, FOOD, food + 35000}});
    client.step(2);
    tap("list_materials/#0/btn_use");
    // The 60 new items take over row 0, the row just used. The quick offer must stay with the item
    // and not with the row, so none of the 60 is spent and food still ends at 10000 + 30000.
    dev::give(world(), *world().playerNamed("青崖"), dev::listOf(dev::Goods::Item, "101", 60));
    app::network_wrap->catchUp();
    client.wait(0.5);
    EXPECT_EQ(client.text("supplement/list_materials/#0/lbl_material_have_num"), "拥有 60");
    tap("quickSupplement/btn_1");
    EXPECT_EQ(items("101"), 60);
    EXPECT_EQ(owned(FOOD), food + 40000);
}

TEST_F(Supplement, ABoxOfChoicesGivesWhatItsTabIsAbout) {
    enter({{2, 801, 1}});
    const std::int64_t food = owned(FOOD), wood = owned(WOOD);
    // With no needs given the window still has its tabs, food first and wood second. The box is
    // listed in both, and the tab it is opened on decides what it gives.
    app::openSupplement({});
    client.step(2);
    const int rowsOfFood = rows();
    tap("list_material_type/#1");
    EXPECT_EQ(client.text("supplement/list_materials/#1/lbl_material_story"), "使用后获得1万灵木。");
    tap("list_materials/#1/btn_use");
    EXPECT_EQ(owned(WOOD), wood + 10000);
    EXPECT_EQ(owned(FOOD), food);
    tap("list_material_type/#0");
    EXPECT_EQ(rows(), rowsOfFood - 1) << "the box is gone from every tab";
}

TEST_F(Supplement, BuysForCrystalOnlyWhenThePlayerSaysSo) {
    enter();
    const std::int64_t food = owned(FOOD), crystal = owned(CRYSTAL);
    app::openSupplement({{1, FOOD, -1}, {2, 2902, 5}});
    client.step(2);
    // Cancel goes first: the check at the head of the second round then shows that it cost
    // nothing.
    for (const char* button : {"btn_cancel", "btn_confirm"}) {
        EXPECT_EQ(owned(CRYSTAL), crystal);
        tap("list_materials/#1/btn_buy_and_use");
        answer(button);
    }
    EXPECT_EQ(owned(FOOD), food + 10000);
    EXPECT_EQ(owned(CRYSTAL), crystal - 25);
    EXPECT_FALSE(client.has("supplement/quickSupplement"));

    tap("list_material_type/#1");
    const std::int64_t books = items("2902");
    tap("list_materials/#0/btn_buy_and_use");
    answer("btn_confirm");
    EXPECT_EQ(items("2902"), books + 1);
    tap("list_materials/#0/btn_buy_and_use");
    EXPECT_FALSE(client.isOpen("common.game_tips")) << "there was crystal for one only";
}

TEST_F(Supplement, StaminaGetsDearerAndTheDailyDrinkRunsOut) {
    enter();
    app::openSupplement({{1, 2, 120}});
    ASSERT_TRUE(client.untilOpen("supplement"));
    const std::int64_t stamina = app::game_data->getUserStatusByKey("res"_k, "power"_k).integer();
    // The free drink is in row 0 and moves to the end once taken, so the row that sells for
    // crystal goes up from 2 to 1, and back to 2 when a new day restores the drink.
    tap("list_materials/#0/btn_get");
    EXPECT_EQ(app::game_data->getUserStatusByKey("res"_k, "power"_k).integer(), stamina + 50);
    EXPECT_EQ(rows(), 3) << "its row stays, last";
    EXPECT_EQ(client.text("supplement/list_materials/#2/lbl_material_remain_cnt"), "今日 0/1");

    EXPECT_EQ(client.text("supplement/list_materials/#1/btn_buy_and_use/pfb_cost/title"), "100");
    tap("list_materials/#1/btn_buy_and_use");
    answer("btn_confirm");
    EXPECT_EQ(client.text("supplement/list_materials/#1/btn_buy_and_use/pfb_cost/title"), "200");

    // One day on the server's clock, which also sets the doubled price back from 200 to 100.
    client.server().skip(86400);
    client.wait(3);
    EXPECT_TRUE(client.has("supplement/list_materials/#0/btn_get")) << "a new day has begun";
    EXPECT_EQ(client.text("supplement/list_materials/#2/btn_buy_and_use/pfb_cost/title"), "100");
}

TEST_F(Supplement, WhoOpensItAgainOnItsCloseKeepsTheNewOne) {
    enter();
    // The callback opens a second window while the first is closing, and the closing must not take
    // the new one along. The progress bar is the mark of the second window, which asks for 5 wood
    // where the first asked for -1.
    app::openSupplement({{1, FOOD, -1}}, [] { app::openSupplement({{1, WOOD, 5}}); });
    client.step(2);
    tap("btn_win_close");
    EXPECT_TRUE(client.isOpen("supplement"));
    EXPECT_TRUE(client.has("supplement/loader_progress"));
}

TEST_F(Supplement, AnItemThatNobodySellsClosesItAtOnce) {
    enter();
    bool closed = false;
    // A window that closes by itself still has to call the callback, and exactly one report has to
    // name the item.
    app::openSupplement({{2, 1601, 5}}, [&] { closed = true; });
    client.step(2);
    EXPECT_FALSE(client.isOpen("supplement"));
    EXPECT_TRUE(closed);
    EXPECT_THAT(client.takeReports(), ElementsAre(HasSubstr("1601")));
}

TEST_F(Supplement, TellsWhatIsShortUntilNothingIs) {
    enter();
    int back = 0;
    const std::int64_t food = owned(FOOD);
    // Of the 100 wood nothing is short, so one row is left, and it shows the gap of 15000 and not
    // the target.
    app::openSupplementTips({{1, FOOD, food + 15000}, {1, WOOD, 100}}, [&] { ++back; });
    client.wait(0.5);
    EXPECT_EQ(std::dynamic_pointer_cast<eng::List>(client.widget("supplement_tips/list_1"))->count(), 1);
    EXPECT_EQ(client.text("supplement_tips/list_1/#0"), "15000");
    client.tap("supplement_tips/btn_main");
    ASSERT_TRUE(client.untilOpen("supplement"));
    tap("list_materials/#0/btn_use");
    EXPECT_EQ(client.text("supplement_tips/list_1/#0"), "5000");
    // The second pack makes it 20000 against a gap of 15000, and the tips close by themselves.
    // Their callback still waits until the supplement window is closed as well.
    tap("list_materials/#0/btn_use");
    EXPECT_FALSE(client.isOpen("supplement_tips"));
    EXPECT_EQ(back, 0);
    tap("btn_win_close");
    EXPECT_EQ(back, 1);
}

// --- where an item comes from

TEST_F(Supplement, ADrawingIsCombinedFromChipsThatABoxHolds) {
    constexpr int drawing = 171011, chip = 181011, box = 2101;
    // One chip short of the 30 that a drawing takes, and the box holds it. The first press leads
    // to the sources of the chip, the second opens the box and leads back, the third combines the
    // chips.
    enter({{2, chip, 29}, {2, box, 1}});
    client.open("supplement_skip", Value::map({{"itemid", drawing}, {"needNum", 1}}));
    client.wait(0.5);
    auto press = [&](const std::string& row) {
        client.tap("supplement_skip/list_materials/" + row + "/btn_use");
        client.wait(0.5);
    };
    EXPECT_EQ(client.text("supplement_skip/list_materials/#0/lbNum"), "拥有：29/30");
    press("#0");  // a chip is missing: it leads to those
    EXPECT_EQ(client.text("supplement_skip/loader_progress"), "29/30");
    press("#0");
    EXPECT_EQ(client.text("supplement_skip/list_materials/#0/lbNum"), "拥有：30/30");
    EXPECT_THAT(client.text("supplement_skip/list_materials/#1"), testing::StartsWith("神秘商店"));
    press("#0");
    EXPECT_EQ(client.text("supplement_skip/loader_progress"), "1/1");
    EXPECT_EQ(items("181011"), 0);
}

TEST(QuickUse, OffersWhatCoversTheNeedOrAHandful) {
    using app::ui::supplement::quickUse;
    struct Case {
        std::int64_t owned, yield;
        std::optional<std::int64_t> missing;
        std::vector<std::int64_t> offers;
    };
    // With no missing amount given: all that is owned, and the largest of 50, 10 and 5 below that.
    // Otherwise the missing amount over the yield, rounded up and at most what is owned: 3001 /
    // 1000 gives 4, and 2 owned cut 3 down to 2. A single item, a yield of 0 or nothing missing
    // gives no offer.
    const Case cases[] = {
        {51, 0, {}, {51, 50}}, {50, 0, {}, {50, 10}}, {11, 0, {}, {11, 10}}, {10, 0, {}, {10, 5}},
        {6, 0, {}, {6, 5}},    {5, 0, {}, {5}},       {1, 0, {}, {}},        {2, 1000, 3000, {2}},
        {5, 1000, 3000, {3}},  {5, 1000, 3001, {4}},  {5, 1000, 1000, {}},   {5, 1000, -7000, {}},
        {5, 0, 3000, {}},
    };
    for (const Case& each : cases)
        EXPECT_EQ(quickUse(each.owned, each.yield, each.missing), each.offers)
            << each.owned << " owned, " << each.missing.value_or(-1) << " missing";
}

}  // namespace
