#pragma once

#include "devserver/world/world.h"

namespace dev {

// Those that the client takes for set while they are missing, all off.
Value noBadges();

// Changes one badge and tells the player at once.
void setBadge(World& world, Player& player, eng::Key badge, const Value& value);

}  // namespace dev
