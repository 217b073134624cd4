#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Texts by character: names that players type, and labels written from top to bottom.
namespace app::util {

std::vector<std::string> split(std::string_view text);  // its characters
std::string stringToVertical(std::string_view text);    // one character a line
int getStringLength(std::string_view text);             // in characters
bool isInvisible(std::string_view text);                // nothing but blanks, however wide

// Characters from `first` to `last`, counted from 1; below 0 from the end, where -1 is the last one.
std::string subString(std::string_view text, int first, int last = -1);

// Of the character that begins at a byte, counted from 1: its bytes, and its width. 0 behind the end.
int getByteCount(std::string_view text, int byte);
int getLogicByteCount(std::string_view text, int byte);
// The byte at which a character begins, both counted from 1; for one past the last, the byte behind the end.
int indexOfString(std::string_view text, int character);

// As many characters as fit; a Chinese one is as wide as two letters.
std::string truncateStringByMaxByte(std::string_view text, int width = 10);

bool regularChinese(std::string_view text);       // holds anything but ASCII
bool regularNotChinese(std::string_view text);    // holds an ASCII letter, digit, blank or mark
bool regularNotNumber(std::string_view text);     // holds anything but digits
bool regularCharNumBlank(std::string_view text);  // holds anything but ASCII letters, digits and blanks
// Letters and Chinese characters only, unless `marksAllowed`, and no wider than `width`.
bool regularNamesEN(std::string_view text, bool marksAllowed = false, int width = 12);
// Holds one of the banned words, or anything but letters, digits, blanks and Chinese characters.
bool regularChineseCharNumBlank(std::string_view text, const std::vector<std::string>& banned);

// Each character of a banned word becomes a "*".
struct MaskedText {
    std::string text;
    int replaced = 0;  // words
};
MaskedText maskWordCheck(std::string text, const std::vector<std::string>& banned);

// The places of the first and the last character of a word in the text, counted from 0.
std::optional<std::pair<int, int>> getLetterIndexsOfWord(std::string_view text, std::string_view word);

}  // namespace app::util
