/*
 * Checks how configuration tables are loaded, cached, translated and turned into typed records,
 * and how goods are read from their various notations. Most tests put a small JSON table into the
 * download folder, which hides the shipped one, and then read it through `getTableConfig` or
 * `config_tables`. A table that was read stays cached, so the order of download, first read and
 * cache clearing matters.
 */
#include "app/config_utils/build_lv.h"
#include "app/config_utils/currency.h"
#include "app/config_utils/fashion.h"
#include "app/config_utils/guide.h"
#include "app/config_utils/item.h"
#include "app/config_utils/skip.h"
#include "app/config_utils/task_type.h"
#include "app/config_utils/tech.h"
#include "tests/core/services.h"

namespace {

using namespace app;
using rules::Goods;

using Tables = CoreServices;

// Goes through the whole registry, so a newly registered table is covered without a change here.
// The typed records are listed by hand. The warnings are checked last because they arise while
// tables and records are being read.
TEST_F(Tables, EveryRegisteredTableAndRecordLoadsWithoutAWarning) {
    EXPECT_GT(game_config_field::names().size(), 100u);
    for (const std::string& name : game_config_field::names()) {
        const Table& table = getTableConfig(TableName(name));
        EXPECT_FALSE(table.empty()) << name;
        EXPECT_EQ(table.name(), name);
    }
    EXPECT_FALSE(config_tables->all<config::Item>().empty());
    EXPECT_FALSE(config_tables->all<config::Currency>().empty());
    EXPECT_FALSE(config_tables->all<config::Skip>().empty());
    EXPECT_FALSE(config_tables->all<config::BuildLv>().empty());
    EXPECT_FALSE(config_tables->all<config::Guide>().empty());
    EXPECT_FALSE(config_tables->all<config::TaskType>().empty());
    EXPECT_FALSE(config_tables->all<config::FashionDetail>().empty());
    EXPECT_FALSE(config_tables->all<config::FashionSuit>().empty());
    EXPECT_FALSE(config_tables->all<config::GuildTech>().empty());
    EXPECT_FALSE(config_tables->all<config::PersonalTech>().empty());
    EXPECT_THAT(warnings, testing::IsEmpty());
}

TEST_F(Tables, ARowIsReadByNameAndPositionAndItsKeyIsNoField) {
    const Table& items = getTableConfig("item");
    Row row = items["101"];
    EXPECT_EQ(row["name"_k].text(), "1000仙果");
    EXPECT_EQ(row[1].text(), "1000仙果");
    // The key column can't be read as a field, by name or in a clone; `key()` is the way to it.
    // Unknown names and positions past the end give an empty value instead of failing.
    EXPECT_EQ(row["item_id"_k], Value());
    EXPECT_EQ(row["no_such_field"_k], Value());
    EXPECT_EQ(row[99], Value());
    EXPECT_EQ(row.key(), Key("101"));
    EXPECT_FALSE(row.clone().has("item_id"_k));
    // A clone is a plain value with nested lists: this is the third element of the first effect.
    EXPECT_EQ(row.clone()["use_effect"_k][0][2].num(), 1000);

    EXPECT_FALSE(items[101]);  // 101 and "101" are two keys
    // A missing row can still be asked for fields, so a chained lookup needs no check in between.
    EXPECT_EQ(items["no such item"]["name"_k], Value());
    EXPECT_EQ(getTableConfig("effect")[6]["name"_k].text(), "修炼速度");
    EXPECT_EQ((*items.begin()).key(), Key("101"));
    // The same address shows that the table is cached and not read again.
    EXPECT_EQ(&getTableConfig("item"), &items);
}

TEST_F(Tables, AreReadAnewOnRequestWhileFormerRowsStay) {
    // Takes whichever key comes first in the shipped table, so the test does not depend on its
    // content.
    const Row former =
        getTableConfig("mine")[std::string(getTableConfig("mine").begin().operator*().key().toText())];
    const std::string text = former.text();
    download("config/mine.json",
             R"({"name": "mine", "key": "text", "fields": ["id", "name"], "rows": [["1", "新"]]})");
    // The shipped table is already cached, so the download shows only after the cache is cleared.
    // `former` must survive that, as callers may still hold rows of the old table.
    EXPECT_NE(getTableConfig("mine").size(), 1);
    config_tables->clearConfigCache();
    EXPECT_EQ(getTableConfig("mine").size(), 1);
    EXPECT_EQ(former.text(), text);
}

TEST_F(Tables, ABrokenTableIsEmptyWithAWarningUntilItCanBeRead) {
    download("config/mine.json", "{");
    EXPECT_TRUE(getTableConfig("mine").empty());
    EXPECT_TRUE(logged("[WARNING] 找不到配置文件:mine"));

    // No cache is cleared here: a table that failed to load is tried again at the next request. Of
    // the four rows two remain, as "1" occurs twice and the numeric key 3 does not fit a table
    // keyed by text.
    download("config/mine.json", R"({"name":"mine","key":"text","fields":["id","name","size"],
        "rows":[["1","old",7],["2","b"],["1","new",8],[3,"a number is no text"]]})");
    const Table& mine = getTableConfig("mine");
    EXPECT_EQ(mine.size(), 2u);
    EXPECT_EQ(mine["1"]["name"_k].text(), "new");  // the later row of a key holds
    EXPECT_EQ(mine["2"]["size"_k], Value());       // a row may end early
    EXPECT_EQ(warnings.size(), 1u);
}

