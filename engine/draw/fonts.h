#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/texture.h"

namespace eng {

// One character of a font at one size. Lives as long as its Fonts.
struct Glyph {
    float advance = 0;

  private:
    friend class Fonts;
    int face = 0;
    float size = 0;
    char32_t character = 0;
    struct Picture {
        float outline = 0;
        ImageRef image;
        Vec2 offset;
    };
    mutable std::vector<Picture> pictures;
};

// Fonts by registered name or by file: outline fonts (.ttf, .ttc, .otf) and our own bitmap fonts (.fnt),
// whose characters have one size and one colour. An unknown font is told once and replaced by the default
// one.
class Fonts {
  public:
    Fonts();
    ~Fonts();

    void add(const std::string& name, const std::string& file);
    void setDefault(const std::string& name);
    // How many pixels of the window make a point, so that text stays sharp.
    void setPixelsPerPoint(float scale);
    float pixelsPerPoint() const;
    void purge();  // forgets all drawn characters; texts on show draw theirs anew

    // --- for TextLayout ------------------------------------------------------------------------------------
    struct Metrics {
        float ascent = 0, descent = 0;  // from the baseline, both positive
    };
    Metrics metrics(std::string_view font, float size);
    const Glyph* glyph(std::string_view font, float size, char32_t character);
    float kerning(const Glyph& left, const Glyph& right);
    // Its picture, drawn into the shared textures when first asked for, and the way from the pen on the
    // baseline to the picture's lower left. None for blanks.
    const Image* image(const Glyph& glyph, float outline, Vec2& offset);

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace eng
