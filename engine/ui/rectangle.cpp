/*
 * Draws the inside first and the line over it, in local coordinates whose y runs from -height at
 * the bottom to 0 at the top. Round corners get a ring of triangles with soft edges, square ones
 * four sharp bars. The fill's inset depends on which of the two follows, so both have to change
 * together.
 */
#include "engine/ui/rectangle.h"

#include <array>
#include <numbers>

#include "engine/base/context.h"
#include "engine/draw/canvas.h"
#include "engine/draw/image_pixels.h"
#include "engine/draw/textures.h"

namespace eng {

namespace {

// The edges of a line with round corners are as soft as this, in points.
float softness(float lineWidth) { return std::min(1.f, lineWidth / 2); }

// The line as a band along the edge, so that what lies inside shows through.
void drawRing(Canvas& canvas, const Affine& world, const Rect& where, float corner, float lineWidth,
              Color color) {
    constexpr int steps = 12;  // of a quarter circle
    constexpr int across = 4;  // points from the outer edge to the inner one: clear, full, full, clear
    const float soft = softness(lineWidth);
    const std::array<float, across> inwards{0, soft, lineWidth - soft, lineWidth};
    const Color full = premultiplied(color);
    const std::array<Color, across> colors{Color{0, 0, 0, 0}, full, full, Color{0, 0, 0, 0}};
    // The vertices share one point of this texture, so the shading comes from their colours alone.
    const Place white = placeOf(context().textures->white());

    std::vector<Vertex> vertices;
    for (int quarter = 0; quarter < 4; ++quarter) {
        // The quarters follow the angle: upper right, upper left, lower left, lower right.
        const Vec2 out{quarter == 0 || quarter == 3 ? 1.f : -1.f, quarter < 2 ? 1.f : -1.f};
        const Vec2 middle =
            where.centre() + Vec2{out.x * (where.width / 2 - corner), out.y * (where.height / 2 - corner)};
        for (int step = 0; step <= steps; ++step) {
            const float turn = static_cast<float>(quarter) + static_cast<float>(step) / steps;
            const float angle = turn * std::numbers::pi_v<float> / 2;
            for (std::size_t i = 0; i < across; ++i) {
                const float radius = corner - inwards[i];  // below 0 the inner corner is a sharp one
                const Vec2 way = radius > 0 ? Vec2{std::cos(angle), std::sin(angle)} : out;
                vertices.push_back({world.apply(middle + way * radius), white.uv({0.5f, 0.5f}), colors[i]});
            }
        }
    }
    std::vector<std::uint16_t> indices;
    const int count = static_cast<int>(vertices.size());
    for (int row = 0; row < count; row += across)
        for (int here = row; here + 1 < row + across; ++here) {
            // The last row joins the first, which closes the ring. The straight sides are the
            // pieces between one quarter's last row and the next one's first. There are 4 * 13 * 4
            // = 208 vertices, well within 16-bit indices.
            const int next = (here + across) % count;
            for (int index : {here, here + 1, next, here + 1, next + 1, next})
                indices.push_back(static_cast<std::uint16_t>(index));
        }
    canvas.triangles(white.texture, vertices, indices);
}

// With square corners four bars do, and their edges are sharp.
void drawFrame(Canvas& canvas, const Affine& world, const Rect& where, float lineWidth, Color color) {
    const float right = where.x + where.width - lineWidth, top = where.y + where.height - lineWidth;
    canvas.fill(world, {where.x, where.y, where.width, lineWidth}, color);
    canvas.fill(world, {where.x, top, where.width, lineWidth}, color);
    // The side bars stop short of the other two, or a half-transparent line would be blended twice
    // at its corners.
    canvas.fill(world, {where.x, where.y + lineWidth, lineWidth, where.height - 2 * lineWidth}, color);
    canvas.fill(world, {right, where.y + lineWidth, lineWidth, where.height - 2 * lineWidth}, color);
}

}  // namespace

void Rectangle::draw(Canvas& canvas, const Affine& world, Color color) {
    const Rect where{0, -height(), width(), height()};
    // Corner and line end at half the shorter side, so opposite ones meet but don't cross.
    const float corner = std::min({m_corner, width() / 2, height() / 2});
    const float line = std::min({m_lineWidth, width() / 2, height() / 2});
    const float inset = corner > 0 ? line - softness(line) : line;
    const Rect inside{inset, inset - height(), width() - 2 * inset, height() - 2 * inset};
    if (corner > inset)
        canvas.fillRound(world, inside, corner - inset, color * m_color);
    else
        canvas.fill(world, inside, color * m_color);
    if (line <= 0) return;
    if (corner > 0)
        drawRing(canvas, world, where, corner, line, color * m_line);
    else
        drawFrame(canvas, world, where, line, color * m_line);
}

}  // namespace eng
