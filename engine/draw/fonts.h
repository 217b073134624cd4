#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/expected.h"
#include "engine/draw/texture.h"

namespace eng {

class Face;

// One character of a font at one size. Lives as long as its Fonts.
struct Glyph {
    const Face* face = nullptr;
    float size = 0;
    char32_t character = 0;
    float advance = 0;

    // Its drawn picture, and the way from the pen on the baseline to the picture's lower left, in points.
    struct Picture {
        float outline = 0;  // how much wider the picture is on all sides
        ImageRef image;     // none for blanks
        Vec2 offset;
    };
    mutable std::vector<Picture> pictures;
};

// Fonts by registered name or by file: outline fonts (.ttf, .ttc, .otf) and our own bitmap fonts (.fnt),
// which have one size. A font that is not found is told once and replaced by the default one.
class Fonts {
  public:
    Fonts();
    ~Fonts();

    void add(const std::string& name, const std::string& file);
    void setDefault(const std::string& name);
    void setBold(const std::string& name) { m_bold = name; }
    const std::string& bold() const { return m_bold; }  // the font of what is marked as bold
    // How many pixels of the window make a point, so that text stays sharp.
    void setPixelsPerPoint(float scale);
    float pixelsPerPoint() const { return m_pixelsPerPoint; }
    void purge();   // forgets all drawn characters; texts on show draw theirs anew
    void reload();  // the files may be others: texts laid out from now on use them

    // For laying out and drawing text.
    struct Metrics {
        float ascent = 0, descent = 0;  // of a line, from the baseline, both positive
    };
    const Face& face(std::string_view font);
    Metrics metrics(const Face& face, float size) const;
    const Glyph& glyph(const Face& face, float size, char32_t character);
    const Glyph::Picture& picture(const Glyph& glyph, float outline);

  private:
    Expected<std::shared_ptr<Face>> open(const std::string& name);

    std::unordered_map<std::string, std::string> m_files;
    std::unordered_map<std::string, std::shared_ptr<Face>> m_faces;  // by name as it is asked for
    std::unordered_map<std::uint64_t, Glyph> m_glyphs;
    std::unordered_map<std::string, std::shared_ptr<Face>> m_opened;  // all, since texts on show use them
    std::string m_default, m_bold;
    float m_pixelsPerPoint = 1;
};

}  // namespace eng
