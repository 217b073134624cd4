#pragma once

#include "app/config_utils/build_lv.h"

namespace app::config {

// A go-to link: a place where something can be had.
struct Skip {
    static constexpr TableName TABLE = "skip";

    std::string id;
    std::string title;
    std::string des;
    std::string icon;
    std::vector<BuildGate> build_id;  // open once the player has that building

    void read(const RecordReader& field) {
        std::string gates;
        id = field.key();
        field("title", title);
        field("des", des);
        field("icon", icon);
        field("build_id", gates);
        build_id = BuildGate::readList(gates);
    }
};

}  // namespace app::config
