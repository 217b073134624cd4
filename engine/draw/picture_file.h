#pragma once

#include "engine/draw/pixels.h"

namespace eng {

struct PixelSize {
    int width, height;
};

// PNG and JPEG files. A picture too large for a phone is an error before any of it is unpacked.
Expected<PixelSize> readPictureSize(const std::string& file);

// Beside "a.png" may lie "a.png.lz4" with the same pixels, which unpack many times faster: width and height,
// four bytes each with the lowest first, and the premultiplied colours as one LZ4 block.
constexpr const char* PACKED_ENDING = ".lz4";

// Squares in two loud colours that nothing in a game has.
Pixels loudSquares(int width, int height);

}  // namespace eng
