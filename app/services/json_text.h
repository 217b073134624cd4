#pragma once

#include <string_view>

#include "app/game_context.h"

namespace app {

// The value of a JSON text that stands inside a message or in the device cache. An empty text is none; so is
// a broken one, which is told with the name of its place.
Value readJsonText(std::string_view text, std::string_view place);

}  // namespace app
