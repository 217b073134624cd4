#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/config_utils/item.h"
#include "app/config_utils/table.h"
#include "app/rules/goods.h"

namespace app::ui::backpack {

inline constexpr int TABS = 6;

inline constexpr int PIECE = -1;  // in place of the item's sort

// Something in the bag: a kind of item, or one piece of equipment.
struct Entry {
    rules::Goods goods;                  // with how many the player has
    std::string id;                      // of the item, or of the player's piece
    const config::Item* item = nullptr;  // none for a piece
    Row equip;                           // of a piece, and what a drawing or its chip is for
    std::string character_id = {};       // who wears the piece

    int sort() const { return item ? item->item_sort : PIECE; }
    int button() const { return item ? item->button_sort : 0; }
};

// All that the player has, by tab and in the order of the bag.
using Bag = std::array<std::vector<Entry>, TABS>;
Bag getBackpackList();

int tabOf(int itemSort);  // from 1; 0 for a sort that the bag doesn't show

}  // namespace app::ui::backpack
