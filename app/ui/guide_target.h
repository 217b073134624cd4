#pragma once

#include <memory>

#include "app/game_context.h"

namespace eng {
class Node;
}

namespace app {

// The parameters with which a step of the tutorial points at a node: the node itself, and the rectangle that
// it covers in the scene. Of a large one the middle `part` is enough.
Value guideTarget(const std::shared_ptr<eng::Node>& node, float part = 1);

}  // namespace app
