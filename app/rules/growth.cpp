/*
 * Moves experience across stages, adds up what is still needed, and looks up what an item gives.
 * The cost of a stage comes from the caller's function, asked with the stage that is being left.
 */
#include "app/rules/growth.h"

#include <algorithm>

namespace app::rules {

Growth grown(Growth now, double gained, int last, const std::function<double(int)>& needed) {
    // Keeps `needed` from being asked for a stage below 1.
    now.stage = std::max(1, now.stage);
    // If stages 1 and 2 take 100 and 200, 50 at stage 1 plus 300 ends at stage 3 with 50. Stage 2
    // with 10, less 50, falls to stage 1 with 60.
    now.exp += gained;
    while (now.exp < 0 && now.stage > 1) now.exp += needed(--now.stage);
    while (now.stage < last && now.exp >= needed(now.stage)) now.exp -= needed(now.stage++);
    return now;
}

double experienceFrom(const eng::Value& useEffect, int kind) {
    constexpr int EXPERIENCE = 8;
    // The first matching effect decides; later ones aren't added.
    for (const eng::Value& effect : useEffect.items())
        if (effect[0].integer() == EXPERIENCE && effect[1].integer() == kind) return effect[2].num();
    return 0;
}

double wayTo(int last, int from, const std::function<double(int)>& needed) {
    double sum = 0;
    for (int stage = std::max(1, from); stage < last; ++stage) sum += needed(stage);
    return sum;
}

}  // namespace app::rules
