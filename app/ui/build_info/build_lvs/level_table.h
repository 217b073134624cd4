#pragma once

#include <optional>
#include <string>

#include "app/game_context.h"

namespace app {

// Whose levels the screen "build_info.build_lvs" lists; its parameters.
struct LevelTable {
    enum class Of { Building = 1, PersonalTech = 2, GuildTech = 3 };

    Of of = Of::Building;
    int config_id = 0;         // the building's kind or the technology
    std::string name;          // for the title; a building's own when empty
    std::optional<int> level;  // the present one, to be marked

    static LevelTable read(const Value& params);
    Value params() const;
};

}  // namespace app
