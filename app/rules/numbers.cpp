#include "app/rules/numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "app/rules/text_util.h"
#include "engine/base/numbers.h"

namespace app::rules {

namespace {

std::string fixed(double number, int decimals) {
    char text[330];
    auto end = std::to_chars(text, text + sizeof text, number, std::chars_format::fixed, decimals);
    return {text, end.ptr};
}

double floorTo(double amount, double step) { return std::floor(amount / step) * step; }

// The decimals that show an amount counted in `unit` exactly, at most three.
int neededDecimals(double amount, double unit) {
    int decimals = 0;
    for (double step = unit; decimals < 3 && std::fmod(amount, step) != 0; step /= 10) ++decimals;
    return decimals;
}

}  // namespace

ShortNumber shortNumber(double amount, bool decimals) {
    if (!(amount > 0)) return {};
    if (amount < 1e5) return {fixed(std::floor(amount), 0), ""};
    if (amount >= 1e12) return {fixed(floorTo(amount, 1e9) / 1e12, decimals ? 3 : 0), "m_zhao"};
    const double unit = amount < 1e8 ? 1e4 : 1e8;
    const int places = decimals ? neededDecimals(amount, unit) : 0;
    return {fixed(floorTo(amount, unit / std::pow(10, places)) / unit, places),
            amount < 1e8 ? "m_wan" : "m_yi"};
}

std::string withSeparators(double amount) {
    std::string text = eng::numberText(amount);
    const std::size_t first = text.starts_with('-') ? 1 : 0;
    std::size_t at = std::min(text.find('.'), text.size());
    while (at > first + 3) text.insert(at -= 3, ",");
    return text;
}

std::string chineseNumber(std::string_view digits, std::string_view numerals, std::string_view units) {
    const std::vector<std::string> numeral = util::split(numerals), unit = util::split(units);
    std::string text;
    int zeros = 0;  // in a row, before this digit
    for (std::size_t i = 0; i < digits.size(); ++i) {
        const std::size_t place = digits.size() - 1 - i;  // from the right; the last digit has no unit
        const std::size_t digit = digits[i] - '0';
        if (digit >= numeral.size() || place > unit.size()) return std::string(digits);
        zeros = digit ? 0 : zeros + 1;
        if (digit && i > 0 && digits[i - 1] == '0') text += numeral[0];
        if (digit) text += numeral[digit];
        // A group of four keeps its 万 or 亿 even when it ends in zeros, but not when it is empty.
        if (place > 0 && (digit || (place % 4 == 0 && zeros < 4))) text += unit[place - 1];
    }
    if (text.empty() && zeros) return numeral[0];
    const bool isTen = digits.size() == 2 && digits[0] == '1';  // 十二, not 一十二
    return isTen ? text.substr(numeral[1].size()) : text;
}

}  // namespace app::rules
