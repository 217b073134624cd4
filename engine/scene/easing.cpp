/*
 * Gives the curves by which actions turn even progress from 0 to 1 into their pace.
 */
#include <cmath>
#include <numbers>

#include "engine/scene/action.h"

namespace eng::ease {

namespace {
constexpr float pi = std::numbers::pi_v<float>;
constexpr float OVERSHOOT = 1.70158f;  // a tenth beyond the end
}  // namespace

float linear(float t) { return t; }
float quadIn(float t) { return t * t; }
float quadOut(float t) { return t * (2 - t); }
float sineIn(float t) { return 1 - std::cos(t * pi / 2); }
float sineOut(float t) { return std::sin(t * pi / 2); }
float sineInOut(float t) { return (1 - std::cos(t * pi)) / 2; }

float bounceOut(float t) {
    constexpr float steep = 7.5625f;
    // Four pieces of one parabola; `start` marks where a piece is lowest and `floor` how low. At t
    // = 0.5 these are 1.5 and 0.75, t becomes about -0.045 and the result 0.766.
    float start = t < 1 / 2.75f ? 0 : t < 2 / 2.75f ? 1.5f : t < 2.5f / 2.75f ? 2.25f : 2.625f;
    float floor = t < 1 / 2.75f ? 0 : t < 2 / 2.75f ? 0.75f : t < 2.5f / 2.75f ? 0.9375f : 0.984375f;
    t -= start / 2.75f;
    return steep * t * t + floor;
}

float backIn(float t) { return t * t * ((OVERSHOOT + 1) * t - OVERSHOOT); }
float backOut(float t) { return 1 - backIn(1 - t); }

float backInOut(float t) {
    constexpr float more = OVERSHOOT * 1.525f;
    // Leads from 0 to 0.5; mirrored for the second half, it meets itself at t = 0.5.
    auto half = [](float s) { return s * s * ((more + 1) * s - more) / 2; };
    return t < 0.5f ? half(2 * t) : 1 - half(2 - 2 * t);
}

float elasticOut(float t) {
    constexpr float period = 0.3f;
    // The ends are set outright, as the formula gives about 1.0005 at t = 1.
    if (t <= 0 || t >= 1) return t <= 0 ? 0.f : 1.f;
    return std::pow(2.f, -10 * t) * std::sin((t - period / 4) * 2 * pi / period) + 1;
}

Easing in(float rate) {
    return [rate](float t) { return std::pow(t, rate); };
}
Easing out(float rate) {
    return [rate](float t) { return std::pow(t, 1 / rate); };
}

}  // namespace eng::ease
