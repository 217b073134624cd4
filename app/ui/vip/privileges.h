#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace eng {
class ProgressBar;
}
namespace app::config {
struct Item;
}

// The player's privilege level, as its screens and the shops need it.
namespace app::ui::vip {

int getCurrentLevel();
std::int64_t getCurrentExp();
std::int64_t getCurrentExpMax();  // to leave the level; 0 on the highest

bool isHighestLevel();
bool isForNothing(const config::Item& item);  // gives points to who has the highest level
void showPoints(eng::ProgressBar& bar);       // of the level; full on the highest

// What a level grants, in words.
struct PrivilegeLine {
    std::string des;
    bool isnew = false;  // the level below doesn't have it
};
// Lines stand between "|"; a new one begins with "@".
std::vector<PrivilegeLine> privilegeLines(std::string_view des);

}  // namespace app::ui::vip
