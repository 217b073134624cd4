#pragma once

#include <memory>
#include <optional>

#include "engine/scene/node.h"

namespace app {

// Where a red dot sits: in from the right edge and down from the top of its node, or at a point of the node's
// own space.
struct RedDotPlace {
    float right = 22;
    std::optional<float> top = {};  // as far as from the right
    float scale = 1;
    std::optional<eng::Vec2> point = {};
};

// Shows or hides the node's red dot. It is made on first use and stays where it was put then.
void setRedDot(const eng::Ref<eng::Node>& node, bool shown, const RedDotPlace& place = {});

}  // namespace app
