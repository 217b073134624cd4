#pragma once

#include <string>
#include <string_view>

#include "engine/base/expected.h"
#include "engine/base/value.h"

namespace eng {

// A whole JSON text. The error names the source, the line and the column. null in a map leaves its key out.
Expected<Value> parseJson(std::string_view text, std::string_view source = "JSON");

// On one line. Entries keep their order and number keys become texts; functions and objects are left out, in
// a list they are null. Nesting that parseJson would refuse is a Fault.
std::string writeJson(const Value& value);

}  // namespace eng
