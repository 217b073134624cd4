#pragma once

#include <cmath>
#include <string>

namespace app::rules {

// A large amount in short: 12.34 and the key of the word for ten thousands.
struct ShortNumber {
    std::string number = "0";
    const char* unit = "";  // "m_wan", "m_yi", "m_zhao", or empty for an amount that has no unit
};
// Amounts from 100000 on are counted in ten thousands, hundred millions or millions of millions. Up to the
// last they are never rounded up. With decimals they show up to three, as many as the amount needs.
ShortNumber shortNumber(double amount, bool decimals = false);

std::string withSeparators(double amount);  // 1,234,567

// Rounds away from 0, where std::ceil rounds -1.5 to -1.
inline double ceil(double amount) { return amount > 0 ? std::ceil(amount) : std::floor(amount); }

// The digits of a number in Chinese numerals, up to 16 of them: "1305" is 一千三百零五. The first text holds
// the ten numerals, the second the units from the tens on.
std::string chineseNumber(std::string_view digits, std::string_view numerals, std::string_view units);

}  // namespace app::rules
