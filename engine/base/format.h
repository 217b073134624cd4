#pragma once

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/value.h"

namespace eng {

// Fills the places of a looked-up text: %s, %d, %02d, %5.2f, %-8s, %% and %2$s for the second argument. It
// takes whatever comes: a missing argument leaves its place empty, one too many is ignored, a word where a
// number is wanted stands as it is, and a % that opens nothing known is a plain one.
std::string formatText(std::string_view pattern, std::span<const Value> arguments);
inline std::string formatText(std::string_view pattern, std::initializer_list<Value> arguments) {
    return formatText(pattern, std::span<const Value>(arguments.begin(), arguments.size()));
}

}  // namespace eng
