/*
 * Handles UTF-8 text by character for labels and typed names: cutting, measuring, checking and
 * masking. Three measures must be kept apart: bytes, characters, and display width, where ASCII
 * counts 1 and anything else 2. Walking through characters is left to the engine's text functions,
 * while several checks look at single bytes, which works because bytes of 0x80 and above occur
 * only in characters outside ASCII.
 */
#include "app/rules/text_util.h"

#include <algorithm>
#include <cctype>

#include "engine/base/text.h"

namespace app::util {

namespace {

bool isAscii(unsigned char c) { return c < 0x80; }
// Takes an unsigned char because the <cctype> functions are undefined for negative values, which
// bytes of Chinese characters can be where char is signed.
bool isBlank(unsigned char c) { return std::isspace(c); }
int widthOf(std::string_view character) { return isAscii(character[0]) ? 1 : 2; }

}  // namespace

std::vector<std::string> split(std::string_view text) {
    std::vector<std::string> characters;
    for (std::size_t start = 0, at = 0; at < text.size(); start = at) {
        eng::nextCharacter(text, at);
        characters.emplace_back(text.substr(start, at - start));
    }
    return characters;
}

std::string stringToVertical(std::string_view text) { return eng::join(split(text), "\n"); }

int getStringLength(std::string_view text) { return static_cast<int>(eng::characterCount(text)); }

bool isInvisible(std::string_view text) {
    // Wide and zero-width blanks; anything up to the ordinary space, control characters included,
    // counts as blank too. An empty text is invisible.
    constexpr std::u32string_view BLANKS = U"\u00a0\u200b\u3000\ufeff";
    for (std::size_t at = 0; at < text.size();)
        if (const char32_t sign = eng::nextCharacter(text, at);
            sign > U' ' && BLANKS.find(sign) == BLANKS.npos)
            return false;
    return true;
}

std::string subString(std::string_view text, int first, int last) {
    const int count = getStringLength(text);
    // In a text of 5 characters, -2 becomes 4 and -1 becomes 5. Ends outside the text are then
    // pulled in, and a crossed range gives an empty text.
    first = std::max(first < 0 ? first + count + 1 : first, 1);
    last = std::min(last < 0 ? last + count + 1 : last, count);
    if (last < first) return "";
    const std::string_view skipped = eng::firstCharacters(text, first - 1);
    return std::string(eng::firstCharacters(text, last).substr(skipped.size()));
}

int getByteCount(std::string_view text, int byte) {
    auto at = static_cast<std::size_t>(std::max(byte, 1)) - 1;
    const std::size_t begin = at;
    eng::nextCharacter(text, at);
    return static_cast<int>(at - begin);
}

int getLogicByteCount(std::string_view text, int byte) {
    // The byte count is asked first, since behind the end there is no character whose width could
    // be read.
    return getByteCount(text, byte) ? widthOf(text.substr(static_cast<std::size_t>(std::max(byte, 1)) - 1))
                                    : 0;
}

int indexOfString(std::string_view text, int character) {
    const auto before = static_cast<std::size_t>(std::max(character, 1)) - 1;
    // The bytes of all characters before it, plus one: behind one Chinese character of 3 bytes the
    // next begins at byte 4.
    return static_cast<int>(eng::firstCharacters(text, before).size()) + 1;
}

std::string truncateStringByMaxByte(std::string_view text, int width) {
    std::string kept;
    for (const std::string& character : split(text)) {
        width -= widthOf(character);
        // Stops at the first character that doesn't fit, even if a narrower one behind it would.
        if (width < 0) break;
        kept += character;
    }
    return kept;
}

bool regularChinese(std::string_view text) { return !std::ranges::all_of(text, isAscii); }

bool regularNotChinese(std::string_view text) {
    return std::ranges::any_of(text, [](unsigned char c) { return std::isgraph(c) || isBlank(c); });
}

bool regularNotNumber(std::string_view text) {
    return !std::ranges::all_of(text, [](unsigned char c) { return std::isdigit(c); });
}

bool regularCharNumBlank(std::string_view text) {
    return !std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || isBlank(c); });
}

bool regularNamesEN(std::string_view text, bool marksAllowed, int width) {
    for (const std::string& character : split(text)) {
        // A character of 3 bytes passes as a letter, which takes in the common Chinese ones but
        // also other scripts and full-width marks. Those of 2 or 4 bytes are refused even where
        // marks are allowed.
        const bool isLetter = std::isalpha(static_cast<unsigned char>(character[0])) || character.size() == 3;
        const bool isMark = character.size() == 1;
        if (!isLetter && !(isMark && marksAllowed)) return false;
        width -= widthOf(character);
    }
    return width >= 0;
}

bool regularChineseCharNumBlank(std::string_view text, const std::vector<std::string>& banned) {
    auto isMark = [](unsigned char c) { return isAscii(c) && !std::isalnum(c) && !isBlank(c); };
    auto holds = [text](const std::string& word) { return text.find(word) != text.npos; };
    return std::ranges::any_of(text, isMark) || std::ranges::any_of(banned, holds);
}

MaskedText maskWordCheck(std::string text, const std::vector<std::string>& banned) {
    MaskedText masked{std::move(text)};
    for (const std::string& word : banned) {
        // An empty word would be found at the same place forever.
        if (word.empty()) continue;
        const std::string stars(static_cast<std::size_t>(getStringLength(word)), '*');
        // Going on behind the stars keeps a banned "*" from matching its own replacement
        // endlessly. Stars are counted by character, so a word of 6 bytes may shrink to 2. Later
        // words are sought in the text as already masked.
        for (std::size_t at = 0; (at = masked.text.find(word, at)) != std::string::npos; at += stars.size()) {
            masked.text.replace(at, word.size(), stars);
            ++masked.replaced;
        }
    }
    return masked;
}

std::optional<std::pair<int, int>> getLetterIndexsOfWord(std::string_view text, std::string_view word) {
    const std::size_t at = text.find(word);
    if (at == text.npos || word.empty()) return std::nullopt;
    // The search gives a byte offset; the characters before it are the index counted from 0.
    const int first = getStringLength(text.substr(0, at));
    return std::pair(first, first + getStringLength(word) - 1);
}

}  // namespace app::util
