#pragma once

#include "devserver/world/world.h"

namespace dev {

// An alliance's territory is the land that hangs together with one of its forts, or the largest piece of it
// while there is none. Flags elsewhere bring nothing. To be called when it has gained or lost a block.
void linkTerritory(World& world, std::int64_t alliance);

}  // namespace dev
