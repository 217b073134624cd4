// The workshop, played through the client: making materials, putting them together and taking them apart.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/network_wrap.h"
#include "app/ui/equip/produce/stock.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "engine/ui/component.h"
#include "tools/drive/in_town.h"

using app::ui::equip::produce::Place;
using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

// Unlike a fixture that enters the town at once, this one leaves it to enter(), because the goods
// a test needs have to be there first.
class Workshop : public drive::InTown {
  protected:
    Workshop() : InTown({.below = "equip.produce/"}) {}

    // Signs in, gives the goods in the server's world, and only then enters the town and opens the
    // window, so that the window starts with them. The parameters choose its page, tab or item.
    void enter(const Value& params, std::initializer_list<std::pair<const char*, int>> given = {}) {
        client.signIn();
        dev::World& world = client.server().world();
        for (const auto& [item, count] : given)
            dev::give(world, *world.playerNamed("青崖"), dev::listOf(dev::Goods::Item, item, count));
        enterTown();
        client.open("equip.produce", params);
        client.wait(1);
    }
    std::string text(const std::string& path) { return client.text("equip.produce/" + path); }
    // Counts what the client believes the player has, not what the server holds.
    static std::int64_t items(const char* id) { return app::game_data->player->countItemForId(id); }
};

TEST_F(Workshop, MakesOneBatchAfterTheOther) {
    enter({});
    tap("list_produce/#0");
    tap("list_produce/#1");
    tap("list_produce/#2");
    EXPECT_EQ(text("slot1/title"), "赤铜矿");
    // The last digit is left open, since a few seconds pass during the taps: 00:02:50 to 00:02:59
    // all fit.
    EXPECT_TRUE(text("lb_time").starts_with("00:02:5")) << text("lb_time");

    tap("slot2");  // a waiting one goes at once
    // The third batch has moved up into the place of the second.
    EXPECT_EQ(text("slot2/title"), "素麻布");
    tap("slot1");  // what is being made is asked for
    client.tap("common.game_tips/btn_confirm");
    client.wait(0.5);
    EXPECT_EQ(text("slot1/title"), "素麻布");
    const Value& building = app::game_data->getBuildingDataById(17);
    EXPECT_EQ(building["material"_k]["seq"_k].size(), 1u) << "the town shows the same queue";
}

// Of four batches three must remain. The second tap comes 0.2 s after the first and meets the
// batch that moved up, so without care it would cancel that one too and leave two.
TEST_F(Workshop, ADoubleTapCancelsOneBatch) {
    enter({});
    for (int i = 0; i < 4; ++i) tap("list_produce/#0");
    tap("slot2", 0.2);
    tap("slot2");
    EXPECT_EQ(app::game_data->getBuildingDataById(17)["material"_k]["seq"_k].size(), 3u);
}

TEST_F(Workshop, ACancelledBatchIsGoneAlsoWhenTheAnswerWasLost) {
    enter({});
    tap("list_produce/#0");
    tap("list_produce/#1");
    // The cancelling reaches the server and only its answer is cut, so the client has to find out
    // by itself that the batch is gone.
    client.server().faults().add({.request = "material_delete", .kind = dev::Fault::Kind::Cut});
    tap("slot2");
    client.tap("common.game_tips/btn_cancel");
    client.wait(1);
    EXPECT_FALSE(client.has("equip.produce/slot2/cell"));
}

TEST_F(Workshop, ShowsWhatHasComeMeanwhile) {
    enter({});
    const std::string count = "list_produce/#0/cell/material_item_label_num";
    const double before = Value(text(count)).num();
    dev::World& world = client.server().world();
    dev::give(world, *world.playerNamed("青崖"), dev::listOf(dev::Goods::Item, 1601, 7));
    // The workshop asks for nothing here. The new goods come along with the answer to another
    // request, and the open list must still show them.
    app::sendRequest(app::NOBODY, std::make_shared<app::NetParams>("build_list"));
    client.wait(0.5);
    EXPECT_EQ(Value(text(count)).num(), before + 7);
}

TEST_F(Workshop, GoesOnWithTheNextBatchBeforeThePlayersEyes) {
    enter({});
    tap("list_produce/#0");
    tap("list_produce/#1");
    // The first batch takes a little under three minutes, so 175 s carry just past its end.
    client.wait(175);  // the player's privileges save some time
    EXPECT_EQ(text("slot1/title"), "青岩珠");
    // The next batch is already counting down, with 160 to 169 s left.
    EXPECT_TRUE(text("lb_time").starts_with("00:02:4")) << text("lb_time");
}

TEST_F(Workshop, AsksAgainForTheNextBatchAfterARefusal) {
    enter({});
    tap("list_produce/#0");
    tap("list_produce/#1");
    // The first request for the queue after the batch ends is refused. The wait is 15 s longer
    // than in the test above, which leaves time to ask again.
    client.server().faults().add({.request = "material_list", .kind = dev::Fault::Kind::Refuse});
    client.wait(190);
    EXPECT_EQ(text("slot1/title"), "青岩珠");
}

