#pragma once

#include <concepts>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

// Pieces between separators: "a,,b" has three, "" has one. They point into the text.
std::vector<std::string_view> split(std::string_view text, std::string_view separator);
template <std::same_as<std::string> Passing>
void split(Passing&& text, std::string_view separator) = delete;  // it is gone before they are read
std::string join(std::span<const std::string> parts, std::string_view separator);
std::string_view trim(std::string_view text);  // without blanks and line ends around it

// --- characters of UTF-8 texts ----------------------------------------------------------------------------

// The character at a byte, which then moves on to the next one. A broken byte reads as U+FFFD, alone; the end
// as 0.
char32_t nextCharacter(std::string_view text, std::size_t& at);
std::size_t characterCount(std::string_view text);
std::string_view firstCharacters(std::string_view text, std::size_t count);
std::string_view cutToBytes(std::string_view text, std::size_t bytes);  // the characters that fit whole
std::string characterText(char32_t character);

}  // namespace eng
