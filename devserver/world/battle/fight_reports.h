#pragma once

#include "devserver/world/world.h"

// What the reports of battles tell, and the battles themselves for those who watch them again.
namespace dev {

// Takes the fighters' characters the vigour that a battle costs; the reports tell it.
void tire(World& world, const std::vector<Value>& fighters);
// Those who went out together learn, with their team's bonuses; the reports tell it.
void teach(World& world, const std::vector<Value>& team, double experience);

// One side of a battle: what its fighters had and lost, and the player who led it; none for monsters.
// Fighters are those of battles.h or of a rally's battle.
Value sideOf(World& world, const std::vector<Value>& fighters, Player* leader, bool won);

// Players know a seal's monsters by its level, not by that of their strength.
void showSealLevel(const Value& side, const Value& seal);

struct FightReport {
    Value attackers, defenders;  // sides
    const Player* attacker = nullptr;
    std::string record;    // of keepBattles; "" for a battle that cannot be watched again
    std::string guardian;  // the row of "temple_fight" that was fought, else ""
    bool monsters = false;
};
// `reward` is what the player has won by it. Whom the other side has lost, the player has beaten.
void sendFightReport(World& world, Player& to, const FightReport& report, bool attacked,
                     const Value& reward = {});

// For those who want to watch them again; gives the id of the record.
std::string keepBattles(World& world, const Value& battles);

// The team's cards with their skills, which reports call by `id`.
Value withSkills(const Player& player, const Value& cards, eng::Key id);

}  // namespace dev
