/*
 * Reads a text file that lists characters as rectangles of one picture, and serves them as a Face.
 * openBitmapFont() fills the table once; afterwards advance() and draw() look characters up in it.
 * The size they are asked for is ignored, as such a font has only the height its file gives.
 */
#include <sstream>
#include <unordered_map>

#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/draw/face.h"
#include "engine/draw/textures.h"
#include "engine/store/files.h"

namespace eng {

namespace {

class BitmapFont : public Face {
  public:
    struct Character {
        Rect where;  // in the picture, from the upper left
        float advance;
    };
    std::string picture;
    float height = 0;
    std::unordered_map<char32_t, Character> characters;

    Fonts::Metrics metrics(float) const override { return {height, 0}; }

    float advance(float, char32_t character) const override {
        auto found = characters.find(character);
        // An unknown character still takes up room, a quarter of the height: 5 for a height of 20.
        return found == characters.end() ? height / 4 : found->second.advance;
    }

    Glyph::Picture draw(float, char32_t character, float, float) const override {
        auto found = characters.find(character);
        if (found == characters.end()) return {};
        const Rect& where = found->second.where;
        // The offset makes up for rectangles lower than the font: with height 20 and a rectangle
        // 14 high it is 6.
        return {0, context().textures->image(picture)->part(where), {0, height - where.height}};
    }
};

}  // namespace

Expected<std::unique_ptr<Face>> openBitmapFont(const std::string& name) {
    Expected<std::string> text = context().files->read(name);
    if (!text) return Error{text.error()};
    auto font = std::make_unique<BitmapFont>();
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream words(line);
        std::string first;
        if (!(words >> first)) continue;
        if (first == "picture") {
            words >> first;
            // The picture is looked for beside the font file. Without a slash rfind gives npos,
            // and npos + 1 is 0, so nothing is put in front.
            font->picture = name.substr(0, name.rfind('/') + 1) + first;
        } else if (first == "height") {
            words >> font->height;
        } else {
            BitmapFont::Character character{};
            Rect& where = character.where;
            words >> where.x >> where.y >> where.width >> where.height;
            if (!words)
                return Error{name + ":" + std::to_string(number) + ": a character and its rectangle wanted"};
            // The advance may be left out; the width stands in for it.
            if (!(words >> character.advance)) character.advance = where.width;
            std::size_t start = 0;
            // A character listed twice keeps its last rectangle.
            font->characters[nextCharacter(first, start)] = character;
        }
    }
    // Checked at the end, since both lines may stand anywhere in the file.
    if (font->picture.empty() || font->height <= 0) return Error{name + ": no picture or no height"};
    return std::unique_ptr<Face>(std::move(font));
}

}  // namespace eng
