#pragma once

#include "engine/base/value.h"

namespace app::rules {

// A mail with rewards that nobody has claimed yet isn't cleared away with those that have been read.
inline bool hasUnclaimed(const eng::Value& mail) {
    return !mail["annex"]["reward"].empty() && mail["annex"].integer("is_got") == 0;
}

}  // namespace app::rules
