#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace eng {

// The number that a text writes in decimal, with a sign, a fraction and an exponent where it likes; blanks
// around it don't count. Anything else in the text: none.
std::optional<double> parseNumber(std::string_view text);
std::optional<std::int64_t> parseWhole(std::string_view text);  // digits and a sign only, within 64 bits

// The shortest text of a number: "3", "0.5". Whole numbers have all their digits, others at most 14.
std::string numberText(double value);

// The whole part of a number, or none where 64 bits can't hold it.
std::optional<std::int64_t> wholeOf(double number);

}  // namespace eng
