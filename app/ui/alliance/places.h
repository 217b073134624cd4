#pragma once

#include <string>
#include <string_view>

#include "app/game_context.h"

namespace app {
class controlBase;
}

// What the alliance's hall says of places on the world map.
namespace app::ui::alliance {

// Asks whether the player wants to go there; the map opens over the screen. Without a place it opens where it
// always does.
void askToVisit(const controlBase& screen, std::string_view question, const Value& place);

}  // namespace app::ui::alliance
