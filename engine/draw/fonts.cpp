#include "engine/draw/fonts.h"

#include <cmath>

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/draw/face.h"
#include "engine/store/files.h"

namespace eng {

namespace {

// Stands in where not even the default font is there: texts have a size but show nothing.
class NoFont : public Face {
    Fonts::Metrics metrics(float size) const override { return {size, size / 4}; }
    float advance(float size, char32_t) const override { return size / 2; }
    Glyph::Picture draw(float, char32_t, float, float) const override { return {}; }
};

// A font of the game that is not shipped has an installed one in its place.
Expected<std::unique_ptr<Face>> openFont(const std::string& name) {
    if (name.ends_with(".fnt")) return openBitmapFont(name);
    if (std::string file = context().files->fullPath(name); !file.empty())
        return openOutlineFont(file, false);
    Expected<Value> faces = context().files->readJson("fonts/faces.json");
    if (!faces) return Error{faces.error()};
    const Value& face = (*faces)[name];
    if (!face.isMap()) return Error{name + ": no such font"};
    return openOutlineFont(face.text("file"), face.boolean("bold"));
}

}  // namespace

Fonts::Fonts() = default;
Fonts::~Fonts() = default;

void Fonts::add(const std::string& name, const std::string& file) { m_files[name] = file; }

void Fonts::setDefault(const std::string& name) { m_default = name; }

void Fonts::setPixelsPerPoint(float scale) {
    if (scale == m_pixelsPerPoint) return;
    m_pixelsPerPoint = scale;
    purge();
}

void Fonts::purge() {
    for (auto& [key, glyph] : m_glyphs) glyph.pictures.clear();
}

void Fonts::reload() {
    for (auto& [name, face] : std::exchange(m_faces, {})) m_former.push_back(std::move(face));
}

const Face& Fonts::face(std::string_view font) {
    std::string name(font.empty() ? std::string_view(m_default) : font);
    if (auto known = m_faces.find(name); known != m_faces.end()) return *known->second;
    auto file = m_files.find(name);
    auto opened = openFont(file == m_files.end() ? name : file->second);
    if (opened) return *(m_faces[name] = std::move(*opened));
    warnOnce("font not found: " + opened.error());
    if (name == m_default) return *(m_faces[name] = std::make_shared<NoFont>());
    face(m_default);
    return *(m_faces[name] = m_faces[m_default]);
}

Fonts::Metrics Fonts::metrics(const Face& face, float size) const { return face.metrics(size); }

const Glyph& Fonts::glyph(const Face& face, float size, char32_t character) {
    auto key = static_cast<std::uint64_t>(face.number) << 48 |
               static_cast<std::uint64_t>(std::lround(size * 16)) << 24 | character;
    auto [entry, added] = m_glyphs.try_emplace(key);
    Glyph& glyph = entry->second;
    if (added) glyph = {&face, size, character, face.advance(size, character), {}};
    return glyph;
}

const Glyph::Picture& Fonts::picture(const Glyph& glyph, float outline) {
    for (const Glyph::Picture& picture : glyph.pictures)
        if (picture.outline == outline) return picture;
    glyph.pictures.push_back(glyph.face->draw(glyph.size, glyph.character, outline, m_pixelsPerPoint));
    glyph.pictures.back().outline = outline;
    return glyph.pictures.back();
}

}  // namespace eng
