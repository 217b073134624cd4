#pragma once

#include <string>

namespace play {

// How far teams of a level come in the campaign and against the seals, and how the next fights of the seeded
// players go: a table for whoever changes the balance of battles.
std::string strengthTable();

}  // namespace play
