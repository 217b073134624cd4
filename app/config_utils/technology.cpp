/*
 * Finds technology levels by a key made of id and level; a level exists when its row does.
 */
#include "app/config_utils/technology.h"

#include "app/config_utils/config_tables.h"
#include "engine/base/format.h"

namespace app::technology {

std::string keyOf(int tech, int level) { return eng::formatText("%d%02d", {tech, level}); }

const config::PersonalTech* level(int tech, int level) {
    return config_tables->find<config::PersonalTech>(keyOf(tech, level));
}

const config::GuildTech* allianceLevel(int tech, int level) {
    return config_tables->find<config::GuildTech>(keyOf(tech, level));
}

int highestLevel(int tech) {
    // Counts up from 1 and stops at the first gap: rows for levels 1, 2 and 4 give 2.
    int highest = 0;
    while (level(tech, highest + 1)) ++highest;
    return highest;
}

int highestAllianceLevel(int tech) {
    int highest = 0;
    while (allianceLevel(tech, highest + 1)) ++highest;
    return highest;
}

// Fits three-digit ids only: the cut drops whatever follows.
int idOf(std::string_view techOrKey) { return eng::Value(techOrKey.substr(0, 3)).integer(); }

}  // namespace app::technology
