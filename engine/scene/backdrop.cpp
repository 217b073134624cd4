/*
 * Draws its nodes afresh in each frame or, while still, as one picture that is kept until the
 * view's size or pixel density changes.
 */
#include "engine/scene/backdrop.h"

#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace eng {

void Backdrop::show(Shows shows) {
    setVisible(shows != Shows::Nothing);
    m_still = shows == Shows::Picture;
    // Dropped here, so that the next still phase shows the nodes as they are then.
    if (!m_still) m_picture = nullptr;
}

void Backdrop::visit(Canvas& canvas, const Affine& parent, Color color) {
    if (!m_still) return Node::visit(canvas, parent, color);
    const Director& director = *context().director;
    const Size view = director.size();
    if (!m_picture || !(m_picture->size == view) || m_scale != director.pixelsPerPoint())
        takePicture(canvas, parent);
    canvas.image(*m_picture, {}, {0, 0, view.width, view.height}, color);
}

void Backdrop::takePicture(Canvas& canvas, const Affine& parent) {
    m_scale = context().director->pixelsPerPoint();
    m_picture = Canvas::newTarget(context().director->size(), m_scale);
    canvas.beginTarget(*m_picture);
    // Drawn without the caller's colour, which visit() lays over the finished picture.
    Node::visit(canvas, parent, {});
    canvas.endTarget();
}

}  // namespace eng
