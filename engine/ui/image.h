#pragma once

#include <memory>

#include "engine/draw/texture.h"

namespace eng {

// A picture as a package gives it.
struct PackageImage {
    ImageRef image;
    Rect middle;  // what stretches, in points from the upper left; without a size the whole picture does
};
using PackageImageRef = std::shared_ptr<const PackageImage>;

}  // namespace eng
