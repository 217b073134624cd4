/*
 * Answers questions about buildings by joining the level table with the player's records in
 * game_data. A row is found by the key made of kind and level, and the checks for a step build on
 * that: unmetGates() reads the row of the level to be reached and compares its gates with
 * playerLevel(), and canReach() adds that the row exists. Nothing is stored between calls except
 * the fixed table of places.
 */
#include "app/vo/buildings.h"

#include <algorithm>
#include <map>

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
    // The record's own `totaltime` goes first; without it the row of the present level tells the
    // time, as row 4 holds the step from 4 to 5, and without a row it is 0.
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
    // A gate of level 5 is open at 5 and listed at 4; a building the player lacks counts as 0.
    return unmet;
}

// The row is checked first, because unmetGates() also returns an empty list for a level that has
// no row.
bool canReach(int kind, int toLevel) { return level(kind, toLevel) && unmetGates(kind, toLevel).empty(); }

const Place& placeOf(int kind) {
    static const Place none;
    static const std::map<int, Place> places = {
        {KIND_MAIN, {"parent", "jianzhu2", "effect_list"}},
        {KIND_RALLIES, {"home", "", "idol.gather_list"}},
        {KIND_SCIENCE, {"home", "", "science.enter"}},
        {KIND_HELP, {"home", "", "alliance.cooperation"}},
        {KIND_SCOUTS, {"home", "", "mine.scout.popup"}},
        {KIND_HOT_SPRING, {"home", "", "hot_springs"}},
        {KIND_FARM, {"field", "", ""}},
        {KIND_WOOD, {"field", "", ""}},
        {KIND_JADE, {"field", "", ""}},
        {KIND_DEW, {"field", "", ""}},
        {KIND_BARRIER, {"field", "", ""}},
        {KIND_CRANE, {"field", "", ""}},
        {KIND_STORE, {"field", "", ""}},
        {KIND_SUMMON, {"parent", "jianzhu5", "gacha"}},
        {KIND_HISTORY, {"parent", "jianzhu8", "history"}},
        {KIND_SHOP, {"parent", "jianzhu3", "shop.putong"}},
        {KIND_WORKSHOP, {"parent", "jianzhu7", "equip"}},
        {KIND_PAINTINGS, {"home", "", ""}},
        {KIND_COSTUMES, {"", "", "fashion"}},
        {KIND_MAP, {"parent", "jianzhu1", "mine"}},
        {KIND_ARENA, {"parent", "jianzhu4", "arena"}},
        {KIND_ALLIANCE, {"parent", "jianzhu6", "alliance.main_scene"}},
        {KIND_SEALS, {"parent", "jianzhu9", "seal_monster"}},
        {KIND_FIELD, {"", "", "field"}},
        {KIND_BUILDERS, {"", "", "builder"}},
    };
    const auto place = places.find(kind);
    // Both are static, so the reference stays valid after the call.
    return place == places.end() ? none : place->second;
}

}  // namespace app::buildings
