#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// What the workshop does with an item: materials come in families of five tiers, and chips make a drawing.
struct MaterialLv {
    static constexpr TableName TABLE = "material_lv";

    std::string id;           // of the item
    std::vector<int> target;  // the item that some of it become, or 0, and how many that takes
    eng::Value number;        // what one of it falls into, as goods; the first entry counts
    int time = 0;             // seconds to produce a batch; 0: it can't be produced
    int coin_number = 0;      // what taking one apart costs, in dew
    int group = 0;            // the family

    int made() const { return target.empty() ? 0 : target[0]; }
    int takes() const { return target.size() < 2 ? 0 : target[1]; }
    rules::Goods parts() const { return rules::Goods::read(number[0]); }  // nothing: it can't be taken apart

    void read(const RecordReader& field) {
        id = field.key();
        field("target", target);
        field("number", number);
        field("time", time);
        field("coin_number", coin_number);
        field("group", group);
    }
};

}  // namespace app::config
