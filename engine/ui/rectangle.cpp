#include "engine/ui/rectangle.h"

#include "engine/draw/canvas.h"

namespace eng {

void Rectangle::draw(Canvas& canvas, const Affine& world, Color color) {
    Rect where{0, -height(), width(), height()};
    if (m_lineWidth > 0) {
        canvas.fillRound(world, where, m_corner, color * m_line);
        where = {m_lineWidth, m_lineWidth - height(), width() - 2 * m_lineWidth, height() - 2 * m_lineWidth};
    }
    float corner = std::max(0.f, m_corner - m_lineWidth);
    if (corner > 0)
        canvas.fillRound(world, where, corner, color * m_color);
    else
        canvas.fill(world, where, color * m_color);
}

}  // namespace eng
