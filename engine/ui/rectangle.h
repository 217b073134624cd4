#pragma once

#include "engine/ui/widget.h"

namespace eng {

// A plain rectangle: filled, with round corners, with a line around it.
class Rectangle : public Widget {
  public:
    void setColor(Color color) { m_color = color; }
    Color color() const { return m_color; }
    void setCorner(float radius) { m_corner = radius; }
    void setLine(Color color) { m_line = color; }
    void setLineWidth(float width) { m_lineWidth = width; }  // 0: no line

    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    Color m_color, m_line;
    float m_corner = 0, m_lineWidth = 0;
};

}  // namespace eng
