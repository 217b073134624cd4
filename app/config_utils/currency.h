#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

struct Currency {
    static constexpr TableName TABLE = "currency";

    std::string id;
    std::string name_server;  // of the player's amount in "res" of the user status; empty: it isn't there
    std::string name;
    std::vector<int> from_sort;  // sorts of the items that give it; 0 stands for none
    std::string story;
    std::string icon;
    std::string bigicon;
    int quality = 1;

    void read(const RecordReader& field) {
        id = field.key();
        field("name_server", name_server);
        field("name", name);
        field("from_sort", from_sort);
        field("story", story);
        field("icon", icon);
        field("bigicon", bigicon);
        field("quality", quality);
    }
};

}  // namespace app::config
