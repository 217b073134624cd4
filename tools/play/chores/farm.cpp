// Harvests what is ripe and sows what will be ripe at the next visit.
#include <map>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/seed.h"
#include "app/ui/field/site.h"
#include "app/vo/buildings.h"
#include "tools/play/chores.h"

namespace play {

namespace {

// Harvests the plots, opens the seeds through the first plot and drags the best seed onto the
// plots one by one. bestSeed() works from the configuration alone and returns a tab and a row,
// which hold as long as the screen lists the seeds in table order. The tab must be pressed before
// the row is looked for.
constexpr int FARM = app::buildings::KIND_FARM;
// In seconds, which makes 14400; a seed that grows longer is passed over.
constexpr int TILL_NEXT_VISIT = 4 * 3600;

std::string site(int number, const char* part) { return "field/site_" + std::to_string(number) + "/" + part; }

// The seeds stand in the tab of their sort, in the order of their table.
struct Place {
    int tab = 1, row = 0;
};
Place bestSeed() {
    const int level = app::buildings::playerLevel(FARM);
    std::map<int, int> rows;
    Place best;
    int most = 0;
    for (const auto& seed : app::config_tables->all<app::config::ProduceSeed>()) {
        // The row is counted before the seed is judged, so those passed over still take their
        // place. If the first two of a sort don't qualify, the third has row 2.
        const Place place{.tab = seed.sort, .row = rows[seed.sort]++};
        // Of equal yields the earlier seed stays. When none qualifies, the first row of tab 1 is
        // the answer.
        if (seed.build_lv > level || seed.grow_time > TILL_NEXT_VISIT || seed.yield <= most) continue;
        most = seed.yield;
        best = place;
    }
    return best;
}

}  // namespace

void tendFarm(Player& player) {
    if (!player.touchBuilding(app::buildings::KIND_FIELD) || !player.waitFor("field"))
        return player.note("the farm doesn't open");
    player.client.wait(0.8);
    for (int number = 4; number <= app::ui::field::LAST_PLOT; ++number)
        player.press(site(number, "harvest"), 0.5);
    if (!player.press(site(app::ui::field::FIRST_PLOT, "hit"), 0.6)) return;
    if (!player.press("field/holder/build_enter_7.png", 0.8)) return;
    const Place best = bestSeed();
    player.press("field/tab_" + std::to_string(best.tab));
    const std::string seed = "field/list_seeds/#" + std::to_string(best.row);
    for (int plot = app::ui::field::FIRST_PLOT; plot <= app::ui::field::LAST_PLOT; ++plot) {
        // Looked at again for each plot, as sowing can change what shows.
        if (!player.sees(seed) || !player.sees(site(plot, "hit"))) continue;
        player.client.engine().drag(player.client.middleOf(seed), player.client.middleOf(site(plot, "hit")),
                                    0.5);
        player.client.wait(0.5);
    }
}

}  // namespace play
