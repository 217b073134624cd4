/*
 * Checks how the stores read lists of bonuses and goods. An effect is a list whose third entry is
 * its key, the fourth a race and the fifth the value; goods are type, id and amount. The results
 * also rest on rows of the config tables.
 */
#include "app/rules/effects.h"
#include "app/vo/alliance_data.h"
#include "app/vo/effect_data.h"
#include "app/vo/equip_data.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

using testing::ElementsAre;

using GoodsTest = PlayerState;

TEST_F(GoodsTest, AddsTheExclusiveBonusForTheRightRace) {
    // Character 30001 is of race 3; effect 47 counts points and 50 per cent.
    const Value bound = json(R"({"exclusive":1,"exclusive_country":3,"character_id":"30001"})");
    struct Case {
        std::string effect;
        Value piece;
        std::string text;
    };
    // A bonus needs exclusive to be set and a character whose race is the exclusive country. The
    // last three cases break this in different ways and keep the plain text. For effect 50 the
    // base 4 gives 1.5, shown in per cent like the base.
    for (const Case& one : {
             Case{"[11,1,47,0,10,-1]", {}, "+10"},
             Case{"[11,1,47,0,10,-1]", bound, "+10[color=#00FF00]+3[/color]"},
             Case{"[11,1,50,0,4,-1]", bound, "+4%[color=#00FF00]+1.5%[/color]"},
             Case{"[11,1,47,0,10,-1]",
                  json(R"({"exclusive":1,"exclusive_country":2,"character_id":"30001"})"), "+10"},
             Case{"[11,1,47,0,10,-1]", json(R"({"exclusive":1,"exclusive_country":0,"character_id":""})"),
                  "+10"},
             Case{"[11,1,47,0,10,-1]",
                  json(R"({"exclusive":0,"exclusive_country":3,"character_id":"30001"})"), "+10"},
         })
        EXPECT_EQ(game_data->equipData->getEquipAttrInfo(json(one.effect), one.piece).valueStr.source(),
                  one.text);

    // The results fit 30 per cent rounded up to the next half: 12 gives 3.6 and so 4, while 10
    // gives 3 and stays.
    for (auto [value, bonus] :
         {std::pair(1.0, 0.5), {2.0, 1.0}, {3.0, 1.0}, {4.0, 1.5}, {10.0, 3.0}, {12.0, 4.0}})
        EXPECT_EQ(rules::exclusiveBonus(value), bonus) << value;
}

TEST_F(GoodsTest, SumsBonusesByEffectAndRace) {
    const Value effects =
        json("[[11,1,47,0,5,-1],[11,1,47,0,-8,-1],[11,1,50,2,3,-1],[11,1,50,2,4,-1],[11,1,50,0,9,-1]]");
    // 5 - 8 would be -3, but the sum does not go below 0.
    EXPECT_EQ(game_data->effectData->getEffectAttrValue(effects, 47), 0);
    // The rows of 50 for race 2 give 3 + 4 = 7; the 9 for race 0 stays out. The effect returned is
    // that of the first pair with a row.
    auto team =
        game_data->effectData->getEffectAttrValueByTeamEffect(effects, json("[[13,0],[47,0],[50,2]]"));
    EXPECT_EQ(team.value, 7);
    EXPECT_EQ(team.effect.key(), 47);  // 13 has no row
}

TEST_F(GoodsTest, ShowsTheBonusesOfSomeOrigins) {
    game_data->player->updateBuffList(
        json("[[11,2,70,0,5,60,4],[11,2,70,0,5,60,5],[11,2,1,0,5,60,4],[11,2,58,0,5,60,11]]"));
    // An empty update leaves the list as it is. The origin, which is the last entry, does not
    // decide alone: 4 passes with key 70 but not with key 1.
    game_data->player->updateBuffList({});
    EXPECT_EQ(game_data->player->getTempBuffList(), json("[[11,2,70,0,5,60,4],[11,2,58,0,5,60,11]]"));
}

TEST_F(GoodsTest, FillsTheTabsOfTheAllianceShop) {
    using rules::Goods;
    auto items = [](const AllianceData::Section& section) {
        std::vector<Goods> items;
        for (const auto& entry : section) items.push_back(entry.item);
        return items;
    };
    const AllianceData& shop = *game_data->allianceData;
    auto sale = shop.get_data_shangdian(json("[[2,1204,7],[2,1201,3],[2,1503,1],[2,999999,1]]"));
    EXPECT_THAT(items(sale[0]), ElementsAre(Goods{2, 1201, 3}, Goods{2, 1204, 7}));
    EXPECT_THAT(items(sale[1]), ElementsAre(Goods{2, 1503, 1}));
    EXPECT_EQ(sale[0][1].cost, (Goods{1, 8, 10000}));

    game_data->player->updateItemData(json(R"({"171012":{"amount":4}})"));
    EXPECT_THAT(items(shop.get_data_huishou()[0]), ElementsAre(Goods{2, 171012, 4}));
}

TEST_F(GoodsTest, LendsACopyOfTheAlliance) {
    AllianceData& alliance = *game_data->allianceData;
    EXPECT_TRUE(alliance.getAllianceData().isNone());
    alliance.setAllianceData(json(R"({"guild_res":{"coin":5}})"));
    alliance.setAllianceDataByKey("guild_coin", 7);
    Value copy = alliance.getAllianceData();
    // This changes the inner map, so a shallow copy would let the 0 reach the store.
    Value(copy["guild_res"]).set("coin", 0);
    EXPECT_EQ(alliance.getAllianceData(), json(R"({"guild_res":{"coin":5},"guild_coin":7})"));
    alliance.cleanData();
    EXPECT_TRUE(alliance.getAllianceData().isNone());
}

}  // namespace
}  // namespace app
