// Stores that no screen uses yet: one look at each group.
#include "app/vo/email_data.h"
#include "app/vo/fashion_data.h"
#include "app/vo/limit_gift_data.h"
#include "app/vo/official_power_reminders_data.h"
#include "app/vo/temple_data.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

using testing::ElementsAre;

using UnusedStoresTest = PlayerState;

TEST_F(UnusedStoresTest, MailsFallIntoTheirCategories) {
    EmailData mails;
    // body_j is a text that itself holds JSON, and comes out parsed as body. The list is given
    // under 0, yet the mails are filed by their own category.
    mails.setCatList(
        0, json(R"([{"eid":"a","category":1,"body_j":"{\"text\":\"hi\"}"},{"eid":"b","category":4}])"));
    EXPECT_EQ(mails.getCatList(1)[0]["body"], json(R"({"text":"hi"})"));
    mails.del("a");
    mails.del("no such mail");
    EXPECT_TRUE(mails.getCatList(1).empty());
    EXPECT_EQ(mails.getCatList(4).size(), 1u);
}

TEST_F(UnusedStoresTest, TemplesTellWhoseTheyAre) {
    // The player's guild is given first, as _status is measured against it: 1 for a temple without
    // a guild, 3 for the player's own and 4 for another's.
    game_data->setUserStatus(json(R"({"guild_id":3})"));
    game_data->templeData->setTempleList(
        json(R"({"area":2,"list":[{"tid":"t1","guild_id":0},{"tid":"t2","guild_id":3},
        {"tid":"t3","guild_id":4,"guild_name":"Jade","guild_short_name":"JD"}]})"));
    const Value& temples = game_data->templeData->getAreaInfo(2);
    EXPECT_EQ(temples["t1"].num("_status"), 1);
    EXPECT_EQ(temples["t2"].num("_status"), 3);
    EXPECT_EQ(temples["t3"].num("_status"), 4);
    EXPECT_THAT(temples["t3"]["_owner"].text("name"), testing::HasSubstr("Jade"));
}

TEST_F(UnusedStoresTest, CostumesMakeASuitWhenAllOfItIsWorn) {
    FashionData costumes;
    costumes.updateByFashionIndex(json(R"({"dress_action":2,
        "dressed":{"1":"a","2":"b","3":"c","4":"d","5":"e"},
        "fashions":{"a":{"c_id":100101},"b":{"c_id":100102},"c":{"c_id":100103},"d":{"c_id":100104},
                    "e":{"c_id":100105},"f":{"c_id":100201}}})"));
    // The five worn pieces share the digits 1001 before their last two, which makes that the suit;
    // 100201 is owned but not worn. Without e the suit is broken and the piece is no longer owned.
    EXPECT_EQ(costumes.getDressSuitActionId(), "1001");
    EXPECT_EQ(costumes.getShopFashionStatus(100101), FashionData::WORN);
    EXPECT_EQ(costumes.getShopFashionStatus(100201), FashionData::OWNED);
    costumes.removeFashionByIds(json(R"(["e"])"));
    EXPECT_EQ(costumes.isDressedSuit(), "");
    EXPECT_FALSE(costumes.hasFashion(100105));
}

TEST_F(UnusedStoresTest, GiftsPopUpOnceEach) {
    LimitGiftData gifts;
    gifts.setLimitGifts(json(R"({"7":{"end_time":5}})"));
    EXPECT_THAT(screens->take(), testing::IsEmpty());
    // Gift 7 is known already, so just 8 is new and one message goes out. They then pop with the
    // newest first, 7 a single time although it was sent twice.
    gifts.addGifts(json(R"({"7":{"end_time":5},"8":{"end_time":6}})"));
    EXPECT_EQ(screens->take().size(), 1u);
    EXPECT_EQ(gifts.getShowConfigs().back().id, 2102);
    EXPECT_EQ(gifts.popFromShowStack()->id, "8");
    EXPECT_EQ(gifts.popFromShowStack()->id, "7");
    EXPECT_FALSE(gifts.popFromShowStack());
}

TEST_F(UnusedStoresTest, PenaltiesAreGroupedByKind) {
    game_data->updateRemindersData(
        json(R"([{"type":8,"from_name":"Li","expire":5},{"type":4,"expire":7},{"type":5},
        {"type":8,"from_name":"Mo","expire":9}])"));
    const Value& kinds = game_data->remindersData->getReminderData();
    // This has to be an assertion, as the second kind is read next. It gathers both entries of
    // type 8 and shows the 9 of the later one as its expire, not the 5.
    ASSERT_EQ(kinds.size(), 2u);
    EXPECT_EQ(kinds[1].num("id"), 3);
    EXPECT_EQ(kinds[1].num("expire"), 9);
    EXPECT_THAT(kinds[1]["data"][1].text("content"), testing::HasSubstr("Mo"));
}

TEST_F(UnusedStoresTest, GemsWithoutACountAreGone) {
    game_data->player->setGemsData(5, 3);
    // The second argument is added to the count, and the key is the same as a number or as text: 3
    // - 1 = 2, then 2 - 2 = 0 takes the entry away.
    game_data->player->setGemsData("5", -1);
    EXPECT_EQ(game_data->player->getGemsCountByKey(5), 2);
    game_data->player->setGemsData(5, -2);
    EXPECT_TRUE(game_data->player->getGemsData().empty());
}

}  // namespace
}  // namespace app