// Both texts of the language table occur in the row, but only the name is replaced; an icon name
// has to stay a valid resource name. A text without an entry, as in row 20002, keeps its original.
TEST_F(Tables, TheLanguageTableTranslatesOnlyItsFields) {
    download("config/lg_CN.json", R"({"name":"lg_CN","key":"text","fields":["text","translation"],
        "rows":[["迷谷","Migu"],["character_img_icon_20001","no field of names"]]})");
    const Row npc = getTableConfig("npc")["20001"];
    EXPECT_EQ(npc["name"_k].text(), "Migu");
    EXPECT_EQ(npc["icon"_k].text(), "character_img_icon_20001");
    EXPECT_EQ(getTableConfig("npc")["20002"]["name"_k].text(), "明槐");
}

// The number 5 is no title, so the field keeps its empty default and a warning names it; the
// column "des", absent from the table, is reported too. "17-1,3-12" splits into the gates {17, 1}
// and {3, 12}, while "0" means no gate.
TEST_F(Tables, RecordsKeepTheirDefaultsWhereARowIsWrong) {
    download("config/skip.json", R"({"name":"skip","key":"text","fields":["id","title","icon","build_id"],
        "rows":[["1",5,"a","17-1,3-12"],["2","b",null,"0"]]})");
    const auto* first = config_tables->find<config::Skip>("1");
    ASSERT_TRUE(first);
    EXPECT_EQ(first->title, "");
    EXPECT_EQ(first->build_id, (std::vector<config::BuildGate>{{17, 1}, {3, 12}}));
    EXPECT_TRUE(config_tables->find<config::Skip>("2")->build_id.empty());
    EXPECT_EQ(config_tables->find<config::Skip>("3"), nullptr);
    EXPECT_THAT(warnings, testing::Contains(testing::HasSubstr("title")));
    EXPECT_THAT(warnings, testing::Contains(testing::HasSubstr("des")));
}

TEST(GoodsTest, AreReadFromAllTheirForms) {
    const Goods wood{1, 8, 100}, coin{12, 13, 200};
    EXPECT_EQ(Goods::read(Value::list({1, 8, 100})), wood);
    // Numbers may come as text, and what follows the third element is ignored.
    EXPECT_EQ(Goods::read(Value::list({"1", "8", "100", 0.5})), wood);
    EXPECT_EQ(Goods::read("[1,8,100]"), wood);
    EXPECT_EQ(Goods::read(wood.value()), wood);

    const std::vector<Goods> both{wood, coin};
    // A list is accepted with or without outer brackets. Entries that are no goods, like the 0
    // below, are skipped, and a single goods value counts as a list of one.
    EXPECT_EQ(rules::readGoodsList("[1,8,100],[12,13,200]"), both);
    EXPECT_EQ(rules::readGoodsList(R"([["1", "8", 100], [12, 13, 200]])"), both);
    EXPECT_EQ(rules::readGoodsList(Value::list({wood.value(), 0, coin.value()})), both);
    EXPECT_EQ(rules::readGoodsList(wood.value()), std::vector{wood});

    // None of these is an error: a single read gives no goods and a list read gives an empty list.
    for (const Value& nothing :
         {Value(), Value(""), Value("[]"), Value(5), Value::list(), Value::list({0})}) {
        EXPECT_FALSE(Goods::read(nothing));
        EXPECT_TRUE(rules::readGoodsList(nothing).empty());
    }
}

}  // namespace
