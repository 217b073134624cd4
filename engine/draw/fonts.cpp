/*
 * Finds faces by name and keeps the characters made from them. A name is looked up in m_faces,
 * then turned into a file and opened, where m_opened shares faces between names; what fails ends
 * at the default font. Glyphs point to their faces, so reload() forgets only the names and
 * m_opened keeps the faces alive.
 */
#include "engine/draw/fonts.h"

#include <cmath>
#include <filesystem>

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

struct OutlineFile {
    std::string path;
    bool bold = false;
};

// A font of the game that is not shipped has an installed one in its place.
Expected<OutlineFile> outlineFile(const std::string& name) {
    if (std::string file = context().files->fullPath(name); !file.empty()) return OutlineFile{file};
    Expected<Value> faces = context().files->readJson("fonts/faces.json");
    if (!faces) return Error{faces.error()};
    const Value& face = (*faces)[name];
    if (!face.isMap()) return Error{name + ": no such font"};
    return OutlineFile{face.text("file"), face.boolean("bold")};
}

// Tells what lies at a path now from what lay there before an update.
std::string stampOf(const OutlineFile& file) {
    // With an error code the call does not throw: a path that can't be asked gives the smallest
    // time, so its stamp stays the same.
    std::error_code none;
    const auto written = std::filesystem::last_write_time(file.path, none).time_since_epoch().count();
    return file.path + (file.bold ? " bold " : " ") + std::to_string(written);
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

// References to glyphs stay good, as only their pictures go; references to pictures end here.
void Fonts::purge() {
    for (auto& [key, glyph] : m_glyphs) glyph.pictures.clear();
}

void Fonts::reload() { m_faces.clear(); }

Expected<std::shared_ptr<Face>> Fonts::open(const std::string& name) {
    const bool isBitmap = name.ends_with(".fnt");
    Expected<OutlineFile> file = isBitmap ? OutlineFile{} : outlineFile(name);
    if (!file) return Error{file.error()};
    // The picture of a bitmap font may be another though its text is the same.
    const std::string stamp = isBitmap ? name + " " + std::to_string(m_opened.size()) : stampOf(*file);
    // Finds an outline font whose path, boldness and time are unchanged. The stamp of a bitmap
    // font holds a count that grows with each opening, so it is read anew.
    if (auto known = m_opened.find(stamp); known != m_opened.end()) return known->second;
    auto opened = isBitmap ? openBitmapFont(name) : openOutlineFont(file->path, file->bold);
    if (!opened) return Error{opened.error()};
    return m_opened[stamp] = std::move(*opened);
}

const Face& Fonts::face(std::string_view font) {
    std::string name(font.empty() ? std::string_view(m_default) : font);
    if (auto known = m_faces.find(name); known != m_faces.end()) return *known->second;
    auto file = m_files.find(name);
    const auto opened = open(file == m_files.end() ? name : file->second);
    if (opened) return *(m_faces[name] = *opened);
    warnOnce("font not found: " + opened.error());
    if (name == m_default) {
        std::shared_ptr<Face>& none = m_opened[""];
        if (!none) none = std::make_shared<NoFont>();
        return *(m_faces[name] = none);
    }
    // Fills the entry of the default font, which the next line copies. This goes one level deep,
    // since a failing default returns above. The failed name is kept too, so it is not tried again
    // before a reload.
    face(m_default);
    return *(m_faces[name] = m_faces[m_default]);
}

Fonts::Metrics Fonts::metrics(const Face& face, float size) const { return face.metrics(size); }

const Glyph& Fonts::glyph(const Face& face, float size, char32_t character) {
    // Face number from bit 48, size in sixteenths of a point from bit 24, character below: 12.5
    // points are stored as 200. Sizes that round to the same sixteenth share the glyph made first.
    // Face numbers must stay below 65536 to fit.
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
    // May move the other pictures of this glyph, so a reference from an earlier call with another
    // outline must not be kept.
    glyph.pictures.push_back(glyph.face->draw(glyph.size, glyph.character, outline, m_pixelsPerPoint));
    // NoFont leaves the outline at 0; unless it is set here, the search above would miss the
    // picture and add one more at each call.
    glyph.pictures.back().outline = outline;
    return glyph.pictures.back();
}

}  // namespace eng
