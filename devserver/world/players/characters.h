#pragma once

#include "devserver/world/world.h"

namespace dev {

// Gives the player the character at level 1 and one star. Owned already: its fragments instead.
void addCharacter(World& world, Player& player, const std::string& id);

// As far grown as is asked for and its stars allow, and rested.
void growCharacter(World& world, Player& player, const std::string& id, std::int64_t level,
                   std::int64_t star);

// Works out attributes and combat power of an owned character again and marks it for the next answer: call it
// after every change of its level, stars, skills or equipment.
void refreshCharacter(World& world, Player& player, const std::string& id);

// After a technology has been learned: some lift all characters of a race into the next realm.
void refreshRealms(World& world, Player& player);

// Raises one of the skills that its stars have opened and that is not at the highest level yet. Gives its
// record, or none when no skill can rise.
Value raiseSkill(World& world, Player& player, const std::string& id);

// Teaches the last skill.
void awaken(World& world, Player& player, const std::string& id);

// How high the level may rise at the present star.
int levelCap(World& world, const Value& record);
void addExperience(World& world, Player& player, const std::string& id, double gained);

// Puts a piece on, or with none takes off what is there. Who wore the piece before loses it.
void wear(World& world, Player& player, const std::string& id, int slot, const std::string& piece);
// Fights and gathering take vigour, a bath in the hot spring gives it back: never more than the character can
// have.
void changeVigour(Player& player, const std::string& id, double points);

// A card as teams, rallies and reports show it.
Value cardOf(const Player& player, const std::string& id);

}  // namespace dev
