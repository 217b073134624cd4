#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// Both kinds of technologies have a row for each level, keyed by the technology's id and the level in two
// digits. Its costs are those of reaching this level; `pre_id` names what that needs by such keys, 0 stands
// for nothing.

struct GuildTech {
    static constexpr TableName TABLE = "guild_tech";

    std::string id;
    int guild_tech_id = 0;
    int level = 0;
    std::string name;
    int sort = 0;  // the tree
    std::string icon;
    std::string story;
    eng::Value effect;
    int power = 0;
    std::vector<int> pre_id;
    std::vector<rules::Goods> need_item;
    int need_time = 0;
    int tech_number = 0;  // points that members must give first
    std::vector<rules::Goods> donate_item;

    void read(const RecordReader& field) {
        id = field.key();
        field("guild_tech_id", guild_tech_id);
        field("level", level);
        field("name", name);
        field("sort", sort);
        field("icon", icon);
        field("story", story);
        field("effect", effect);
        field("power", power);
        field("pre_id", pre_id);
        field("need_item", need_item);
        field("need_time", need_time);
        field("tech_number", tech_number);
        field("donate_item", donate_item);
    }
};

struct PersonalTech {
    static constexpr TableName TABLE = "personal_tech";

    std::string id;
    int personal_tech_type = 0;  // the technology
    std::string name;
    int sort = 0;  // the tree
    std::string icon;
    std::string story;
    eng::Value effect;
    int power = 0;
    std::vector<int> pre_id;
    std::vector<int> position;  // in the tree: column, row, rows of that column
    int need_build_level = 0;   // of the science building
    std::vector<rules::Goods> need_item;
    int need_time = 0;

    void read(const RecordReader& field) {
        id = field.key();
        field("personal_tech_type", personal_tech_type);
        field("name", name);
        field("sort", sort);
        field("icon", icon);
        field("story", story);
        field("effect", effect);
        field("power", power);
        field("pre_id", pre_id);
        field("position", position);
        field("need_build_level", need_build_level);
        field("need_item", need_item);
        field("need_time", need_time);
    }
};

}  // namespace app::config
