#pragma once

#include <memory>

namespace eng {

// Whoever owns a node or a widget holds it so.
template <class T>
using Ref = std::shared_ptr<T>;

}  // namespace eng
