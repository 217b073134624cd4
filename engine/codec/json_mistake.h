#pragma once

#include <cstddef>
#include <string_view>

namespace eng {

// Where a text breaks the rules of JSON: the first byte that can't stand there. For reports only: the fast
// parser refuses a broken text without saying where.
std::size_t findJsonMistake(std::string_view text);

}  // namespace eng
