/*
 * Packs the request for a level list into screen parameters and reads it back, with the same four
 * keys on both sides.
 */
#include "app/ui/build_info/build_lvs/level_table.h"

namespace app {

LevelTable LevelTable::read(const Value& params) {
    // A missing build_type counts as 1, a building.
    LevelTable table{.of = static_cast<Of>(params.integer("build_type"_k, 1)),
                     .config_id = static_cast<int>(params.integer("config_id"_k)),
                     .name = params.text("name"_k)};
    if (params.has("level"_k)) table.level = params.integer("level"_k);
    return table;
}

Value LevelTable::params() const {
    return Value::map({{"build_type", static_cast<int>(of)},
                       {"config_id", config_id},
                       {"name", name},
                       {"level", level ? Value(*level) : Value()}});
}

}  // namespace app
