#pragma once

#include <map>
#include <string>

#include "devserver/world/world.h"

namespace dev {

// Characters that bathe recover some vigour in some time; then they wait in the water until the player
// fetches them.
struct HotSpring {
    struct Bath {
        double amount = 0, seconds = 0, begun = 0, end = 0;
    };
    std::map<std::string, Bath> baths;               // by character
    std::map<std::string, std::string> places = {};  // in the pool, as the client names them
};

// What a point of a character's vigour costs this player, and the seconds that it takes.
struct Treatment {
    Value costs;
    double seconds = 0;
};
Treatment treatmentOf(World& world, Player& player, const std::string& character);

std::int64_t missingVigour(const Player& player, const std::string& character);
std::int64_t poolSize(World& world, const Player& player);
double bathLeft(World& world, Player& player, const std::string& character);  // seconds; 0 without a bath

void startBath(World& world, Player& player, const std::string& character, double amount, double seconds);
void hastenBath(World& world, Player& player, const std::string& character, double seconds);
void hastenBaths(World& world, Player& player, double seconds);  // all of them
Value fetchBathers(World& world, Player& player);  // those that are done, as their records now are

// As the client shows them in and beside the pool.
Value batherRecord(World& world, Player& player, const std::string& character);

}  // namespace dev
