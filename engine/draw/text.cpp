/*
 * Sets text as one row of characters over all runs, then as lines. The constructors call gather(),
 * which measures runs and characters, and then breakLines(), which cuts the row into lines and
 * gives each character its place; the other methods only read the result. Character.run is the
 * index into both m_runs and m_heights. Fonts come from the context, for measuring as well as for
 * drawing.
 */
#include "engine/draw/text.h"

#include <cmath>

#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/draw/canvas.h"
#include "engine/draw/fonts.h"

namespace eng {

namespace {

constexpr float TAB = 4;  // blanks wide

// Characters of scripts that are written without blanks between words.
bool standsAlone(char32_t c) {
    return c == 0 || (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xAC00 && c <= 0xD7A3) ||
           (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFE30 && c <= 0xFE4F) || (c >= 0xFF00 && c <= 0xFFEF) ||
           c >= 0x20000;
}

bool opens(char32_t c) {
    return std::u32string_view(U"([{<“‘（〔［｛《〈「『【").find(c) != std::u32string_view::npos;
}

bool closes(char32_t c) {
    return std::u32string_view(U")]}>”’）〕］｝》〉」』】,.!?:;%，。！？：；、…—％").find(c) !=
           std::u32string_view::npos;
}

// Blanks stay with the word before them: in "ab  cd" the only break is after the second blank.
// Without a blank, a break needs a character that stands alone on one side.
bool mayBreak(char32_t before, char32_t after) {
    if (before == ' ') return after != ' ';
    if (after == ' ' || (before && opens(before)) || (after && closes(after))) return false;
    return standsAlone(before) || standsAlone(after);
}

}  // namespace

TextLayout::TextLayout(std::span<const TextRun> runs, const TextFrame& frame)
    : m_runs(runs.begin(), runs.end()) {
    // breakLines() reads the last run's height, so without runs there are no lines at all. An
    // empty string in the other constructor still gives one empty line.
    if (m_runs.empty()) return;
    gather();
    breakLines(frame);
}

TextLayout::TextLayout(const std::string& text, const TextStyle& style, const TextFrame& frame) {
    m_runs.push_back({text, style, {}});
    gather();
    breakLines(frame);
}

void TextLayout::gather() {
    Fonts& fonts = *context().fonts;
    for (std::uint32_t run = 0; run < m_runs.size(); ++run) {
        const auto& [text, style, box] = m_runs[run];
        const Face& face = fonts.face(style.font);
        auto [ascent, descent] = fonts.metrics(face, style.size);
        if (box.width > 0 || box.height > 0) {
            // With ascent 20, descent 4 and a box 30 high, middle is 8 and the box reaches 23
            // above the baseline and 7 below.
            float middle = (ascent - descent) / 2;  // of the letters around the box
            m_heights.push_back({middle + box.height / 2, box.height / 2 - middle});
            m_characters.push_back({0, nullptr, run, box.width, {}});
            continue;
        }
        m_heights.push_back({ascent, descent});
        for (std::size_t at = 0; at < text.size();) {
            char32_t code = nextCharacter(text, at);
            const bool tab = code == '\t';
            // A tab borrows the blank's glyph at four times its advance but keeps its own code, so
            // it does not count as a blank where lines break.
            const Glyph* glyph = code == '\n' ? nullptr : &fonts.glyph(face, style.size, tab ? U' ' : code);
            m_characters.push_back({code, glyph, run, glyph ? glyph->advance * (tab ? TAB : 1) : 0, {}});
        }
    }
}

// Where the line ends that begins with a character: after a line feed, or where it has to break.
std::size_t TextLayout::lineEnd(std::size_t first, float width) const {
    float x = 0;
    std::size_t lastBreak = first;
    for (std::size_t i = first; i < m_characters.size(); ++i) {
        const Character& character = m_characters[i];
        if (character.code == '\n') return i + 1;
        // Noted before the width is tested, as the character that does not fit may itself begin
        // the next line. At width 50 and 10 for each character, "aaa bbb" overflows at the second
        // b and breaks before the first.
        if (i > first && mayBreak(m_characters[i - 1].code, character.code)) lastBreak = i;
        x += character.advance;
        // Blanks may hang over the edge; the small allowance takes up rounding in the sum of
        // advances.
        bool fits = width <= 0 || x <= width + 0.01f || character.code == ' ';
        // A word wider than the line is cut where it overflows, but not before its first
        // character, or breakLines() would not get on.
        if (!fits && i > first) return lastBreak > first ? lastBreak : i;
    }
    return m_characters.size();
}

void TextLayout::breakLines(const TextFrame& frame) {
    float widest = frame.width, top = 0;
    std::size_t first = 0;
    // A line gives a character to the next one, where only one would stand otherwise.
    const auto leavingNoneAlone = [&](std::size_t last) {
        constexpr std::size_t SHORT = 4,
                              MOST = 6;  // characters of a line that gives none, and that one gives
        // The first test also covers an empty line, where last - 1 must not be read.
        if (last - first <= SHORT || m_characters[last - 1].code == '\n') return last;
        int left = 0;
        for (std::size_t i = last; i < m_characters.size() && m_characters[i].code != '\n'; ++i)
            if (!closes(m_characters[i].code) && ++left > 1) return last;
        // Goes back to the nearest allowed break. If a line of ten Chinese characters leaves one
        // and a full stop, the tenth moves down too.
        for (std::size_t at = last - 1; left == 1 && at > first && last - at <= MOST; --at)
            if (mayBreak(m_characters[at - 1].code, m_characters[at].code)) return at;
        return last;
    };
    while (true) {
        std::size_t last = leavingNoneAlone(lineEnd(first, frame.width));
        bool feed = last > first && m_characters[last - 1].code == '\n';
        bool empty = first == last;

        // Only an empty text or a final line feed leads to a line without characters; it is as
        // high as the last run.
        Height height = empty ? m_heights.back() : Height{};
        float width = 0, inked = 0;  // blanks at a line's end do not count
        for (std::size_t i = first; i < last; ++i) {
            const Character& character = m_characters[i];
            height.ascent = std::max(height.ascent, m_heights[character.run].ascent);
            height.descent = std::max(height.descent, m_heights[character.run].descent);
            width += character.advance;
            if (character.code != ' ') inked = width;
        }
        // The right side holds only the width until the loop below knows the widest line and can
        // align. The text's last line counts its trailing blanks, so the caret at the end stands
        // behind them.
        m_lines.push_back({first, last, top, top - height.ascent - height.descent, 0,
                           last == m_characters.size() ? width : inked});
        for (std::size_t i = first; i < last; ++i) m_characters[i].place.y = top - height.ascent;
        widest = std::max(widest, m_lines.back().right);
        top = m_lines.back().bottom - frame.lineSpacing;
        first = last;
        if (first == m_characters.size() && !feed) break;
    }

    for (Line& line : m_lines) {
        line.left = ((frame.width > 0 ? frame.width : widest) - line.right) * frame.align;
        line.right += line.left;
        float x = line.left;
        for (std::size_t i = line.first; i < line.last; ++i) {
            Character& character = m_characters[i];
            character.place.x = x;
            // Goes from the baseline down to the box's lower edge, which pieces() takes as it is.
            if (character.code == 0) character.place.y -= m_heights[character.run].descent;
            x += character.advance;
        }
    }
    m_size = {frame.width > 0 ? frame.width : widest, -m_lines.back().bottom};
}

std::vector<TextLayout::Piece> TextLayout::pieces() const {
    std::vector<Piece> pieces;
    for (const Line& line : m_lines)
        for (std::size_t i = line.first; i < line.last; ++i) {
            const Character& character = m_characters[i];
            Height height = m_heights[character.run];
            if (i == line.first || m_characters[i - 1].run != character.run) {
                float bottom = character.code ? character.place.y - height.descent : character.place.y;
                pieces.push_back(
                    {character.run, {character.place.x, bottom, 0, height.ascent + height.descent}});
            }
            pieces.back().where.width += character.advance;
        }
    return pieces;
}

Rect TextLayout::caret(std::size_t character) const {
    if (m_lines.empty()) return {};
    const Line* line = &m_lines.back();
    // Lines are in order, so the first whose end lies behind the character holds it. Anything past
    // the end falls to the last line's right edge.
    for (const Line& each : m_lines)
        if (character < each.last) {
            line = &each;
            break;
        }
    float x = character < line->last ? m_characters[character].place.x : line->right;
    return {x, line->bottom, 0, line->top - line->bottom};
}

std::size_t TextLayout::nearest(Vec2 point) const {
    if (m_lines.empty()) return 0;
    const Line* line = &m_lines.back();
    for (const Line& each : m_lines)
        if (point.y > each.bottom) {
            line = &each;
            break;
        }
    // The left half of a character means the place before it, the right half the place after.
    for (std::size_t i = line->first; i < line->last; ++i)
        if (point.x < m_characters[i].place.x + m_characters[i].advance / 2) return i;
    // The place after a line feed belongs to the next line, so the answer stays before it.
    bool feed = line->last > line->first && m_characters[line->last - 1].code == '\n';
    return feed ? line->last - 1 : line->last;
}

void TextLayout::draw(Canvas& canvas, const Affine& world, Color color, std::size_t count) const {
    if (m_characters.empty() || canvas.hides(world, {0, -m_size.height, m_size.width, m_size.height})) return;
    Affine place = world;
    // Whole pixels keep letters sharp, as long as the text is neither scaled nor turned.
    float pixels = context().fonts->pixelsPerPoint();
    if (std::abs(world.a - 1) < 1e-4f && std::abs(world.d - 1) < 1e-4f && world.b == 0 && world.c == 0) {
        // At 2 pixels per point an origin of 10.3 becomes 10.5, which is pixel 21.
        place.tx = std::round(world.tx * pixels) / pixels;
        place.ty = std::round(world.ty * pixels) / pixels;
    }
    drawPass(canvas, place, color, count, true);  // first all outlines: none may lie over a neighbour
    drawPass(canvas, place, color, count, false);
}

void TextLayout::drawPass(Canvas& canvas, const Affine& world, Color color, std::size_t count,
                          bool outlines) const {
    Fonts& fonts = *context().fonts;
    float pixels = fonts.pixelsPerPoint();
    auto whole = [pixels](float points) { return std::round(points * pixels) / pixels; };
    for (std::size_t i = 0; i < std::min(count, m_characters.size()); ++i) {
        const Character& character = m_characters[i];
        const TextStyle& style = m_runs[character.run].style;
        if (!character.glyph || (outlines && style.outline <= 0)) continue;
        const Glyph::Picture& picture = fonts.picture(*character.glyph, outlines ? style.outline : 0);
        if (!picture.image) continue;
        // Advances add up to fractions, so each pen place is rounded as well; a world on whole
        // pixels would not be enough.
        Vec2 corner = Vec2{whole(character.place.x), whole(character.place.y)} + picture.offset;
        canvas.image(*picture.image, world,
                     {corner.x, corner.y, picture.image->size.width, picture.image->size.height},
                     color * (outlines ? style.outlineColor : style.color));
    }
}

}  // namespace eng
