#pragma once

#include "devserver/world/world.h"

namespace dev {

// The technologies that a player has learned, and the one under research: it takes its time, then waits for
// the player to take it in.
struct Research {
    std::map<std::string, std::int64_t> levels;  // by technology
    std::string running;                         // technology; empty: none
    double endTime = 0, seconds = 0;             // `seconds`: from its beginning to its end
};

// All technologies, some of them learned: {"102": 3}.
void addTechnologies(World& world, Player& player, const Value& learned);

const Value& technologyRow(World& world, const std::string& technology, std::int64_t level);
Value technologyRecord(World& world, Player& player, const std::string& technology);
Value allTechnologies(World& world, Player& player);

// One level more of a technology; and whether the player has learned a row of "personal_tech", "" none.
void learn(World& world, Player& player, const std::string& technology);
bool knows(Player& player, const std::string& row);

double researchLeft(World& world, Player& player);                              // seconds; 0 without one
bool mayResearch(World& world, Player& player, const std::string& technology);  // the next level
void startResearch(World& world, Player& player, const std::string& technology, double seconds);
void hastenResearch(World& world, Player& player, double seconds);
void endResearch(World& world, Player& player, bool learned);

}  // namespace dev
