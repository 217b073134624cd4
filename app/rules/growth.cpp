#include "app/rules/growth.h"

namespace app::rules {

Growth grown(Growth now, double gained, int last, const std::function<double(int)>& needed) {
    now.exp += gained;
    while (now.exp < 0 && now.stage > 1) now.exp += needed(--now.stage);
    while (now.stage < last && now.exp >= needed(now.stage)) now.exp -= needed(now.stage++);
    return now;
}

double wayTo(int last, int from, const std::function<double(int)>& needed) {
    double sum = 0;
    for (int stage = from; stage < last; ++stage) sum += needed(stage);
    return sum;
}

}  // namespace app::rules
