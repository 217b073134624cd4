#pragma once

#include <optional>
#include <vector>

#include "app/game_context.h"
#include "app/rules/goods.h"
#include "engine/base/geometry.h"

namespace app {

// Goods that fly from where they were won to where they go.
struct FlyEntry {
    rules::Goods item;  // or of the type ui_const::TYPE_DAILY_SCORE
    eng::Vec2 start_pos;
    // Without one, currencies 3 to 7 fly to their icons in the HUD, items and the daily score to its bag. For
    // currencies it is a point of the world, as the start is; for items and the daily score y counts from the
    // screen's upper edge, upwards.
    std::optional<eng::Vec2> end_pos = {};
};

struct ItemFly {
    std::vector<FlyEntry> data_list;
    float first_T = 0.2f;  // seconds in which they scatter
    float sec_T = 0.8f;    // seconds of the way

    static ItemFly read(const Value& params);  // as the frame carries it
    Value params() const;
};

// The HUD's currency bar counts up as the first one arrives, so the request that won them leaves it alone
// (see NetParams::notUpdateCurrency). One fly-in doesn't wait for another.
void openItemFly(const ItemFly& fly);

}  // namespace app
