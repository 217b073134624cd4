/*
 * Draws a node once into a tiny offscreen target, with WindowFrame switched to rehearsing just for
 * that visit.
 */
#include "engine/scene/rehearsal.h"

#include "engine/base/context.h"
#include "engine/draw/window_frame.h"
#include "engine/scene/director.h"

namespace eng {

void rehearse(Node& node) {
    // A screen 1000 points wide becomes 20 pixels.
    constexpr float tiny = 0.02f;  // pixels a point
    Director& director = *context().director;
    const ImageRef nowhere = Canvas::newTarget(director.size(), tiny);
    director.canvas().beginTarget(*nowhere);
    WindowFrame::rehearse(true);
    node.visit(director.canvas(), {1, 0, 0, 1, 0, director.size().height}, {});
    WindowFrame::rehearse(false);
    director.canvas().endTarget();
}

}  // namespace eng
