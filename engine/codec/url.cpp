/*
 * Turns text into percent-encoded form and back, byte by byte, so a UTF-8 character of two bytes
 * becomes two %XX.
 */
#include "engine/codec/url.h"

#include <charconv>

namespace eng {
namespace {

bool isPlain(unsigned char byte) {
    return (byte >= 'a' && byte <= 'z') || (byte >= 'A' && byte <= 'Z') || (byte >= '0' && byte <= '9') ||
           byte == '-' || byte == '_' || byte == '.' || byte == '~';
}

// The byte of two hexadecimal digits, or -1.
int hexByte(std::string_view digits) {
    int byte = -1;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), byte, 16);
    // from_chars takes a minus sign and stops at the first character that is no digit, so "-5" and
    // "4G" are ruled out here.
    return digits.size() == 2 && digits[0] != '-' && end == digits.data() + 2 ? byte : -1;
}

}  // namespace

std::string urlEncode(std::string_view text) {
    std::string encoded;
    for (unsigned char byte : text) {
        if (isPlain(byte)) {
            encoded += static_cast<char>(byte);
        } else {
            encoded += {'%', "0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
        }
    }
    return encoded;
}

std::string urlDecode(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // At the end of the text substr gives fewer than two characters, which hexByte turns down,
        // so "50%" stays as it is.
        int byte = text[i] == '%' ? hexByte(text.substr(i + 1, 2)) : -1;
        if (byte >= 0) {
            decoded += static_cast<char>(byte);
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}

}  // namespace eng
