#pragma once

#include <memory>

#include "app/game_context.h"
#include "engine/scene/ref.h"

namespace eng {
class Component;
class Node;
class Widget;
}  // namespace eng

namespace app {

// The target of a one-tap hint: a ring around a widget of a screen's layout.
Value hintTarget(const eng::Component& screen, const eng::Widget& widget);

// The target of a hint that frames a widget of a screen's layout.
Value frameTarget(const eng::Component& screen, const eng::Widget& widget);

}  // namespace app
