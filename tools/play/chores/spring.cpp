// Fetches who has rested in the hot spring and lets the tired ones in.
#include "app/rules/building_kinds.h"
#include "tools/play/chores.h"

namespace play {

void bathe(Player& player) {
    constexpr int MOST = 5;
    if (!player.building(app::buildings::KIND_HOT_SPRING, "build_enter_6.png") ||
        !player.waitFor("hot_springs"))
        return player.note("the hot spring doesn't open");
    player.client.wait(0.6);
    // Row 0 is taken each time, so the loop counts on a bather leaving the waiting list once let
    // in.
    for (int bathers = 0; bathers < MOST; ++bathers) {
        const std::string first = "hot_springs/list_waiting/#0/body";
        if (!player.sees(first)) return;
        // Each one is dropped 120 further to the right: at x 400, 520, 640, 760 and 880, all at
        // height 420.
        player.client.engine().drag(player.client.middleOf(first),
                                    eng::Vec2{400.f + 120.f * static_cast<float>(bathers), 420}, 0.8);
        player.client.wait(0.6);
        if (!player.press("hot_springs.treat/btn_treat", 0.8)) return;
        // A window that is still open means that the bather wasn't taken in, so the rest aren't
        // tried either.
        if (player.client.isOpen("hot_springs.treat") || player.client.isOpen("supplement")) return;
    }
}

}  // namespace play
