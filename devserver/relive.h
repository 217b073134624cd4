#pragma once

#include <set>

#include "devserver/world/world.h"

namespace dev {

// Lets the past of a world happen again, as its journal tells it: `next` gives one record after the other,
// then none. The world comes out as it was left. Where rules or tables have changed since or a record is
// missing, what was done then is done all the same, and the players have again what was noted down for them.
// Gives those who have played on since that.
std::set<std::int64_t> relive(World& world, const std::function<Value()>& next);

// Notes down in the journal what these players have now.
void noteBelongings(World& world, const std::set<std::int64_t>& players);

}  // namespace dev
