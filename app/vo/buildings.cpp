#include "app/vo/buildings.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/utils/res_utils.h"
#include "app/vo/game_data.h"

namespace app::buildings {

const config::BuildLv* level(int kind, int level) {
    return config_tables->find<config::BuildLv>(config::BuildGate{kind, level}.key());
}

int highestLevel(int kind) {
    int highest = 0;
    for (const config::BuildLv& row : config_tables->all<config::BuildLv>())
        if (row.bid == kind) highest = std::max(highest, row.level);
    return highest;
}

std::string thumbnail(int kind) { return res_utils::getIcon("build_thumbnail_" + std::to_string(kind)); }

double stepSeconds(const eng::Value& record) {
    const config::BuildLv* step = level(record.integer("config_id"_k), record.integer("level"_k));
    return record.num("totaltime"_k, step ? step->need_time : 0);
}

int playerLevel(int kind) {
    int highest = 0;
    for (const auto& [id, record] : game_data->getBuildingData().entries())
        if (record.integer("config_id"_k) == kind)
            highest = std::max<int>(highest, record.integer("level"_k));
    return highest;
}

bool hasHelpers() { return game_data->hasGuild() && playerLevel(KIND_HELP) > 0; }

std::vector<config::BuildGate> unmetGates(int kind, int toLevel) {
    std::vector<config::BuildGate> unmet;
    if (const config::BuildLv* row = level(kind, toLevel))
        for (const config::BuildGate& gate : row->build_id)
            if (playerLevel(gate.kind) < gate.level) unmet.push_back(gate);
    return unmet;
}

bool canReach(int kind, int toLevel) { return level(kind, toLevel) && unmetGates(kind, toLevel).empty(); }

const Place& placeOf(int kind) {
    static const Place places[] = {
        {"", "", ""},
        {"parent", "jianzhu2", "effect_list"},
        {"home", "", "idol.gather_list"},
        {"home", "", "science.enter"},
        {"home", "", "alliance.cooperation"},
        {"home", "", "mine.scout.popup"},
        {"home", "", "hot_springs"},
        {"field", "", ""},
        {"field", "", ""},
        {"field", "", ""},
        {"field", "", ""},
        {"field", "", ""},
        {"field", "", ""},
        {"field", "", ""},
        {"parent", "jianzhu5", "gacha"},
        {"parent", "jianzhu8", "history"},
        {"parent", "jianzhu3", "shop.putong"},
        {"parent", "jianzhu7", "equip"},
        {"home", "", ""},
        {"", "", "fashion"},
        {"parent", "jianzhu1", "mine"},
        {"parent", "jianzhu4", "arena"},
        {"parent", "jianzhu6", "alliance.main_scene"},
        {"parent", "jianzhu9", "seal_monster"},
        {"", "", "field"},
        {"", "", "builder"},
    };
    return places[kind > 0 && kind < static_cast<int>(std::size(places)) ? kind : 0];
}

}  // namespace app::buildings
