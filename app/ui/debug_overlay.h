#pragma once

#include "engine/scene/node.h"

// Marks and a window of the log over the running scene, for developers to call while they look for something.
namespace app {

void DebugNodeRect(const eng::Node& node);            // where a node stands
void DebugPoint(eng::Vec2 point, eng::Node& parent);  // a point of the parent
void ShowDebugLogWin();  // the lines logged so far; two taps close it, its upper edge drags it

}  // namespace app
