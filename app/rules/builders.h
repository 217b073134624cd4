#pragma once

namespace app::rules {

inline constexpr int BUILDER_DAYS = 3;  // for which the second builder is hired

}  // namespace app::rules
