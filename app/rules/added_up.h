#pragma once

#include <vector>

#include "app/rules/goods.h"

namespace app::rules {

// Each kind once, where it stood first, with all there is of it.
std::vector<Goods> addedUp(const std::vector<Goods>& list);

}  // namespace app::rules
