/*
 * Draws other nodes into an offscreen image that the sprite shows. It works through the director's
 * canvas, so a director must exist before one is built.
 */
#include "engine/scene/render_node.h"

#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace eng {

RenderNode::RenderNode(Size size, float scale) : Sprite(Canvas::newTarget(size, scale)) { clear(); }

void RenderNode::clear() {
    Canvas& canvas = context().director->canvas();
    canvas.beginTarget(*image());
    canvas.endTarget();
}

void RenderNode::paint(Node& node) {
    Canvas& canvas = context().director->canvas();
    canvas.beginTarget(*image(), {}, false);
    // The node's own place counts, that of its parents does not.
    node.visit(canvas, {}, {});
    canvas.endTarget();
}

}  // namespace eng
