#pragma once

#include <functional>

#include "app/rules/bonus_kinds.h"
#include "devserver/world/world.h"

namespace dev {

namespace SCOPE = app::rules::SCOPE;

// One side of a fight: up to three fighters as a battle's `team` tells them, by `index` (slot 1 to 3). Their
// `hp` is what they have left, so a side can go from one fight into the next.
using Fighters = std::vector<Value>;

// Characters by slot, "" for none, with all that strengthens them and their player. `errand`: what the fight
// is about, as some bonuses count only there: SCOPE::MONSTERS, GATHERING, RALLY or GARRISON.
Fighters fightersOf(World& world, Player& player, const std::vector<std::string>& cards,
                    app::rules::Scope errand);
Fighters enemyFighters(World& world, const Value& enemies);  // their ids, by slot
bool anyAlive(const Fighters& side);

// Fights it out and gives what the client replays: `team`, `log`, `win`. The attackers are the player's side.
Value fight(World& world, Fighters& attackers, Fighters& defenders);
void addSteps(const Value& battle, const std::vector<Value>& steps);  // before the one that names the winner

// Team after team against wave after wave. `fought` hears of each battle; gives whether all waves have
// fallen.
bool fightWaves(World& world, std::vector<Fighters>& teams, std::vector<Fighters>& waves,
                const std::function<void(const Value& battle)>& fought);

}  // namespace dev
