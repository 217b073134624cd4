/*
 * Splits, joins and trims texts and walks UTF-8 by character. Counting and cutting go through
 * nextCharacter and so through decode, which makes them agree on where a character ends. The
 * functions that return views point into the caller's text, which must outlive them.
 */
#include "engine/base/text.h"

namespace eng {
namespace {

constexpr char32_t BROKEN = 0xFFFD;

struct Form {
    std::size_t size;   // in bytes
    char32_t smallest;  // a smaller character written this long is broken
};

// The first byte tells the length. Bytes 0x80 to 0xBF only continue a character and those from
// 0xF8 start none, so both get size 0.
Form formOf(unsigned char first) {
    if (first < 0x80) return {1, 0};
    if (first >= 0xC0 && first < 0xE0) return {2, 0x80};
    if (first >= 0xE0 && first < 0xF0) return {3, 0x800};
    if (first >= 0xF0 && first < 0xF8) return {4, 0x10000};
    return {0, 0};
}

// The whole character at the start of a text that isn't empty, or a size of 0 where it is broken.
std::pair<char32_t, std::size_t> decode(std::string_view text) {
    auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    auto [size, smallest] = formOf(byte(0));
    if (size == 1) return {byte(0), 1};
    if (size == 0 || size > text.size()) return {BROKEN, 0};
    // The mask strips the length bits, 0x0F for three bytes. E2 82 AC starts as 2, grows to 0x82
    // and ends as 0x20AC.
    char32_t character = byte(0) & (0x7F >> size);
    for (std::size_t i = 1; i < size; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return {BROKEN, 0};
        character = character << 6 | (byte(i) & 0x3F);
    }
    // Surrogates are halves of UTF-16 pairs, not characters. The smallest value refuses overlong
    // forms such as C0 80 for zero.
    bool surrogate = character >= 0xD800 && character < 0xE000;
    if (character < smallest || character > 0x10FFFF || surrogate) return {BROKEN, 0};
    return {character, size};
}

}  // namespace

std::vector<std::string_view> split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> parts;
    // An empty separator would be found at 0 for ever, so it leaves the text in one part. "a,,b"
    // gives "a", "" and "b"; an empty text gives one empty part.
    for (std::size_t end; !separator.empty() && (end = text.find(separator)) != text.npos;) {
        parts.push_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    parts.push_back(text);
    return parts;
}

std::string join(std::span<const std::string> parts, std::string_view separator) {
    std::string text;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (i) text += separator;
        text += parts[i];
    }
    return text;
}

std::string_view trim(std::string_view text) {
    constexpr std::string_view BLANKS = " \t\r\n";
    std::size_t first = text.find_first_not_of(BLANKS);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

char32_t nextCharacter(std::string_view text, std::size_t& at) {
    // A zero character within the text gives 0 as well, so loops test the position instead.
    if (at >= text.size()) return 0;
    auto [character, size] = decode(text.substr(at));
    // A broken place counts as one character of one byte, so a walk always moves on and picks up
    // the next good character.
    at += size ? size : 1;
    return character;
}

std::size_t characterCount(std::string_view text) {
    std::size_t count = 0;
    for (std::size_t at = 0; at < text.size(); ++count) nextCharacter(text, at);
    return count;
}

std::string_view firstCharacters(std::string_view text, std::size_t count) {
    std::size_t at = 0;
    while (count-- > 0 && at < text.size()) nextCharacter(text, at);
    return text.substr(0, at);
}

std::string_view cutToBytes(std::string_view text, std::size_t bytes) {
    std::size_t end = 0;
    // The end follows only once a character has fitted whole: with 6 bytes allowed, one of 1 byte
    // and two of 3 are cut after 4, as the last would reach 7.
    for (std::size_t next = 0; next < text.size(); end = next) {
        nextCharacter(text, next);
        if (next > bytes) break;
    }
    return text.substr(0, end);
}

// The reverse of decode: each following byte carries six bits, so 0x20AC becomes E2 82 AC.
std::string characterText(char32_t character) {
    auto rest = [&](int shift) { return static_cast<char>(0x80 | (character >> shift & 0x3F)); };
    if (character < 0x80) return {static_cast<char>(character)};
    if (character < 0x800) return {static_cast<char>(0xC0 | character >> 6), rest(0)};
    if (character < 0x10000) return {static_cast<char>(0xE0 | character >> 12), rest(6), rest(0)};
    return {static_cast<char>(0xF0 | character >> 18), rest(12), rest(6), rest(0)};
}

}  // namespace eng
