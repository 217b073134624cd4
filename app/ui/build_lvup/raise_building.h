#pragma once

#include <functional>
#include <optional>

#include "app/game_context.h"

namespace app {

class dataBase;
struct Refusal;

// Sends a building to its next level, from level 0 too, for its costs and a free builder, or at once for
// crystal: `price` is what the player has confirmed for that. The building timers take over what the server
// answers; `raised` hears of it after that. Nobody else shows a refusal.
void raiseBuilding(dataBase& model, const Value& id, std::optional<std::int64_t> price,
                   std::function<void()> raised, std::function<void(const Refusal&)> refused);

}  // namespace app
