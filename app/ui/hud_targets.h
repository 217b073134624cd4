#pragma once

#include <array>
#include <optional>

#include "engine/base/geometry.h"

namespace app {

// Where goods fly to in the HUD: where its panels rest, whether they are in view or not. A screen asks for it
// by the message "getWidgetView" to "widget", with {screen, alias} for its name and which one of several it
// is. The answer is the same message to that very one, with Value::object(std::make_shared<HudTargets>(…)).
struct HudTargets {
    std::array<eng::Vec2, 5> currencies;  // middles of the icons of currencies 3 to 7, in the world
    std::optional<eng::Vec2> bag;         // middle of the first button on the right
};

}  // namespace app
