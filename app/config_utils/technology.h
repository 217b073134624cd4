#pragma once

#include <string>
#include <vector>

#include "app/config_utils/tech.h"

// The technologies that the player researches alone. Row L tells what level L gives and what the step to it
// costs.
namespace app::technology {

std::string keyOf(int tech, int level);                  // "10203": technology 102 at level 3
const config::PersonalTech* level(int tech, int level);  // null when there is none
int highestLevel(int tech);

// The same of the technologies that an alliance researches together; their ids have four digits.
const config::GuildTech* allianceLevel(int tech, int level);
int highestAllianceLevel(int tech);

// "10203" and "102" are both technology 102.
int idOf(std::string_view techOrKey);

// A technology and the level that it must have.
struct Gate {
    int tech = 0, level = 0;
    static Gate read(int number) { return {number / 100, number % 100}; }
};

}  // namespace app::technology
