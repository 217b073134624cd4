#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The player's privilege level, as both of its screens need it.
namespace app::ui::vip {

inline constexpr int POINTS = 18;  // the currency that raises it

int getCurrentLevel();
std::int64_t getCurrentExp();
std::int64_t getCurrentExpMax();  // to leave the level; 0 on the highest

// What a level grants, in words.
struct PrivilegeLine {
    std::string des;
    bool isnew = false;  // the level below doesn't have it
};
// Lines stand between "|"; a new one begins with "@".
std::vector<PrivilegeLine> privilegeLines(std::string_view des);

}  // namespace app::ui::vip
