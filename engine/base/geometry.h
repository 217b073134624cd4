/*
 * Plain values for flat geometry and colour, with the inline arithmetic between them. A rectangle
 * is its lowest corner and an extent, and its upper y edge is called top, so y grows upwards.
 * Affine moves points, chains with other transforms and can be undone; its frame leads from a
 * turned rectangle back to an upright one.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string_view>

namespace eng {

struct Vec2 {
    float x = 0, y = 0;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::sqrt(x * x + y * y); }
};

struct Size {
    float width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    // Edges count as inside, so a point on a shared border lies in both rectangles.
    bool contains(Vec2 p) const { return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height; }
    // Strict, unlike contains: rectangles that only touch don't intersect.
    bool intersects(const Rect& o) const {
        return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
    }
    Rect intersection(const Rect& o) const {
        float left = std::max(x, o.x), bottom = std::max(y, o.y);
        float right = std::min(x + width, o.x + o.width), top = std::min(y + height, o.y + o.height);
        // Rectangles apart would give negative extents: spans 0 to 2 and 5 to 6 leave 2 - 5 = -3,
        // held at 0.
        return {left, bottom, std::max(0.f, right - left), std::max(0.f, top - bottom)};
    }
    Vec2 centre() const { return {x + width / 2, y + height / 2}; }
};

struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color&) const = default;
};
std::optional<Color> parseColor(std::string_view text);  // "#RRGGBB" or "#RRGGBBAA"

// x' = a x + c y + tx, y' = b x + d y + ty
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The upright rectangle around a transformed one.
    Rect frame(const Rect& r) const {
        // The sides w and h are vectors, so they take no translation. Their negative parts move
        // the corner: a quarter turn (a 0, b 1, c -1, d 0) of a 4 by 2 rectangle at the origin
        // gives x -2, y 0, width 2, height 4.
        Vec2 p = apply({r.x, r.y}), w{a * r.width, b * r.width}, h{c * r.height, d * r.height};
        return {p.x + std::min(w.x, 0.f) + std::min(h.x, 0.f), p.y + std::min(w.y, 0.f) + std::min(h.y, 0.f),
                std::abs(w.x) + std::abs(h.x), std::abs(w.y) + std::abs(h.y)};
    }
    // First `inner`, then this one.
    Affine operator*(const Affine& inner) const {
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    Affine inverse() const {  // of a flat transform: the identity
        float det = a * d - b * c;
        if (det == 0) return {};
        // The translation is turned back as well: a = d = 2 with tx = 6 gives a = 0.5 and tx = -3.
        return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
};

}  // namespace eng
