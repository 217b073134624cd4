/*
 * Simple shapes and a clipping node on top of the canvas. The first two draw in their own space
 * with the cascaded colour multiplied in; the clip wraps the visit of the whole subtree and limits
 * touches to the same area.
 */
#include "engine/scene/shapes.h"

#include "engine/draw/canvas.h"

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
    m_segments.push_back({from, to, radius, color});
}

// A bar with round ends, turned into its direction.
void Drawing::draw(Canvas& canvas, const Affine& world, Color color) {
    for (const auto& [from, to, radius, ink] : m_segments) {
        Vec2 way = to - from;
        float length = way.length();
        // A segment without length gets any direction and becomes a dot.
        Vec2 unit = length > 0 ? way * (1 / length) : Vec2{1, 0};
        // From 0, 0 to 30, 40 with radius 5 the length is 50 and the bar 60 by 10, starting 5
        // before the first point.
        canvas.fillRound(world * Affine{unit.x, unit.y, -unit.y, unit.x, from.x, from.y},
                         {-radius, -radius, length + 2 * radius, 2 * radius}, radius, color * ink);
    }
}

// --- ClipNode

ClipNode::ClipNode(Size size) { setSize(size); }

// A radius of 0 or less goes back to clipping by the node's size.
void ClipNode::setCircle(Vec2 centre, float radius) {
    m_centre = centre;
    m_radius = radius;
}

bool ClipNode::admits(Vec2 world) const {
    if (!m_clipping) return true;
    return m_radius > 0 ? (localPoint(world) - m_centre).length() <= m_radius : hit(world);
}

void ClipNode::visit(Canvas& canvas, const Affine& parent, Color color) {
    // A hidden node returns before any clip is pushed, so pushes and pops stay paired.
    if (!m_clipping || !visible()) return Node::visit(canvas, parent, color);
    Affine world = parent * toParent();
    if (m_radius > 0)
        canvas.pushClipCircle(world, m_centre, m_radius);
    else
        canvas.pushClip(world, {0, 0, size().width, size().height});
    // Takes `parent`, not `world`: Node::visit applies the own place itself.
    Node::visit(canvas, parent, color);
    canvas.popClip();
}

}  // namespace eng
