#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"
#include "app/rules/item_sorts.h"

namespace app::config {

namespace ITEM_SORT = rules::ITEM_SORT;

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
