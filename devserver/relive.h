#pragma once

#include <vector>

#include "devserver/world/world.h"

namespace dev {

// Begins a world as a journal's first record says, and lets all happen again that the others tell of.
// OutOfDate when something comes out another way: tables or rules have changed since. With gaps between the
// records that is to be expected, and the world goes on as it comes out.
void relive(World& world, const std::vector<Value>& records, bool hasGaps = false);

}  // namespace dev
