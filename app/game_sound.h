#pragma once

#include <string_view>

#include "app/game_context.h"

namespace app {

// Plays the game's sounds, as far as the player has not switched them off.
class GameSound {
  public:
    void playUISound(std::string_view name);  // "audio/ui/<name>"
};

}  // namespace app
