#pragma once

#include <cmath>
#include <string>

#include "engine/base/geometry.h"

// Directions and lengths of points, and the ground plane of an isometric view.
namespace app::vector2d {

using eng::Vec2;

constexpr float dotProd(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float crossProd(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
constexpr Vec2 getPerp(Vec2 a) { return {-a.y, a.x}; }
constexpr float sign(Vec2 a, Vec2 other) { return dotProd(getPerp(a), other) < 0 ? -1.f : 1.f; }
inline float dist(Vec2 a, Vec2 b) { return (b - a).length(); }

inline float getAngle(Vec2 a) { return std::atan2(a.y, a.x); }  // in radians from the x axis
inline Vec2 withAngle(float angle, float length) {
    return {length * std::cos(angle), length * std::sin(angle)};
}
inline Vec2 setAngle(Vec2 a, float angle) { return withAngle(angle, a.length()); }
inline Vec2 setLength(Vec2 a, float length) {
    return withAngle(getAngle(a), length);
}  // of a zero vector: along x
inline Vec2 normalize(Vec2 a) { return setLength(a, 1); }
inline Vec2 truncate(Vec2 a, float limit) { return setLength(a, std::min(limit, a.length())); }
inline float angleBetween(Vec2 a, Vec2 b) {
    return std::acos(std::clamp(dotProd(normalize(a), normalize(b)), -1.f, 1.f));
}

// A place on the ground or `height` above it, and where it shows on the screen.
inline const float G_Y_CORRECT = std::sqrt(6.f) / 2;
inline Vec2 isoToScreen(float x, float height, float z) {
    return {x - z, height * G_Y_CORRECT + (x + z) * 0.5f};
}
// The x and z of the place on the ground.
constexpr Vec2 screenToIso(Vec2 screen) { return {screen.y + screen.x * 0.5f, screen.y - screen.x * 0.5f}; }

}  // namespace app::vector2d
