#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/base/geometry.h"

namespace eng {

class Canvas;
struct Glyph;

struct TextStyle {
    std::string font;  // a registered name or a file; empty: the default font
    float size = 24;   // ignored by bitmap fonts
    Color color;
    float outline = 0;  // width in points
    Color outlineColor{0, 0, 0, 255};
};

// A piece of text in one style. With a box it leaves that much room instead, for a picture in the text.
struct TextRun {
    std::string text;
    TextStyle style;
    Size box;
};

struct TextFrame {
    float width = 0;        // lines break to fit it; 0: only at line feeds
    float align = 0;        // of each line: 0 left, 0.5 centred, 1 right
    float lineSpacing = 0;  // added between lines
};

// Text with every character in its place: broken between words, and anywhere among Chinese characters, but
// not before closing or after opening punctuation. A line holds one character at least. The space has its
// origin at the text's upper left and y up, so all of it lies below 0.
class TextLayout {
  public:
    struct Line {
        std::size_t first, last;  // characters, the last excluded
        float top, bottom;        // both below 0
        float left, right;
    };
    // What one run covers on one line: the place for its picture, or the area of a link.
    struct Piece {
        std::size_t run;
        Rect where;
    };

    TextLayout() = default;
    TextLayout(std::span<const TextRun> runs, const TextFrame& frame = {});
    TextLayout(const std::string& text, const TextStyle& style, const TextFrame& frame = {});

    Size size() const {
        return m_size;
    }  // as wide as the frame, if that has a width, else as the widest line
    const std::vector<Line>& lines() const { return m_lines; }
    std::vector<Piece> pieces() const;

    // Characters count from 0 over all runs, line feeds and boxes included.
    std::size_t characters() const { return m_characters.size(); }
    Rect caret(std::size_t character) const;  // before that character, without a width
    std::size_t nearest(Vec2 point) const;    // the caret's place for a touch

    // `world` leads out of the text's space; the colour multiplies those of the runs. With a count, the first
    // characters only: text that is typed before the reader's eyes.
    void draw(Canvas& canvas, const Affine& world, Color color, std::size_t count = ~std::size_t{0}) const;

  private:
    struct Character {
        char32_t code;       // 0: the box of its run
        const Glyph* glyph;  // none for boxes and line feeds
        std::uint32_t run;
        float advance;
        Vec2 place;  // of the pen, or of the box's lower left
    };
    struct Height {
        float ascent = 0, descent = 0;
    };
    void gather();
    std::size_t lineEnd(std::size_t first, float width) const;
    void breakLines(const TextFrame& frame);
    void drawPass(Canvas& canvas, const Affine& world, Color color, std::size_t count, bool outlines) const;

    std::vector<TextRun> m_runs;
    std::vector<Height> m_heights;  // of the runs
    std::vector<Character> m_characters;
    std::vector<Line> m_lines;
    Size m_size;
};

}  // namespace eng
