#pragma once

#include "devserver/world/world.h"

namespace dev {

// Somebody has joined an alliance: its members see his rallies, and he sees theirs.
void shareRallies(World& world, const Player& newcomer);

}  // namespace dev
