// Draws what is free, and what tickets are for.
#include "tools/play/chores.h"

namespace play {

void summon(Player& player) {
    constexpr int POOLS = 3, MOST = 6;
    if (!player.building(14, "build_enter_14.png")) return;
    if (!player.waitFor("gacha")) return player.note("the summoning doesn't open");
    player.client.wait(0.5);
    for (int pool = 0; pool < POOLS; ++pool) {
        if (!player.press("gacha/list_pools/#" + std::to_string(pool), 0.4)) continue;
        // At most six draws from a pool. A pool without a row was skipped above.
        for (int draws = 0; draws < MOST; ++draws) {
            const bool all = player.sees("gacha/btn_all");
            player.press(all ? "gacha/btn_all" : "gacha/btn_one", 0.6);
            // The button for all is preferred, and its question gets a yes. After a single draw
            // calm says no to a question, so the order of these two answers matters.
            if (all)
                player.agree();
            else
                player.calm();  // without a ticket it would cost crystals
            // If the writing doesn't open, nothing was drawn, and the next pool follows.
            if (!player.client.isOpen("gacha.write")) break;
            player.client.wait(1);
            player.client.engine().drag({500, 300}, {800, 450}, 0.5);
            player.waitFor("gacha.result");
            // The results may need several touches; each calm answers what shows, and 40 rounds
            // are the limit.
            for (int waits = 0; waits < 40 && player.client.isOpen("gacha.result"); ++waits) player.calm();
        }
    }
}

}  // namespace play
