#pragma once

#include "devserver/world/world.h"

namespace dev {

// Every badge off. The client reads a number that is missing as set, so the dictionary is always whole.
Value noBadges();

// Changes one badge and tells the player at once.
void setBadge(World& world, Player& player, eng::Key badge, const Value& value);

}  // namespace dev
