#include "app/rules/alliance.h"

#include <algorithm>

#include "app/rules/text_util.h"

namespace app::rules {

bool AllianceName::allows(std::string_view text) const {
    return !ascii || std::ranges::all_of(text, [](unsigned char byte) { return byte < 0x80; });
}

bool AllianceName::accepts(std::string_view text) const {
    const int length = util::getStringLength(text);
    return allows(text) && !util::isInvisible(text) && length >= shortest && length <= longest;
}

}  // namespace app::rules
