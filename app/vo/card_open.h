#pragma once

#include "app/game_context.h"

namespace app {

// Fills the player's whole state from the answer with which every session begins.
void fillFromCardOpen(const Value& data, const Value& userStatus);

}  // namespace app
