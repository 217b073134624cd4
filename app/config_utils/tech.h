#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// A level of a technology. Its key is the technology's id and the level in two digits. The costs are those of
// reaching this level; `pre_id` names what that needs by such keys, 0 stands for nothing.
struct TechLevel {
    std::string id;
    std::string name;
    int sort = 0;  // the tree
    std::string icon;
    std::string story;
    eng::Value effect;
    int power = 0;
    std::vector<int> pre_id;
    std::vector<rules::Goods> need_item;
    int need_time = 0;

    void read(const RecordReader& field) {
        id = field.key();
        field("name", name);
        field("sort", sort);
        field("icon", icon);
        field("story", story);
        field("effect", effect);
        field("power", power);
        field("pre_id", pre_id);
        field("need_item", need_item);
        field("need_time", need_time);
    }
};

struct GuildTech : TechLevel {
    static constexpr TableName TABLE = "guild_tech";

    int guild_tech_id = 0;
    int level = 0;
    int tech_number = 0;  // points that members must give first
    std::vector<rules::Goods> donate_item;

    void read(const RecordReader& field) {
        TechLevel::read(field);
        field("guild_tech_id", guild_tech_id);
        field("level", level);
        field("tech_number", tech_number);
        field("donate_item", donate_item);
    }
};

struct PersonalTech : TechLevel {
    static constexpr TableName TABLE = "personal_tech";

    int personal_tech_type = 0;  // the technology
    std::vector<int> position;   // in the tree: column, row, rows of that column
    int need_build_level = 0;    // of the science building

    void read(const RecordReader& field) {
        TechLevel::read(field);
        field("personal_tech_type", personal_tech_type);
        field("position", position);
        field("need_build_level", need_build_level);
    }
};

}  // namespace app::config
