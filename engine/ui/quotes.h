#pragma once

namespace eng {

// Literal text inside mark-up source stands between these two. No keyboard types them, and quoting drops them
// from the text itself, so nothing that a player writes can end its own quotation.
inline constexpr char quoteBegin = '\x02', quoteEnd = '\x03';

}  // namespace eng
