/*
 * Finds the design-table row behind a goods reference and draws from it what a screen shows.
 * getConfigBySort picks the table by type; getItemCfg picks the row and evens out the different
 * column names of the tables. A type without a table and an id without a row both give an empty
 * GoodsInfo, which tests false.
 */
#include "app/config_utils/goods_info.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"

namespace app {

namespace {

using namespace rules::GOODS_TYPE;

constexpr int AVATAR_FRAME_QUALITY = 5;

std::string textOf(Row row, Key field, Key otherwise) {
    // Only a field with no value falls back to the other; an empty text is kept as it is.
    const Value& text = row[field];
    return text.isNone() ? row[otherwise].text() : text.text();
}

}  // namespace

const Table* getConfigBySort(int type) {
    switch (type) {
        // Both sorts of currency share one table, so their ids must not clash there.
        case TYPE_CURRENCY:
        case TYPE_GUILD_CURRENCY:
            return &getTableConfig("currency");
        case TYPE_ITEM:
            return &getTableConfig("item");
        case TYPE_EQUIP:
            return &getTableConfig("equip");
        case TYPE_CARD:
            return &getTableConfig("character_detail");
        case TYPE_FASHION:
            return &getTableConfig("fashion_detail");
        case TYPE_AVATAR_FRAME:
            return &getTableConfig("player_icon_frame");
        case TYPE_RUNES:
            return &getTableConfig("temple_runes");
        case TYPE_GUILD_TECH:
            return &getTableConfig("guild_tech");
        default:
            return nullptr;
    }
}

GoodsInfo getItemCfg(const rules::Goods& goods) {
    const Table* table = getConfigBySort(goods.type);
    if (!table) return {};
    // Frames are a plain list, counted by number.
    Row row = goods.type == TYPE_AVATAR_FRAME ? (*table)[static_cast<int>(goods.id)] : (*table)[goods.key()];
    if (!row) {
        // Only equipment and cards are logged when their row is missing; other types come back
        // empty without a word.
        if (goods.type == TYPE_EQUIP) log::error("TYPE_EQUIP: cid::%s not found ", {goods.id});
        if (goods.type == TYPE_CARD) log::error("TYPE_CARD: cid::%s not found", {goods.id});
        return {};
    }
    // "des" and "icon" stand in where a table has no "story" or "small_img". Frames get the fixed
    // grade, whatever their row holds.
    return {.row = row,
            .name = row["name"_k].text(),
            .story = textOf(row, "story"_k, "des"_k),
            .icon = textOf(row, "small_img"_k, "icon"_k),
            .quality = goods.type == TYPE_AVATAR_FRAME ? AVATAR_FRAME_QUALITY
                                                       : static_cast<int>(row["quality"_k].integer())};
}

}  // namespace app
