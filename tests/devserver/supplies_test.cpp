// Using and combining items.
#include <gtest/gtest.h>

#include "devserver/world/goods/goods.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/players/status.h"
#include "tests/devserver/client.h"

namespace {

// Runs a server with one new player, who owns two of each item listed. Tests use them through
// calls and read the results from the world itself.
struct Supplies : testing::Test, Play {
    Supplies() {
        Value goods = Value::list();
        // Goods are lists of type, id and count; type 2 is an item, and type 1, which rewards use,
        // a currency.
        for (const char* item : {"101", "701", "801", "2201", "1501", "2801", "181011"})
            goods.push(Value::list({2, item, 2}));
        dev::give(server.world(), player, goods);
    }
    Value use(const char* item, std::int64_t num, const Value& target = {}) {
        return call("package_item_use", Value::map({{"config_id", item}, {"num", num}, {"target", target}}),
                    token);
    }
    double owned(int type, int id) { return dev::owned(server.world(), player, Value::list({type, id, 0})); }

    // Has to come before `player`, which is looked up by it. Both are set before the constructor's
    // body hands out the items.
    std::string token = enter("new");
    dev::Player& player = *dev::playerOfSession(server.world(), token);
};

TEST_F(Supplies, ItemsGiveWhatTheyHoldAndAreGone) {
    const double food = owned(1, 3);
    // Each 101 holds 1000 of currency 3, so two give 2000, and as two were owned none is left.
    EXPECT_EQ(use("101", 2)["data"]["reward"], Value::list({Value::list({1, 3, 2000})}));
    EXPECT_EQ(owned(1, 3), food + 2000);
    EXPECT_EQ(owned(2, 101), 0);
    EXPECT_EQ(use("701", 2)["status"].num(), 0);
    EXPECT_EQ(use("2201", 1)["data"]["reward"].size(), 6);
    EXPECT_EQ(use("801", 2, Value::list({2, 202, 1}))["data"]["reward"],
              Value::list({Value::list({2, 202, 2})}));
}

TEST_F(Supplies, WhatCannotBeUsedStays) {
    struct Case {
        const char* item;
        std::int64_t num;
        Value target;
    };
    // Three are more than the two owned, and zero or less is no count. Item 801 needs a target,
    // and 107 is not one it accepts, while 202 is in the test above.
    const Case cases[] = {{"101", 3, {}}, {"101", 0, {}},  {"101", -1, {}},
                          {"801", 1, {}}, {"2801", 1, {}}, {"801", 1, Value::list({2, 107, 1})},
                          {"0", 1, {}}};
    // Cloned, as the player's own value would change along and always be equal to itself.
    const Value before = player.packages.clone();
    for (const Case& each : cases)
        EXPECT_NE(use(each.item, each.num, each.target)["status"].num(), 0) << each.item;
    EXPECT_EQ(player.packages, before);
}

TEST_F(Supplies, NobodyCanMeanSuchACount) {
    Value(player.status["vip"]).set("level", 6);
    dev::give(server.world(), player, dev::crystal(1000));
    const auto order = [&](const char* api, const char* id, const Value& num) {
        return call(api, Value::map({{"config_id", id}, {"num", num}}), token).integer("status");
    };
    // The same order with a count of 1 has to work first; otherwise the refusals below could have
    // another cause than the count.
    ASSERT_EQ(order("buy_vip_goods", "2", 1), 0);
    const Value bag = player.packages.clone(), purse = player.status["res"].clone();
    // Besides zero, negative, broken and worded counts there is the largest integer, with which a
    // price or a reward multiplied by the count would overflow.
    for (const Value& num :
         {Value(0), Value(-1), Value(1.5), Value("many"), Value(std::numeric_limits<std::int64_t>::max())}) {
        EXPECT_NE(order("buy_vip_goods", "2", num), 0) << num.text();
        EXPECT_NE(order("package_item_use_to_final", "101", num), 0) << num.text();
    }
    EXPECT_EQ(player.packages, bag);
    EXPECT_EQ(player.status["res"], purse);
}

TEST_F(Supplies, StaminaIsDearerUntilMidnightHere) {
    const auto price = [&] { return call("get_power_items", {}, token)["data"].num("3203"); };
    const auto skipToMidnight = [&] {
        server.skip(static_cast<double>(dev::nextDay(server.world().second())) - server.world().now());
        frame();
    };
    skipToMidnight();
    dev::give(server.world(), player, dev::listOf(dev::Goods::Currency, 7, 1000));
    const double first = price();
    call("package_buy_from_normalshop_to_final", Value::map({{"config_id", "3203"}, {"num", 1}}), token);
    EXPECT_EQ(price(), 2 * first);
    // Starts at midnight here and stops 60 seconds before the next one. The dearer price has to
    // last until then and fall only with the skip that follows.
    server.skip(app::rules::DAY - 60.0);  // past midnight in UTC
    EXPECT_EQ(price(), 2 * first);
    skipToMidnight();
    EXPECT_EQ(price(), first);
}

TEST_F(Supplies, ABonusLastsAsLongAsItSays) {
    EXPECT_EQ(use("1501", 1)["data"]["buff_list"].size(), 1);
    // One item lasts 28800 seconds, and the second, used at 28700, moves the end to 57600. At
    // 28900 the bonus is still there, which it would not be with one item; at 57700 it is gone.
    server.skip(28700);
    EXPECT_EQ(use("1501", 1)["data"]["buff_list"].size(), 1) << "the same one lasts longer";
    server.skip(200);
    frame();
    EXPECT_EQ(player.buffs.size(), 1);
    server.skip(28800);
    frame();
    EXPECT_EQ(player.buffs.size(), 0);
}

}  // namespace
