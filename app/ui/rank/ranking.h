#pragma once

#include <string>
#include <vector>

#include "engine/base/value.h"

namespace app::ui::rank {

// What the members of an alliance are ranked by; the numbers of the tabs.
enum class Ranking { Combat = 1, Kills, Donations, Building, Help };

struct Ranked {
    eng::Value user;  // the member's name, id and portrait
    double value = 0;
};

// From the answer's list, the best first. Equal members stand by their id where it is combat or kills, else
// the one who did something last stands first.
std::vector<Ranked> rankMembers(const eng::Value& members, Ranking by);

}  // namespace app::ui::rank
