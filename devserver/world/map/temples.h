#pragma once

#include "devserver/world/map/garrison.h"

namespace dev {

// What stands around a temple: monsters that wander there for a while, and the runes that they leave behind.
struct TempleSlot {
    enum Kind { MONSTER = 1, RUNE = 2 };
    Kind kind = MONSTER;
    std::int64_t config = 0;  // row of "temple_fight" or "temple_runes"
    double until = 0;         // then it goes, and another monster comes
    std::int64_t gatherer = 0;
};

struct Temple {
    std::vector<TempleSlot> slots;
    double fightsUntil = 0, protectedUntil = 0;  // after it has been taken
    bool taken = false;                          // the reward of the first conqueror is gone
    double tells = 0;                            // see watchTemple
};
Temple& templeAt(World& world, const std::string& id);

void takeTemple(World& world, const std::string& id, std::int64_t alliance);
void freeTemple(World& world, const std::string& id);   // to the monsters that held it first
bool isProtected(World& world, const std::string& id);  // nobody may attack it for a while

void beatMonster(World& world, const std::string& id, std::size_t slot);      // counted from 0
bool hasMonster(World& world, const std::string& id, std::string_view slot);  // as a rally names it, from 1
std::string refusalToGatherRune(World& world, const std::string& id, std::size_t slot);
void gatherRune(World& world, Player& player, int team, const std::string& id, std::size_t slot);

struct TempleVisit {
    std::string temple;
};
Value templeRecord(World& world, const std::string& id);  // `temple_map_data`
void pushTemple(World& world, Player& player, const std::string& id);
void tellTempleVisitors(World& world, const std::string& id);
// Somebody looks: what time alone changes will be told, too.
void watchTemple(World& world, const std::string& id);

}  // namespace dev
