#include "engine/ui/markup.h"

#include "engine/base/numbers.h"
#include "engine/ui/quotes.h"

namespace eng {

std::string Markup::shortest(double number) { return numberText(number); }

std::string Markup::quoted(std::string_view plain) {
    // What holds none of these can neither begin a tag nor end one that it stands in.
    if (plain.find_first_of("[]<>{}&'\"\x02\x03") == std::string_view::npos) return std::string(plain);
    std::string text(1, QUOTE_BEGIN);
    for (char c : plain)
        if (c != QUOTE_BEGIN && c != QUOTE_END) text += c;
    return text += QUOTE_END;
}

}  // namespace eng
