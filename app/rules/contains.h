/*
 * Tells whether a range holds an item, comparing with == from the front.
 */
#pragma once

#include <algorithm>

namespace app::rules {

template <class List, class Item>
bool contains(const List& list, const Item& item) {
    return std::ranges::find(list, item) != std::ranges::end(list);
}

}  // namespace app::rules
