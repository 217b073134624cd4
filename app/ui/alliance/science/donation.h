#pragma once

#include <functional>
#include <vector>

#include "app/rules/goods.h"
#include "app/ui/alliance/science/science_data.h"

// What members give for a technology or a skill: the right side of the layout "pop_common_lvup".
namespace app::ui::alliance::science {

struct Donation {
    std::int64_t points = 0, target = 0;
    int currency = 0;    // of the points, for their picture
    rules::Goods goods;  // what one gives in place of crystal

    bool isFull() const { return points >= target; }
};

// Its buttons post "donate1" (crystal) and "donate2" (goods).
void showDonation(eng::Component& window, const Donation& donation, const Giving& giving);
void showChance(eng::Component& window, const Donation& donation, const Giving& giving);  // every second

// Whether the player can give now; whoever can't is told why, and led to more of the goods. `refreshed` runs
// when they come back from there.
bool canGiveCrystal(const Giving& giving);
bool canGiveGoods(const Donation& donation, const Giving& giving, std::function<void()> refreshed);

rules::Goods crystalPrice(const Giving& giving);

}  // namespace app::ui::alliance::science
