#pragma once

#include <string>
#include <vector>

#include "engine/base/expected.h"
#include "engine/base/geometry.h"

namespace eng {

// Colours row by row from the top, premultiplied.
struct Pixels {
    int width = 0, height = 0;
    std::vector<Color> colors;

    Color& at(int x, int y) { return colors[static_cast<std::size_t>(y * width + x)]; }
    const Color& at(int x, int y) const { return colors[static_cast<std::size_t>(y * width + x)]; }
};

// Safe on any thread. Where nothing is drawn a PNG gives its size only, which saves the unpacking.
Expected<Pixels> readPicture(const std::string& file);
Outcome writePng(const Pixels& pixels, const std::string& file);

}  // namespace eng
