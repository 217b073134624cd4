#pragma once

#include <string_view>

#include "engine/draw/picture_file.h"

namespace eng {

// Unpacks a JPEG of this size straight into colours.
Expected<Pixels> unpackJpeg(std::string_view bytes, PixelSize size);

}  // namespace eng
