/*
 * Builds mark-up by joining the sources of its parts and declaring the result a source again.
 * Nothing is made literal here; that has to be done by the time a plain text has become a Markup.
 */
#include "app/utils/rich_text.h"

#include <array>
#include <cstdio>
#include <vector>

#include "app/utils/string_config.h"
#include "engine/base/format.h"

namespace app {

eng::Markup richText(std::string_view key, std::initializer_list<eng::Markup> arguments) {
    std::vector<Value> quoted;
    for (const eng::Markup& argument : arguments) quoted.push_back(argument.source());
    return eng::Markup::source(eng::formatText(_(key), quoted));
}

eng::Markup inColor(eng::Color color, const eng::Markup& text) {
    // Room for "#", six hex digits and the closing zero, as in "#ff8000".
    std::array<char, 8> hex{};
    std::snprintf(hex.data(), hex.size(), "#%02x%02x%02x", color.r, color.g, color.b);
    return eng::Markup::source("[color=" + std::string(hex.data()) + "]" + text.source() + "[/color]");
}

eng::Markup inSize(float points, const eng::Markup& text) {
    return eng::Markup::source("[size=" + eng::numberText(points) + "]" + text.source() + "[/size]");
}

}  // namespace app
