#pragma once

namespace eng {

// Far deeper than any answer, and shallow enough for the stack.
constexpr int DEEPEST_JSON = 256;

}  // namespace eng
