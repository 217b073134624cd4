#pragma once

namespace eng {

// Literal text inside mark-up source stands between these two. No keyboard types them, and quoting drops them
// from the text itself, so nothing that a player writes can end its own quotation.
inline constexpr char QUOTE_BEGIN = '\x02', QUOTE_END = '\x03';

}  // namespace eng
