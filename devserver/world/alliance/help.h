#pragma once

#include "devserver/world/world.h"

namespace dev {

// Members of an alliance help each other with what takes long: each of them may help once with a request and
// takes some time off it, up to so many. `target` is HELP_BUILDING …, `building` where it goes on.
void askForHelp(World& world, Player& player, std::int64_t target, const Value& building);

// Members whom nobody plays help with the player's requests, one after another.
void awaitHelpers(World& world, Player& player);

void withdrawRequests(World& world, const Player& player);

// The requests of the player's alliance whose jobs go on, as the client shows them.
Value helpRequests(World& world, const Player& player);

// Helps with all that wait for this player, who gets points for it up to a limit a day.
void helpAll(World& world, Player& helper);
double pointsFromHelping(World& world, Player& helper);  // today

// A neighbour who is always busy and asks for help: {"build": 8, "seconds": 7200}, {"research": "102", …} or
// {"bathe": "30001", …}.
void keepBusy(World& world, Player& neighbour, const Value& job);

}  // namespace dev
