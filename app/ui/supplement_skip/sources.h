#pragma once

#include <string>
#include <vector>

#include "app/config_utils/item.h"
#include "app/config_utils/skip.h"
#include "app/rules/goods.h"

namespace app::ui::supplement_skip {

// A way to get an item.
struct Source {
    enum class Kind { Skip, Combine, Use };  // the pages of the row's layout
    Kind actionType = Kind::Skip;
    const config::Skip* skip = nullptr;
    // What the drawing is combined from, and how many it takes; or the box that holds a piece of it, and how
    // many the player has.
    rules::Goods item;
    rules::Goods choice;  // the entry of that box
};

// For a drawing, combining it from its chips comes first, and for both a box with such chips.
std::vector<Source> sourcesOf(const config::Item& item);

}  // namespace app::ui::supplement_skip
