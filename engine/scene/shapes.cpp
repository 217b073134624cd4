#include "engine/scene/shapes.h"

#include "engine/base/context.h"
#include "engine/draw/canvas.h"
#include "engine/draw/textures.h"

namespace eng {

// --- ColorLayer

ColorLayer::ColorLayer(Color color, Size size) : m_color(color) { setSize(size); }

void ColorLayer::draw(Canvas& canvas, const Affine& world, Color color) {
    Rect where{0, 0, size().width, size().height};
    if (m_hole)
        canvas.spotlight(world, where, color * m_color, m_hole->centre, m_hole->clear, m_hole->dark);
    else
        canvas.fill(world, where, color * m_color);
}

// --- Drawing

void Drawing::segment(Vec2 from, Vec2 to, float radius, Color color) {
    m_shapes.push_back({{from, to}, radius, color});
}

void Drawing::circle(Vec2 centre, float radius, Color color) {
    m_shapes.push_back({{centre}, radius, color});
}

void Drawing::polygon(std::vector<Vec2> corners, Color color) {
    if (corners.size() > 2) m_shapes.push_back({std::move(corners), 0, color});
}

void Drawing::draw(Canvas& canvas, const Affine& world, Color color) {
    for (const Shape& shape : m_shapes) {
        if (shape.points.size() > 2) {
            drawPolygon(canvas, world, shape.points, color * shape.color);
            continue;
        }
        // A bar with round ends, turned into its direction; a circle is the shortest of them.
        Vec2 from = shape.points.front(), way = shape.points.back() - from;
        float length = way.length(), radius = shape.radius;
        Vec2 unit = length > 0 ? way * (1 / length) : Vec2{1, 0};
        canvas.fillRound(world * Affine{unit.x, unit.y, -unit.y, unit.x, from.x, from.y},
                         {-radius, -radius, length + 2 * radius, 2 * radius}, radius, color * shape.color);
    }
}

void Drawing::drawPolygon(Canvas& canvas, const Affine& world, const std::vector<Vec2>& corners,
                          Color color) {
    const Place white = placeOf(context().textures->white());
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices;
    for (Vec2 corner : corners) {
        vertices.push_back({world.apply(corner), white.uv({0.5f, 0.5f}), premultiplied(color)});
        if (auto last = static_cast<std::uint16_t>(vertices.size() - 1); last > 1)
            indices.insert(indices.end(), {0, static_cast<std::uint16_t>(last - 1), last});
    }
    canvas.triangles(white.texture, vertices, indices);
}

// --- ClipNode

ClipNode::ClipNode(Size size) { setSize(size); }

void ClipNode::setCircle(Vec2 centre, float radius) {
    m_centre = centre;
    m_radius = radius;
}

bool ClipNode::admits(Vec2 world) const {
    if (!m_clipping) return true;
    return m_radius > 0 ? (localPoint(world) - m_centre).length() <= m_radius : hit(world);
}

void ClipNode::visit(Canvas& canvas, const Affine& parent, Color color) {
    if (!m_clipping || !visible()) return Node::visit(canvas, parent, color);
    Affine world = parent * toParent();
    if (m_radius > 0)
        canvas.pushClipCircle(world, m_centre, m_radius);
    else
        canvas.pushClip(world, {0, 0, size().width, size().height});
    Node::visit(canvas, parent, color);
    canvas.popClip();
}

}  // namespace eng
