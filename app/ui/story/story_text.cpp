/*
 * Cuts a story's text into coloured runs from left to right, taking each finished part off the
 * front of the view until no complete mark is left and the rest gets the style's own colour.
 */
#include "app/ui/story/story_text.h"

#include <optional>

#include "engine/ui/markup_reader.h"

namespace app::ui::story {

namespace {

constexpr std::string_view OPENS = "[#", CLOSES = "[/]";
constexpr std::size_t OPENING = 9;  // "[#RRGGBB]"

// Expects `text` to begin at "[#" and parses the seven characters "#RRGGBB" between the brackets.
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
        // If there is no opening, the search starts at npos and finds nothing either, so one test
        // covers both.
        const std::size_t closing = text.find(CLOSES, opening);
        if (closing == text.npos) break;
        const auto color = openingColor(text.substr(opening));
        if (!color) {
            // Steps over the false mark but leaves it in the text: in "[#x [#FF0000]a[/]" the
            // second mark still colours "a".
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

}  // namespace app::ui::story
