#include "app/ui/story/story_text.h"

#include <optional>

#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/draw/fonts.h"
#include "engine/ui/markup_reader.h"

namespace app::ui::story {

namespace {

constexpr std::string_view OPENS = "[#", CLOSES = "[/]";
constexpr std::size_t OPENING = 9;  // "[#RRGGBB]"

std::optional<eng::Color> openingColor(std::string_view text) {
    if (text.size() < OPENING || text[OPENING - 1] != ']') return std::nullopt;
    return eng::parseColor(text.substr(1, OPENING - 2));
}

}  // namespace

std::vector<eng::TextRun> formatDialog(std::string_view text, const eng::TextStyle& style) {
    std::vector<eng::TextRun> runs;
    auto write = [&](std::string_view piece, eng::Color color) {
        if (piece.empty()) return;
        runs.push_back({std::string(piece), style, {}});
        runs.back().style.color = color;
    };
    std::size_t searched = 0;
    while (true) {
        const std::size_t opening = text.find(OPENS, searched);
        const std::size_t closing = text.find(CLOSES, opening);
        if (closing == text.npos) break;
        const auto color = openingColor(text.substr(opening));
        if (!color) {
            searched = opening + OPENS.size();
            continue;
        }
        write(text.substr(0, opening), style.color);
        write(text.substr(opening + OPENING, closing - opening - OPENING), *color);
        text.remove_prefix(closing + CLOSES.size());
        searched = 0;
    }
    write(text, style.color);
    return runs;
}

std::vector<eng::TextRun> wrap(std::vector<eng::TextRun> runs, float limit) {
    eng::Fonts& fonts = *eng::context().fonts;
    float width = 0;
    for (eng::TextRun& run : runs) {
        const eng::Face& face = fonts.face(run.style.font);
        std::string wrapped;
        for (std::size_t at = 0; at < run.text.size();) {
            const char32_t character = eng::nextCharacter(run.text, at);
            if (character == '\n') {
                width = 0;
            } else {
                if (width > limit) {
                    wrapped += '\n';
                    width = 0;
                }
                width += fonts.glyph(face, run.style.size, character).advance;
            }
            wrapped += eng::characterText(character);
        }
        run.text = std::move(wrapped);
    }
    return runs;
}

}  // namespace app::ui::story
