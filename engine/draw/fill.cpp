/*
 * Shows the part of an image that a progress uncovers. Straight ways cut the same rectangle out of
 * the image and out of its target, while round ways build a fan of triangles about the middle.
 * Both reckon in fractions with y up, but images count from their top, so y is turned over where
 * the two meet.
 */
#include "engine/draw/fill.h"

#include <numbers>
#include <optional>

#include "engine/draw/image_pixels.h"

namespace eng {

namespace {

// Where a ray from the middle, turned clockwise from 12 o'clock, meets the edge of the unit square.
Vec2 edgePoint(float angle) {
    Vec2 way{std::sin(angle), std::cos(angle)};
    // The larger component alone decides which edge is hit: at 45 degrees both are 0.707, so the
    // reach is 0.707 and the point is the corner (1, 1).
    float reach = 0.5f / std::max(std::abs(way.x), std::abs(way.y));
    return Vec2{0.5f, 0.5f} + way * reach;
}

void drawSector(Canvas& canvas, const Image& image, const Affine& world, const Rect& where, Color color,
                bool clockwise, float amount) {
    constexpr float full = 2 * std::numbers::pi_v<float>;
    std::vector<float> angles{0};
    // Corners already passed need points of their own, or the fan would cut them off. An amount of
    // 0.3 is 108 degrees, so the angles are 0, 45 and 108 and make two triangles.
    for (int corner = 1; corner < 8; corner += 2)
        if (float angle = full / 8 * static_cast<float>(corner); angle < full * amount)
            angles.push_back(angle);
    angles.push_back(full * amount);

    const Place place = placeOf(image);
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices;
    auto add = [&](Vec2 point) {  // a point of the unit square, y up
        // Mirrors the place but not the picture, as the texture coordinates come from the same
        // point.
        if (!clockwise) point.x = 1 - point.x;
        vertices.push_back({world.apply({where.x + point.x * where.width, where.y + point.y * where.height}),
                            place.uv({point.x, 1 - point.y}), premultiplied(color)});
    };
    add({0.5f, 0.5f});
    for (float angle : angles) add(edgePoint(angle));
    for (std::uint16_t i = 2; i < vertices.size(); ++i) {
        indices.insert(indices.end(), {0, static_cast<std::uint16_t>(i - 1), i});
    }
    canvas.triangles(place.texture, vertices, indices);
}

}  // namespace

void drawFilled(Canvas& canvas, const Image& image, const Affine& world, const Rect& where, Color color,
                FillWay way, float amount) {
    amount = std::clamp(amount, 0.f, 1.f);
    if (amount == 0) return;
    if (way == FillWay::Clockwise || way == FillWay::CounterClockwise)
        return drawSector(canvas, image, world, where, color, way == FillWay::Clockwise, amount);

    bool across = way == FillWay::ToRight || way == FillWay::ToLeft;
    Vec2 part = across ? Vec2{amount, 1} : Vec2{1, amount};
    // The lower left corner of what shows, in fractions from the lower left.
    Vec2 start{way == FillWay::ToLeft ? 1 - amount : 0, way == FillWay::Down ? 1 - amount : 0};
    // Down at 0.25 has start.y 0.75, which gives 0 here: the top quarter of the image.
    ImageRef shown = image.part({start.x * image.size.width, (1 - start.y - part.y) * image.size.height,
                                 part.x * image.size.width, part.y * image.size.height});
    canvas.image(*shown, world,
                 {where.x + start.x * where.width, where.y + start.y * where.height, part.x * where.width,
                  part.y * where.height},
                 color);
}

}  // namespace eng
