/*
 * Answers questions about kinds of buildings by setting the design table of levels against the
 * buildings that the player has. unmetGates takes the gates of the wanted level's row and compares
 * each with playerLevel, and canReach builds on it. Nothing about the player is kept here, so the
 * answers follow game_data.
 */
#include "app/config_utils/buildings.h"

#include <algorithm>
#include <array>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"

namespace app::buildings {

const config::BuildLv* level(int kind, int level) {
    // A gate's key has the same form as a row's id: kind 1 and level 3 look for "1-3". Null when
    // there is no such row.
    return config_tables->find<config::BuildLv>(config::BuildGate{kind, level}.key());
}

int highestLevel(int kind) {
    int highest = 0;
    for (const config::BuildLv& row : config_tables->all<config::BuildLv>())
        if (row.bid == kind) highest = std::max(highest, row.level);
    return highest;
}

int playerLevel(int kind) {
    // Of several buildings of a kind the highest counts. Without one it stays 0, so even a gate of
    // level 1 is unmet.
    int highest = 0;
    for (const auto& [id, record] : game_data->getBuildingData().entries())
        if (record.integer("config_id"_k) == kind)
            highest = std::max(highest, static_cast<int>(record.integer("level"_k)));
    return highest;
}

std::vector<config::BuildGate> unmetGates(int kind, int toLevel) {
    std::vector<config::BuildGate> unmet;
    if (const config::BuildLv* row = level(kind, toLevel))
        for (const config::BuildGate& gate : row->build_id)
            if (playerLevel(gate.kind) < gate.level) unmet.push_back(gate);
    return unmet;
}

// unmetGates is also empty for a level that has no row, so the row must be checked too, or a level
// beyond the last would seem within reach.
bool canReach(int kind, int toLevel) { return level(kind, toLevel) && unmetGates(kind, toLevel).empty(); }

Place placeOf(int kind) {
    static const std::array<Place, 24> places{{
        {},
        {"parent", "jianzhu2"},
        {"home", ""},
        {"home", ""},
        {"home", ""},
        {"home", ""},
        {"home", ""},
        {"field", ""},
        {"field", ""},
        {"field", ""},
        {"field", ""},
        {"field", ""},
        {"field", ""},
        {"field", ""},
        {"parent", "jianzhu5"},
        {"parent", "jianzhu8"},
        {"parent", "jianzhu3"},
        {"parent", "jianzhu7"},
        {"home", ""},
        {},
        {"parent", "jianzhu1"},
        {"parent", "jianzhu4"},
        {"parent", "jianzhu6"},
        {"parent", "jianzhu9"},
    }};
    // The kind is the index, so the order of the entries matters: kind 14 gives "jianzhu5". Kinds
    // below 1 or above 23 get an empty Place.
    return kind > 0 && kind < static_cast<int>(places.size()) ? places[kind] : Place{};
}

}  // namespace app::buildings
