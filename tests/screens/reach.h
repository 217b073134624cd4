#pragma once

#include <string>
#include <vector>

#include "engine/ui/component.h"

namespace drive {

// Whether a touch in the middle of what the node shows reaches it, whatever lies over it. What the node did
// on touches so far is gone afterwards.
bool hears(eng::Node& node, eng::Vec2 world);

// The controls on a screen that can't be pressed where they are drawn, each as "window/button (x, y): why".
// What can be scrolled into view is, first.
std::vector<std::string> outOfReach(eng::Component& screen);

}  // namespace drive
