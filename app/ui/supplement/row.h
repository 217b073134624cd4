#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/config_utils/item.h"
#include "app/rules/goods.h"
#include "engine/base/geometry.h"

// What the pops show that let a player use items, or buy and use them: the supplement pop and all that are
// built on it.
namespace app {

struct SupplementRow {
    // The pages of a row's layout. Of a daily item there is one at most, and its row stays when it is used.
    enum class Kind { Daily, Use, Buy, DailyUsed };
    Kind gotType = Kind::Use;
    const config::Item* config = nullptr;
    std::int64_t amount = 0;  // that the player has
    std::int64_t price = 0;   // of one, in crystal
    std::string story = {};   // empty: that of the item
};

// The rows under one tab.
struct SupplementNeed {
    static constexpr int NO_GOAL = -1;
    rules::Goods goods;  // the count is what the player is to have, or NO_GOAL
    std::string name;
    std::vector<SupplementRow> exchangeList;
};

// What the view posts. All but SelectTab, which carries a tab from 1, carry Value::object(SupplementTap).
enum class SupplementMsg { Use = 1, SelectTab = 2, UseMany = 3, BuyAndUse = 4, UseDaily = 5 };

struct SupplementTap {
    SupplementRow row;
    std::int64_t num = 1;
    eng::Vec2 icon;  // where the row's picture is, in the world: rewards fly from there
};

}  // namespace app
