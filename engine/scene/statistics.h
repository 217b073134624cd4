#pragma once

#include <chrono>

#include "engine/draw/canvas.h"
#include "engine/draw/text.h"

namespace eng {

// Frames a second, draw calls and triangles, in the lower left corner.
class Statistics {
  public:
    void draw(Canvas& canvas, Size view);

  private:
    using Time = std::chrono::steady_clock::time_point;
    Time m_since = std::chrono::steady_clock::now();
    int m_frames = 0;
    TextLayout m_text;
};

}  // namespace eng
