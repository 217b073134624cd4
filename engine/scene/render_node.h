#pragma once

#include "engine/scene/sprite.h"

namespace eng {

// A picture drawn by hand from other nodes, as often as asked. For a blurred picture of the whole screen take
// Director::capture and Canvas::blurred.
class RenderNode : public Sprite {
  public:
    explicit RenderNode(Size size, float scale = 1);  // `scale` pixels a point

    void clear();
    // Draws the node with all below as it stands in the space of this node's size.
    void paint(Node& node);
};

}  // namespace eng
