/*
 * Builds display names out of design tables; a missing row or field reads as none, so the lookups
 * chain without checks.
 */
#include "app/config_utils/row_names.h"

#include "app/config_utils/config_tables.h"

namespace app {

std::string getStratumName(int race, int level) {
    // Level 0 counts as level 1: race 2 at level 0 reads the row "2_1".
    const std::string key = std::to_string(race) + "_" + std::to_string(level == 0 ? 1 : level);
    return getTableConfig("stratum")[key]["name"_k].text();
}

std::string getAreaName(int district, std::string_view block) {
    const Table& areas = getTableConfig("area");
    if (Row area = areas[district]) return area["name"_k].text();
    std::string names;
    Row temple = getTableConfig("temple")[block];
    for (const Value& id : temple["area"_k].items())
        names += (names.empty() ? "" : "-") + areas[static_cast<int>(id.integer())]["name"_k].text();
    return names;
}

}  // namespace app
