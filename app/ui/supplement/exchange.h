#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "app/config_utils/currency.h"
#include "app/game_context.h"
#include "app/ui/supplement/row.h"

// Which items give a currency, and what they give. All of it follows the design tables and what the player
// has.
namespace app {

using ItemsBySort = std::map<int, std::vector<const config::Item*>>;
ItemsBySort itemsBySort();

// First a daily item, then owned ones to use, then those that the shop sells. `prices` replaces prices of the
// shop, by item.
std::vector<SupplementRow> getExchangeList(const config::Currency& currency, const ItemsBySort& items,
                                           const Value& prices);
// An item itself can only be bought; without a row the shop doesn't sell it.
std::vector<SupplementRow> getExchangeList2(const rules::Goods& item);

// How much of the wanted goods one piece of an item gives; of a box of packs the one that the player would
// choose.
std::int64_t yieldOf(const config::Item& item, const rules::Goods& wanted);
// That choice; nothing for items without a choice.
rules::Goods choiceFor(const config::Item& item, const rules::Goods& wanted);

}  // namespace app
