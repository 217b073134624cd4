/*
 * Checks alliance names by characters and length, and works out how long a rally gathers.
 */
#include "app/rules/alliance.h"

#include <algorithm>

#include "app/rules/bonus_kinds.h"
#include "app/rules/text_util.h"

namespace app::rules {

bool AllianceName::allows(std::string_view text) const {
    return !ascii || std::ranges::all_of(text, [](unsigned char byte) { return byte < 0x80; });
}

bool AllianceName::accepts(std::string_view text) const {
    const int length = util::getStringLength(text);
    return allows(text) && !util::isInvisible(text) && length >= shortest && length <= longest;
}

double rallySeconds(int choice, const eng::Value& bonuses) {
    constexpr double SHORTEST = 10;
    // Each choice doubles the one before: 1 gives 60 seconds, 3 gives 240; bonuses cannot bring it
    // below 10.
    return std::max(SHORTEST, changed(Measure::RallySeconds, 60 << (choice - 1), bonuses));
}

}  // namespace app::rules
