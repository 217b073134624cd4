#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"

namespace app::ui::effect_list {

// A line of the overview: a bonus with its total, or below it the share that comes from one origin.
struct Line {
    bool isMain = true;
    std::string title, value;
    bool isReduction = false;  // of costs and times

    bool operator==(const Line&) const = default;
};

// The two tabs, from the player's bonus list and the row of the privilege level. Bonuses that the player has
// nothing of are listed, too.
std::vector<Line> economyLines(const Value& bonuses, int vip);
std::vector<Line> combatLines(const Value& bonuses, int vip);

}  // namespace app::ui::effect_list
