#pragma once

#include <optional>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace eng {

// A rectangle of one colour; on request with a soft round hole, the spotlight.
class ColorLayer : public Node {
  public:
    ColorLayer(Color color, Size size);

    void setColor(Color color) { m_color = color; }
    Color color() const { return m_color; }

    // Clear up to `clear` points from the centre (a point of the layer), dark from `dark` points on.
    void setHole(Vec2 centre, float clear, float dark) { m_hole = Hole{centre, clear, dark}; }
    void closeHole() { m_hole.reset(); }

    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    struct Hole {
        Vec2 centre;
        float clear, dark;
    };
    Color m_color;
    std::optional<Hole> m_hole;
};

// Lines in the node's own space, kept until cleared.
class Drawing : public Node {
  public:
    void segment(Vec2 from, Vec2 to, float radius, Color color);  // with round ends
    void clear() { m_segments.clear(); }

    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    struct Segment {
        Vec2 from, to;
        float radius;
        Color color;
    };
    std::vector<Segment> m_segments;
};

// Shows its children, and lets touches reach them, only inside its own rectangle or a circle.
class ClipNode : public Node {
  public:
    explicit ClipNode(Size size = {});

    void setCircle(Vec2 centre, float radius);
    void setClipping(bool clipping) { m_clipping = clipping; }

    bool admits(Vec2 world) const override;
    void visit(Canvas& canvas, const Affine& parent, Color color) override;

  private:
    Vec2 m_centre;
    float m_radius = 0;  // 0: the rectangle
    bool m_clipping = true;
};

}  // namespace eng
