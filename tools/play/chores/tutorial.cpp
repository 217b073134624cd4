// The tutorial: the player does what it points at.
#include "app/services/game_guide_controller.h"
#include "tools/play/chores.h"

namespace play {

void followTutorial(Player& player) {
    constexpr int CROP_GROWS = 3, GIVES_UP = 20;
    auto step = [] { return app::game_guide_controller->getGuideId(); };
    // `rounds` counts how long the same step has lasted. A new step sets it back to 0, so a long
    // tutorial isn't given up as long as it moves.
    for (int rounds = 0, last = 0; !app::game_guide_controller->isOver(); ++rounds) {
        if (step() != last) rounds = 0;
        last = step();
        if (rounds > GIVES_UP)
            return player.note("the tutorial stands still at step " + std::to_string(last));
        if (player.press("story/btn_skip", 1.5)) continue;
        // These windows are closed before the pointer is followed, as they would lie over what it
        // points at.
        for (const char* screen : {"battle.settle", "hot_springs.reward", "common.rewards_pop"})
            if (player.client.isOpen(screen)) player.tap({667, 700}, 1);
        // From the fifth round at one step on, 30 seconds more pass each time, for things that
        // need time to finish: up to 510 seconds before it is given up.
        if (rounds > CROP_GROWS) player.client.wait(30);
        player.client.follow();
        player.client.wait(1);
    }
}

}  // namespace play
