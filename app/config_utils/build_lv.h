#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// A building kind and a level that it must have, written "11-2".
struct BuildGate {
    int kind = 0;
    int level = 0;

    // With commas between them; "0" and "" are no gate.
    static std::vector<BuildGate> readList(std::string_view text);
    std::string key() const { return std::to_string(kind) + "-" + std::to_string(level); }
    bool operator==(const BuildGate&) const = default;
};

// A level of a building kind. The way from level 3 to 4 costs what stands in row 3 and needs the buildings of
// row 4.
struct BuildLv {
    static constexpr TableName TABLE = "build_lv";

    std::string id;  // "1-3"
    int bid = 0;     // the kind
    int level = 0;
    std::string name;
    std::string story;
    std::string des;
    eng::Value effect;  // readers also take an effect by its place
    int combat = 0;
    std::vector<BuildGate> build_id;
    std::vector<rules::Goods> need_item;
    int need_time = 0;  // seconds

    void read(const RecordReader& field);
};

}  // namespace app::config
