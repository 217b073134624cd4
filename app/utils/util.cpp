#include "app/utils/util.h"

#include "app/rules/numbers.h"
#include "app/utils/string_config.h"

namespace app::util {

NumberAndUnit shortNumberParts(const Value& amount, bool decimals) {
    const rules::ShortNumber parts = rules::shortNumber(amount.num(), decimals);
    return {parts.number, *parts.unit ? _(parts.unit) : ""};
}

std::string shortNumber(const Value& amount, bool decimals) {
    const NumberAndUnit parts = shortNumberParts(amount, decimals);
    return parts.number + parts.unit;
}

std::string shortNumberCombat(const Value& amount) { return rules::withSeparators(amount.num()); }

std::string numberToString(std::string_view digits) {
    return rules::chineseNumber(digits, _("common_money_han_num"), _("common_money_han_unit"));
}

}  // namespace app::util
