/*
 * Cuts one table cell into the lines of a dialogue, first at "],[" and then at commas; an empty
 * cell gives no lines.
 */
#include "app/ui/drama/lines.h"

#include "engine/base/text.h"
#include "engine/base/value.h"

namespace app::ui::drama {

namespace {

std::string without(char bracket, std::string_view field) {
    std::string text(field);
    std::erase(text, bracket);
    return text;
}

}  // namespace

std::vector<Line> readLines(std::string_view detail) {
    std::vector<Line> lines;
    if (detail.empty()) return lines;
    for (std::string_view piece : eng::split(detail, "],[")) {
        std::vector<std::string_view> fields = eng::split(piece, ",");
        // Gives every piece exactly four fields: missing ones become empty, and what follows a
        // fourth comma is dropped.
        fields.resize(4);
        lines.push_back({.text = without('[', fields[0]),
                         .speaker = std::string(fields[1]),
                         .character = std::string(fields[2]),
                         .side = static_cast<int>(eng::Value(without(']', fields[3])).integer())});
    }
    return lines;
}

}  // namespace app::ui::drama
