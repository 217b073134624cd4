#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// Values of Item::item_sort that screens treat specially.
namespace ITEM_SORT {
inline constexpr int CURRENCY_RANDOM = 7;
inline constexpr int CURRENCY_CUSTOM = 8;
inline constexpr int SPEEDUP_BOX = 13;
inline constexpr int BUFF = 15;
inline constexpr int EQUIP_MAT = 16;
inline constexpr int EQUIP_DRAW = 17;
inline constexpr int EQUIP_DRAW_CHIP = 18;
inline constexpr int EQUIP_MAT_CUSTOM_BOX = 19;
inline constexpr int EQUIP_DRAW_CHIP_CUSTOM_BOX = 21;
}  // namespace ITEM_SORT

struct Item {
    static constexpr TableName TABLE = "item";

    std::string id;
    std::string name;
    std::string gacha_name;  // the short one
    std::string story;
    int quality = 1;
    std::string icon;
    std::vector<int> source;  // rows of "skip" that lead to it
    int button_sort = 0;  // 0: no use button, 1: "use" with a count, above: a button with a title of its own
    int item_sort = 0;
    eng::Value use_effect;    // what using it gives: goods, or effects that begin with 8 or 11
    bool is_show = true;      // listed in the bag
    std::string loot_detail;  // the row of "skip" that the use button follows, or empty

    void read(const RecordReader& field) {
        id = field.key();
        field("name", name);
        field("gacha_name", gacha_name);
        field("story", story);
        field("quality", quality);
        field("icon", icon);
        field("source", source);
        field("button_sort", button_sort);
        field("item_sort", item_sort);
        field("use_effect", use_effect);
        field("is_show", is_show);
        field("loot_detail", loot_detail);
    }
};

}  // namespace app::config
