#pragma once

#include <functional>

namespace eng {
class Node;
}

namespace app {

// Calls `show` whenever the player has come to more or less of something, as long as the widget lives. Each
// widget has one such function: the next one takes its place, and none ends it.
void whenGoodsChange(const eng::Node& widget, std::function<void()> show);

}  // namespace app
