#pragma once

#include <memory>
#include <string>

#include "engine/base/expected.h"
#include "engine/draw/fonts.h"
#include "engine/draw/pixels.h"

namespace eng {

// One opened font file. All lengths are points but those of pictures.
class Face {
  public:
    virtual ~Face() = default;
    virtual Fonts::Metrics metrics(float size) const = 0;
    virtual float advance(float size, char32_t character) const = 0;
    virtual Glyph::Picture draw(float size, char32_t character, float outline,
                                float pixelsPerPoint) const = 0;

    const int number = ++s_count;  // tells faces apart in keys

  private:
    inline static int s_count = 0;
};

Expected<std::unique_ptr<Face>> openOutlineFont(const std::string& file, bool bold);
Expected<std::unique_ptr<Face>> openBitmapFont(const std::string& name);  // a name in the search path

}  // namespace eng
