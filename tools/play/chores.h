#pragma once

#include <span>

#include "tools/play/player.h"

// What a player does in a visit, one file a kind of chore. A new one is a function here, its file below
// chores/, and a row of CHORES. Each begins in the town, may leave anything open, and does nothing when there
// is nothing to do.
namespace play {

void followTutorial(Player& player);
void claimTasks(Player& player);
void claimMail(Player& player);
void claimPrivileges(Player& player);
void openBag(Player& player);
void tendFarm(Player& player);
void raiseBuildings(Player& player);
void research(Player& player);
void summon(Player& player);
void growCharacters(Player& player);
void forge(Player& player);
void bathe(Player& player);
void explore(Player& player);
void gather(Player& player);
void fightChapters(Player& player);
void fightSeals(Player& player);
void meetAlliance(Player& player);

// In the formation screen: fills the team that shows and sends it. False when it stays.
enum class Errand { Fight, Gathering };
bool sendTeam(Player& player, Errand errand = Errand::Fight);
void putOn(Player& player);     // in the screen of the characters
void meetKing(Player& player);  // in the screen of the seals

struct Chore {
    const char* name;
    void (*run)(Player& player);
};
std::span<const Chore> chores();  // in the order of a visit

}  // namespace play
