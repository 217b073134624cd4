#pragma once

#include <string_view>

namespace app {

// Whether this request of the game's API only asks, and changes nothing that belongs to the player.
bool onlyAsks(std::string_view api);

}  // namespace app
