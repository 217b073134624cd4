#pragma once

namespace app {

// How much smaller than on its first devices the UI is drawn, by the height of the design.
constexpr float getResolutionSize(float designHeight = 750) {
    const float scale = designHeight / 1334;
    if (scale >= 1) return 1;
    if (scale > 0.76f && scale < 0.85f) return 0.84f;
    return scale < 0.76f ? 0.7f : scale;
}

}  // namespace app
