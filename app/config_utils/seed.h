#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// What can be sown on the homestead's plots.
struct ProduceSeed {
    static constexpr TableName TABLE = "produce_seed";

    std::string id;
    std::string name;
    std::string icon;
    int sort = 1;  // the tab of the seed bag
    int quality = 1;
    int grow_time = 0;  // seconds
    int yield = 0;      // of the first farm currency
    int build_lv = 1;   // that one of the plots must have

    void read(const RecordReader& field) {
        id = field.key();
        field("name", name);
        field("icon", icon);
        field("sort", sort);
        field("quality", quality);
        field("grow_time", grow_time);
        field("yield", yield);
        field("build_lv", build_lv);
    }
};

}  // namespace app::config
