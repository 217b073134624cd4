/*
 * Converts between numbers and decimal texts through charconv, which ignores the locale. Both
 * parsers share one template, and numberText asks wholeOf first, so that whole values are written
 * as integers.
 */
#include "engine/base/numbers.h"

#include <charconv>

#include "engine/base/text.h"

namespace eng {
namespace {

template <class Number>
std::optional<Number> parse(std::string_view text) {
    text = trim(text);
    // The library knows no plus sign, but it reads "inf" and "nan".
    bool plus = text.starts_with('+');
    if (plus) text.remove_prefix(1);
    // The minus is skipped for this check only, as from_chars reads it itself. After a plus it
    // isn't skipped, so "+-5" is refused.
    std::string_view digits = text.substr(!plus && text.starts_with('-') ? 1 : 0);
    if (digits.find_first_of(".0123456789") != 0) return std::nullopt;
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // A number must use up the whole text: "12px" fails here, as does a value out of range.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}  // namespace

std::optional<double> parseNumber(std::string_view text) { return parse<double>(text); }
std::optional<std::int64_t> parseWhole(std::string_view text) { return parse<std::int64_t>(text); }

std::optional<std::int64_t> wholeOf(double number) {
    // Negated so that NaN fails too. The upper bound is exclusive because 2^63 itself doesn't fit.
    if (!(number >= -0x1p63 && number < 0x1p63)) return std::nullopt;
    return static_cast<std::int64_t>(number);
}

std::string numberText(double value) {
    auto whole = wholeOf(value);
    if (whole && static_cast<double>(*whole) == value) return std::to_string(*whole);
    constexpr int DIGITS = 14;
    char text[32];
    auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::general, DIGITS).ptr;
    return std::string(text, end);
}

}  // namespace eng
