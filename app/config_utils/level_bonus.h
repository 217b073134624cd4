#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/rules/duration.h"

namespace app {

// What a level of a building or a technology gives, in words.
struct LevelBonus {
    enum class Kind {
        Number,
        Percent,
        Duration,  // in seconds
        Name,      // the value is the place of a name: of a realm, or of what scouting reveals
    };

    int effect = 0;
    Kind kind = Kind::Number;
    std::string name;
    double value = 0;  // what a building makes in a second counts by the hour

    std::string text(rules::DurationStyle style = rules::DurationStyle::CoarseWords) const;
};

// In the order of the list. What is no bonus in it is left out.
std::vector<LevelBonus> levelBonuses(const Value& effects);

}  // namespace app