TEST_F(Workshop, KeepsTheTabOverAChangeOfPage) {
    // Opens the page for putting together on its second tab. The way back from page 3 must lead to
    // that tab and not to the first one.
    enter(Value::map({{"pageIndex", 2}, {"synthesizeIdx", 1}}), {{"1601", 1}, {"1801", 2}});
    const std::string group = text("list_stock/#0/title");
    tap("btn_page3");
    EXPECT_NE(text("list_stock/#0/title"), group) << "only materials can be taken apart";
    tap("btn_page2");
    EXPECT_EQ(text("list_stock/#0/title"), group);
}

// Four of an item make one of the next tier, so 9 become 5 and then 1. One is too few, and the
// third tap changes nothing.
TEST_F(Workshop, PutsFourTogetherAndOffersMore) {
    enter(Value::map({{"pageIndex", 2}, {"itemid", "1601"}}), {{"1601", 9}});
    const std::int64_t better = items("1602");
    tap("btn_combine");
    EXPECT_EQ(items("1602"), better + 1);
    EXPECT_EQ(items("1601"), 5);
    EXPECT_FALSE(client.has("equip.produce/offer")) << "one more is what the button does";
    tap("btn_combine");
    EXPECT_EQ(items("1601"), 1);
    tap("btn_combine");  // grey
    EXPECT_EQ(items("1601"), 1);
}

TEST_F(Workshop, TheItemStaysChosenWhenAnAnswerWasLost) {
    enter(Value::map({{"pageIndex", 2}, {"itemid", "1601"}}), {{"1601", 9}, {"1602", 9}});
    tap("list_stock/#0/items/#0");
    // The name of what would be made stands for the choice. It must be the same after the lost
    // answer, although the list may have been built anew.
    const std::string made = text("lb_target");
    client.server().faults().add({.request = "equipment_material_combine", .kind = dev::Fault::Kind::Cut});
    tap("btn_combine");
    client.tap("common.game_tips/btn_cancel");
    client.wait(1);
    EXPECT_EQ(text("lb_target"), made);
}

TEST_F(Workshop, TheHighestTierCantBePutTogether) {
    // Five would be enough for the four that are needed, so it is the tier alone that stops it.
    enter(Value::map({{"pageIndex", 2}, {"itemid", "1605"}}), {{"1605", 5}});
    tap("btn_combine");
    EXPECT_TRUE(client.has("equip.produce/lb_final"));
    EXPECT_FALSE(app::rootController->getRootWin(app::ui_const::Layer_INFO)->child("toast"))
        << "the server isn't asked";
}

TEST_F(Workshop, TakesApartForDew) {
    enter(Value::map({{"pageIndex", 3}, {"itemid", "1603"}}), {{"1603", 3}});
    const std::int64_t lower = items("1602"), dew = app::game_data->player->countForType(1, 6);
    // The wait of 4 s lets the taking apart play to its end before the counts are read.
    tap("btn_resolve", 4);
    EXPECT_EQ(items("1602"), lower + 4);
    EXPECT_EQ(app::game_data->player->countForType(1, 6), dew - 100);
    tap("offer/btn_1", 4);
    // The first step took one of three apart into four, for 100 dew. The offer takes the two that
    // are left: 4 + 2 × 4 = 12.
    EXPECT_EQ(items("1603"), 0);
    EXPECT_EQ(items("1602"), lower + 12);
    EXPECT_TRUE(client.has("equip.produce/material")) << "the next item is chosen";
}

TEST(Stock, AfterTheLastOfAnItemComesItsNeighbour) {
    using app::ui::equip::produce::Group;
    using app::ui::equip::produce::nextAfter;
    // The groups only need a recipe to point at, and its contents don't matter, so one empty
    // recipe serves for all entries.
    const app::config::MaterialLv recipe;
    const std::vector<Group> groups{{"a", {&recipe, &recipe}}, {"b", {}}, {"c", {&recipe}}};
    // A place is a group and an index in it. As long as the group has something left, its first
    // entry is chosen.
    EXPECT_EQ(nextAfter(groups, {0, 1}), (Place{0, 0}));
    EXPECT_EQ(nextAfter(groups, {0, 0}), (Place{0, 0}));
    EXPECT_EQ(nextAfter(groups, {1, 0}), (Place{0, 0})) << "the group before it first";
    // Only when no group before it has anything does the search go on to those after it.
    EXPECT_EQ(nextAfter({{"a", {}}, {"b", {&recipe}}}, {0, 0}), (Place{1, 0}));
    // With nothing left anywhere, the result is a place as it is by default.
    EXPECT_EQ(nextAfter({{"a", {}}}, {0, 0}), Place{});
}

}  // namespace
