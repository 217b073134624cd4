/*
 * Turns amounts and digits into display text: app/rules does the conversion, and this layer
 * unpacks the Value and supplies the words.
 */
#include "app/utils/util.h"

#include "app/rules/numbers.h"
#include "app/utils/string_config.h"

namespace app::util {

NumberAndUnit shortNumberParts(const Value& amount, bool decimals) {
    const rules::ShortNumber parts = rules::shortNumber(amount.num(), decimals);
    // The unit is a text key; an empty one is not looked up and leaves the unit empty.
    return {parts.number, *parts.unit ? _(parts.unit) : ""};
}

std::string shortNumber(const Value& amount, bool decimals) {
    const NumberAndUnit parts = shortNumberParts(amount, decimals);
    return parts.number + parts.unit;
}

std::string shortNumberCombat(const Value& amount) { return rules::withSeparators(amount.num()); }

std::string numberToString(std::string_view digits) {
    return rules::chineseNumber(digits, "零一二三四五六七八九", "十百千万十百千亿十百千万十百千");
}

std::string numberToString2(std::string_view digits) {
    return rules::chineseNumber(digits, _("common_money_han_num"), _("common_money_han_unit"));
}

std::vector<Value> eachOf(const Value& records) {
    std::vector<Value> each(records.items().begin(), records.items().end());
    // The keys of a map are dropped, so an id must also stand in the record.
    for (const auto& [key, record] : records.entries()) each.push_back(record);
    return each;
}

}  // namespace app::util
