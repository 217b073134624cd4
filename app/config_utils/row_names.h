#pragma once

#include <string>
#include <string_view>

namespace app {

// The name of a character's rank: those of each race count from 1. Empty for one that does not exist.
std::string getStratumName(int race, int level);

// The area of the world map that a district is, else those that the temple of a block lies in: "不周山-昆仑".
std::string getAreaName(int district, std::string_view block);

}  // namespace app
