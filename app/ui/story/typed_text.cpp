/*
 * Types a text out at one character per 0.1 seconds. The constructor lays out the whole text once
 * and lists the characters that are seen; step() moves m_shown along that list, and draw() shows
 * the layout up to there with the next character fading in over it. As the layout is that of the
 * full text from the start, a word doesn't jump to another line while it is typed.
 */
#include "app/ui/story/typed_text.h"

#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/draw/fonts.h"

namespace app::ui::story {

namespace {

constexpr double EACH = 0.1;
constexpr float LINE_HEIGHT = 35;

// What is left of 35 once the font has taken its share: an ascent of 24 and a descent of 6 leave
// 5.
float spacing(const eng::TextStyle& style) {
    eng::Fonts& fonts = *eng::context().fonts;
    const auto metrics = fonts.metrics(fonts.face(style.font), style.size);
    return LINE_HEIGHT - metrics.ascent - metrics.descent;
}

}  // namespace

TypedText::TypedText(std::vector<eng::TextRun> runs, float width) : m_runs(std::move(runs)) {
    // Without runs there is no first style to space the lines by. m_characters stays empty, so
    // allShown() holds from the start and step() does nothing.
    if (m_runs.empty()) return;
    m_layout = eng::TextLayout(m_runs, {.width = width, .lineSpacing = spacing(m_runs.front().style)});
    std::size_t place = 0;
    for (std::size_t run = 0; run < m_runs.size(); ++run) {
        const std::string& text = m_runs[run].text;
        // `place` counts line feeds too, and goes on from run to run, to match the layout: "a\nb"
        // gives the places 0 and 2.
        for (std::size_t at = 0; at < text.size(); ++place)
            if (const char32_t code = eng::nextCharacter(text, at); code != '\n')
                m_characters.push_back({place, code, run});
    }
}

std::string TypedText::text() const {
    std::string text;
    for (const eng::TextRun& run : m_runs) text += run.text;
    return text;
}

// Doesn't call m_told: step() returns at once from now on, so only typing to the end does that.
void TypedText::showAllText() { m_shown = m_characters.size(); }

void TypedText::step(double seconds) {
    if (allShown()) return;
    // One long step can show several characters: 0.25 seconds from zero show two and leave 0.05,
    // which has the third half faded in.
    for (m_time += seconds; m_time >= EACH && !allShown(); m_time -= EACH) ++m_shown;
    if (allShown()) {
        if (m_told) m_told();
        return;
    }
    const Character& next = m_characters[m_shown];
    m_fading = eng::TextLayout(eng::characterText(next.code), m_runs[next.run].style);
}

void TypedText::draw(eng::Canvas& canvas, const eng::Affine& world, eng::Color color) {
    if (allShown()) return m_layout.draw(canvas, world, color);
    const std::size_t place = m_characters[m_shown].place;
    m_layout.draw(canvas, world, color, place);
    const eng::Rect caret = m_layout.caret(place);
    color.a = static_cast<std::uint8_t>(color.a * std::min(1.0, m_time / EACH));
    m_fading.draw(canvas, world * eng::Affine{.tx = caret.x, .ty = caret.y + caret.height}, color);
}

}  // namespace app::ui::story
