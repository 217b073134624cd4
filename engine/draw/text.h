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
        float top, bottom;        // distances from the text's top
        float left, right;
    };
    // What one run covers on one line: a place for its picture, or the area of a link.
    struct Piece {
        std::size_t run;
        Rect where;
    };

    TextLayout() = default;
    TextLayout(std::span<const TextRun> runs, const TextFrame& frame = {});

    Size size() const { return m_size; }  // the frame's width, if it has one, else the widest line's
    float widest() const { return m_widest; }
    const std::vector<Line>& lines() const { return m_lines; }
    const std::vector<Piece>& pieces() const { return m_pieces; }

    // Characters count from 0 over all runs, line feeds and boxes included.
    std::size_t characters() const { return m_characters.size(); }
    Vec2 before(std::size_t character) const;  // the lower left corner of a caret there
    std::size_t nearest(Vec2 point) const;     // the caret's place for a touch

    // `world` leads out of the text's space; the colour multiplies those of the runs.
    void draw(Canvas& canvas, const Affine& world, Color color) const;
    // The first characters only, for text that is typed before the reader's eyes.
    void draw(Canvas& canvas, const Affine& world, Color color, std::size_t count) const;

  private:
    struct Character {
        const Glyph* glyph;
        float x, baseline;
        std::uint32_t run;
        std::uint32_t line;
    };
    std::vector<TextRun> m_runs;
    std::vector<Character> m_characters;
    std::vector<Line> m_lines;
    std::vector<Piece> m_pieces;
    Size m_size;
    float m_widest = 0;
};

// The size of a plain text, without drawing it.
Size measureText(const std::string& text, const TextStyle& style, const TextFrame& frame = {});

}  // namespace eng
