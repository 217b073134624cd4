#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/pixels.h"
#include "engine/draw/texture.h"

namespace eng {

// Packs small pictures into shared textures, so that what shows together is drawn together. An image gives
// its place back when nobody holds it any more.
class Atlas {
  public:
    static constexpr int pageSide = 2048, largest = 512;

    Atlas();
    // Its edge pixels are repeated around it, so that a stretched image ends as sharp as it stands alone.
    ImageRef add(const std::string& name, const Pixels& pixels);

  private:
    struct Pages;
    std::shared_ptr<Pages> m_pages;
};

}  // namespace eng
