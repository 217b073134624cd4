// The alliance's hall and what its buildings hold.
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/map/world_map.h"
#include "engine/ui/list.h"
#include "tests/alliance/hub.h"

using eng::Value;

namespace {

// Opening the hall loads the alliance's record and its back button drops it again; the two checks
// on getAllianceData() hold the page to both.
TEST_F(Hub, TheHallShowsWhoHoldsATitle) {
    client.open("alliance.main_scene");
    client.wait(0.5);
    EXPECT_EQ(client.text("alliance.main_scene/lb_name0"), "白露");
    EXPECT_EQ(client.text("alliance.main_scene/lb_name1"), "虚位以待");
    // A place without a holder shows its empty mark. The one with index 2 has a holder and must
    // not.
    EXPECT_TRUE(client.has("alliance.main_scene/empty1"));
    EXPECT_FALSE(client.has("alliance.main_scene/empty2"));
    EXPECT_FALSE(app::game_data->allianceData->getAllianceData().isNone());
    tap("alliance.main_scene/btn0");
    EXPECT_TRUE(client.isOpen("alliance.warehouse"));
    tap("alliance.warehouse/btn_win_close");
    tap("alliance.main_scene/btn_back");
    EXPECT_TRUE(app::game_data->allianceData->getAllianceData().isNone());
}

TEST_F(Hub, TheWarehouseFillsAndTellsWhoHasSpent) {
    // Shares its content with the world, so the set() calls below change the alliance's real
    // stores.
    Value owned = dev::allianceOf(world(), 1)["res"];
    // Settles the income due so far; otherwise it would come on top of the amounts set next.
    dev::receiveIncome(world(), 1);
    owned.set("coin", 100000);
    owned.set("food", 5000);
    owned.set("wood", 999990);
    // One full minute of 9000 an hour is 150, which turns 5000 food into 5150. The wood would pass
    // its limit of 1000000 and stops there.
    client.wait(61);
    dev::Player& member = player();
    member.status.set("nickname", "[b]青崖");
    // Of the two costs the alliance bears the 300 and the member himself the 50; the record lists
    // the first alone.
    const Value costs = Value::list({Value::list({12, 10, 300}), Value::list({1, 3, 50})});
    dev::recordSpending(world(), member, costs, "建造了", "界碑");
    client.open("alliance.warehouse");
    client.wait(0.5);
    EXPECT_EQ(client.text("alliance.warehouse/panel1/lb_num"), "10万");
    EXPECT_EQ(client.text("alliance.warehouse/panel2/lb_num"), "5150/100万");
    EXPECT_EQ(client.text("alliance.warehouse/panel2/lb_rate"), "+9000/小时");
    EXPECT_EQ(client.text("alliance.warehouse/panel3/lb_num"), "100万/100万") << "no more than fits in";
    EXPECT_EQ(client.text("alliance.warehouse/list_records/#0/lb_line"), "[b]青崖 建造了 界碑");
    const auto spent = client.widget("alliance.warehouse/list_records/#0/list_spent");
    EXPECT_EQ(std::dynamic_pointer_cast<eng::List>(spent)->count(), 1) << "not what the member paid himself";
    EXPECT_EQ(client.text("alliance.warehouse/list_records/#0/list_spent/#0/title"), "-300");
}

TEST_F(Hub, AMineOfTheAllianceBringsWhatItSays) {
    constexpr int BEFORE = 9000, OF_FLAG = 1800, OF_MINE = 2016;
    // Gives the block to alliance 1 before the warehouse opens. Flag and mine both add to the old
    // rate: 9000 + 1800 + 2016 = 12816.
    dev::changeBlock(world(), "16-13", Value::map({{"guild_id", 1}, {"status", 3}, {"is_linked", 1}}));
    client.open("alliance.warehouse");
    client.wait(0.5);
    EXPECT_EQ(client.text("alliance.warehouse/panel2/lb_rate"),
              "+" + std::to_string(BEFORE + OF_FLAG + OF_MINE) + "/小时");
}

TEST_F(Hub, MembersTakeTheirShareOfTheHolyLandHome) {
    client.wait(2);  // the push channel is open
    const double before = player().status["res"].num("food");
    client.open("alliance.mine");
    client.wait(0.5);
    const std::string stored = "alliance.mine/list_store/#0/title";
    EXPECT_EQ(client.text(stored), "4500");
    client.wait(61);
    EXPECT_EQ(client.text(stored), "4515") << "it grows while the screen is open";
    // Moves the server's clock without a wait on the client. At 15 a minute the hour brings 900
    // and the next wait another 15, so 4515 becomes 5430.
    client.server().skip(3600);
    client.wait(61);
    EXPECT_EQ(client.text(stored), "5430") << "also while the device slept";
    tap("alliance.mine/btn_receive");
    client.wait(1);
    EXPECT_EQ(client.text(stored), "0");
    EXPECT_GE(player().status["res"].num("food"), before + 4515);
    const double after = player().status["res"].num("food");
    tap("alliance.mine/btn_receive");
    client.wait(1);
    EXPECT_EQ(player().status["res"].num("food"), after) << "there is nothing to take";
}

TEST_F(Hub, WhatTheLandHasBroughtOutlastsIt) {
    // Opens the page anew at each call, so the second figure does not come from a page left open.
    const auto stored = [this] {
        client.open("alliance.mine");
        client.wait(0.5);
        return client.text("alliance.mine/list_store/#0/title");
    };
    const Value owned = dev::allianceOf(world(), 1)["res"];
    dev::receiveIncome(world(), 1);
    const double food = owned.num("food");
    EXPECT_EQ(stored(), "4500");
    client.server().skip(600);
    // Lost after ten minutes, and those still count: 10 times 150 go to the alliance's stores, and
    // 10 times 15 raise the member's share from 4500 to 4650.
    dev::loseStronghold(world(), "16-16");
    dev::receiveIncome(world(), 1);
    EXPECT_EQ(owned.num("food"), food + 1500);
    EXPECT_EQ(stored(), "4650");
}

TEST_F(Hub, TheHolyLandLeadsToItsPlaces) {
    dev::takeBlock(world(), "16-18");
    client.open("alliance.mine");
    client.wait(0.5);
    const std::string sections = "alliance.mine/list_sections/";
    // One of three places is taken, so the first row has a name to tap and the second has none.
    EXPECT_EQ(client.text(sections + "#0/lb_num"), "1/3");
    EXPECT_TRUE(client.has(sections + "#0/list_items/#0/btn_name"));
    EXPECT_FALSE(client.has(sections + "#0/list_items/#1/btn_name"));
    EXPECT_EQ(client.text(sections + "#1/list_items/#1/lb_status"), "燃烧中");
    EXPECT_EQ(client.text(sections + "#1/list_items/#1/lb_durability"), "耐久 99%");
    tap(sections + "#0/list_items/#0/btn_name");
    ASSERT_TRUE(client.isOpen("common.game_tips"));
    tap("common.game_tips/btn_confirm");
    EXPECT_TRUE(client.untilOpen("mine"));
}

TEST_F(Hub, HeldTemplesStandByLevelAndKind) {
    dev::takeTemple(world(), "18-46", 1);
    client.open("alliance.mine_god");
    client.wait(0.5);
    const std::string groups = "alliance.mine_god/list_groups/";
    // From the highest level down; within level 1 the 圣地 stands before the 关卡.
    const char* const headings[] = {"3级关卡", "2级圣地", "1级圣地", "1级关卡"};
    for (int group = 0; group < 4; ++group)
        EXPECT_EQ(client.text(groups + "#" + std::to_string(group) + "/heading/title"), headings[group]);
    EXPECT_EQ(client.text(groups + "#0/list_temples/#0/lb_status"), "开放争夺");
    EXPECT_EQ(client.text(groups + "#1/list_temples/#0/title"), "血之道院");
    EXPECT_NE(client.text(groups + "#1/list_temples/#0/lb_effect").find(" +5%"), std::string::npos);
}

}  // namespace
