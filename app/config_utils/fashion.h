#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// A piece of a costume.
struct FashionDetail {
    static constexpr TableName TABLE = "fashion_detail";

    std::string id;
    std::string name, name_male;
    std::string icon, icon_male;
    int suit_id = 0;
    int animation_part_female = 0, animation_part_male = 0;  // part ids of its artwork
    int quality = 1;
    int sort = 0;      // 1 hair, 2 face, 3 clothing, 4 ornaments, 5 socks, 6 shoes
    int sub_sort = 0;  // of clothing and ornaments

    void read(const RecordReader& field) {
        id = field.key();
        field("name", name);
        field("name_male", name_male);
        field("icon", icon);
        field("icon_male", icon_male);
        field("suit_id", suit_id);
        field("animation_part_female", animation_part_female);
        field("animation_part_male", animation_part_male);
        field("quality", quality);
        field("sort", sort);
        field("sub_sort", sub_sort);
    }
};

// Pieces that belong together, and to a character.
struct FashionSuit {
    static constexpr TableName TABLE = "fashion_suit";

    std::string id;
    std::string suit_name;
    std::string icon;
    std::vector<int> fashion_list;
    std::string character_id;

    void read(const RecordReader& field) {
        id = field.key();
        field("suit_name", suit_name);
        field("icon", icon);
        field("fashion_list", fashion_list);
        field("character_id", character_id);
    }
};

}  // namespace app::config
