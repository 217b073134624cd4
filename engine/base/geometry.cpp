/*
 * Reads a hex colour by gathering its digits in one 32-bit number, red in the highest byte, then
 * cutting that into channels.
 */
#include "engine/base/geometry.h"

namespace eng {

std::optional<Color> parseColor(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    std::uint32_t bits = 0;
    for (char c : text.substr(1)) {
        int digit = c >= '0' && c <= '9'                 ? c - '0'
                    : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10
                                                         : -1;
        if (digit < 0) return std::nullopt;
        bits = bits << 4 | static_cast<std::uint32_t>(digit);
    }
    // Six digits fill only 24 bits, so an opaque alpha is appended: "#102030" becomes 0x102030FF.
    if (text.size() == 7) bits = bits << 8 | 255;
    return Color{static_cast<std::uint8_t>(bits >> 24), static_cast<std::uint8_t>(bits >> 16),
                 static_cast<std::uint8_t>(bits >> 8), static_cast<std::uint8_t>(bits)};
}

}  // namespace eng
