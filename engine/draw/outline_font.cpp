/*
 * Measures and draws the characters of outline fonts with FreeType. Measures come from unscaled
 * font units, while pictures are drawn in window pixels and then given a size in points. Loading a
 * character overwrites the one glyph slot of its FT_Face, so calls on the same face must not
 * overlap.
 */
#include <ft2build.h>

#include <cmath>

#include "engine/base/context.h"
#include "engine/draw/face.h"
#include "engine/draw/textures.h"
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace eng {

namespace {

struct Library {
    FT_Library handle = nullptr;
    Library() { FT_Init_FreeType(&handle); }
    ~Library() { FT_Done_FreeType(handle); }
};

// Coverage becomes white of that strength; the drawing colours it.
ImageRef whiteOf(const FT_Bitmap& bitmap) {
    const auto width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    std::vector<std::uint8_t> coverage;
    for (int y = 0; y < height; ++y) {
        // Rows lie pitch bytes apart, which may be more than the width, so they are copied one by
        // one.
        const std::uint8_t* row = bitmap.buffer + y * bitmap.pitch;
        coverage.insert(coverage.end(), row, row + width);
    }
    // The function holds its own copy of the coverage, since draw() frees the bitmap with its
    // glyph.
    return context().textures->pack("text", width, height, [=] {
        Pixels pixels{width, height, {}};
        pixels.colors.reserve(coverage.size());
        for (std::uint8_t light : coverage) pixels.colors.push_back({light, light, light, light});
        return pixels;
    });
}

class OutlineFont : public Face {
  public:
    OutlineFont(std::shared_ptr<Library> library, FT_Face face, bool bold)
        : m_library(std::move(library)), m_face(face), m_bold(bold) {}
    // Runs before m_library is let go, so the library is still there when the face is closed.
    ~OutlineFont() override { FT_Done_Face(m_face); }

    Fonts::Metrics metrics(float size) const override {
        // FreeType counts the descender as negative below the baseline; Metrics wants it positive.
        return {fromUnits(m_face->ascender, size), fromUnits(-m_face->descender, size)};
    }

    // Unhinted, so that a text breaks at the same places in a window of any size.
    float advance(float size, char32_t character) const override {
        if (FT_Load_Char(m_face, character, FT_LOAD_NO_SCALE) != 0) return 0;
        return fromUnits(m_face->glyph->metrics.horiAdvance, size);
    }

    Glyph::Picture draw(float size, char32_t character, float outline, float pixelsPerPoint) const override {
        Glyph::Picture picture{outline, nullptr, {}};
        // At 72 dots per inch a point is a pixel: size 12 at 2 pixels per point is 24 pixels,
        // passed as 1536 sixty-fourths.
        FT_Set_Char_Size(m_face, 0, toPixels(size * pixelsPerPoint), 72, 72);
        // Bitmaps inside the font are passed over, because emboldening and widening need an
        // outline.
        if (FT_Load_Char(m_face, character, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0) return picture;
        // Bold adds a 24th of the size, 2 pixels at 48. advance() does not count it, so the
        // spacing stays that of the plain font.
        if (m_bold) FT_Outline_Embolden(&m_face->glyph->outline, toPixels(size * pixelsPerPoint / 24));

        FT_Glyph glyph = nullptr;
        if (FT_Get_Glyph(m_face->glyph, &glyph) != 0) return picture;
        // Must come before the glyph is made a bitmap, which has no outline left to widen.
        if (outline > 0) widen(glyph, toPixels(outline * pixelsPerPoint));
        // The last argument frees the outline glyph and puts the bitmap in its place. On failure
        // the old one stays, so the FT_Done_Glyph below fits both cases.
        if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
            auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
            auto rows = static_cast<int>(drawn->bitmap.rows);
            // top is the height of the upper edge above the baseline: with top 10 and 14 rows the
            // lower edge lies at -4.
            picture.offset = Vec2{static_cast<float>(drawn->left), static_cast<float>(drawn->top - rows)} *
                             (1 / pixelsPerPoint);
            if (rows > 0) picture.image = scaled(*whiteOf(drawn->bitmap), pixelsPerPoint);
        }
        FT_Done_Glyph(glyph);
        return picture;
    }

  private:
    static FT_F26Dot6 toPixels(float pixels) { return std::lround(pixels * 64); }
    float fromUnits(FT_Pos units, float size) const {
        // In a font of 1000 units per em, 500 units at size 20 are 10 points.
        return static_cast<float>(units) * size / static_cast<float>(m_face->units_per_EM);
    }

    void widen(FT_Glyph& glyph, FT_Fixed width) const {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(m_library->handle, &stroker);
        FT_Stroker_Set(stroker, width, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border only, which when filled gives the whole character grown by width,
        // not a ring around it.
        FT_Glyph_StrokeBorder(&glyph, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }

    static ImageRef scaled(const Image& drawn, float pixelsPerPoint) {
        auto image = std::make_shared<Image>(drawn);
        // Only the size is in points; the area stays in pixels, as it is used to find the texture
        // coordinates.
        image->size = {image->area.width / pixelsPerPoint, image->area.height / pixelsPerPoint};
        return image;
    }

    std::shared_ptr<Library> m_library;
    FT_Face m_face;
    bool m_bold;
};

}  // namespace

Expected<std::unique_ptr<Face>> openOutlineFont(const std::string& file, bool bold) {
    static std::weak_ptr<Library> shared;
    auto library = shared.lock();
    // Only the fonts hold the library, so it ends with the last of them and is made again for the
    // next.
    if (!library) shared = library = std::make_shared<Library>();
    FT_Face face = nullptr;
    if (FT_New_Face(library->handle, file.c_str(), 0, &face) != 0) return Error{file + ": not a font"};
    if (!FT_IS_SCALABLE(face)) {
        // No OutlineFont owns the face yet, so it is closed by hand.
        FT_Done_Face(face);
        return Error{file + ": not an outline font"};
    }
    return std::unique_ptr<Face>(std::make_unique<OutlineFont>(library, face, bold));
}

}  // namespace eng
