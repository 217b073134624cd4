#pragma once

#include <memory>
#include <string_view>

#include "engine/scene/node.h"

namespace app {

// An alliance's flag from its code, ground and emblem joined by "_": "7_3". Codes come from other players'
// alliances: anything but two whole numbers gives the flag of monsters.
std::shared_ptr<eng::Node> getFlagNode(std::string_view code);

}  // namespace app
