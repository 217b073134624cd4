#pragma once

#include <functional>
#include <vector>

#include "app/frame/screen.h"
#include "engine/base/life.h"

namespace app {

// While the player looks at the town, what screens need at their first opening is made ready: design tables,
// UI packages, drawn characters, and pictures as far as the graphics card has room. Each piece is small, and
// most of the time is left to the town.
class Preparation {
  public:
    explicit Preparation(const std::vector<ScreenEntry>& screens);

  private:
    void step(double seconds);

    std::vector<std::function<void()>> m_pieces;  // the last one comes first
    double m_rest = 0;                            // seconds until the next one
    eng::Life m_life;
};

}  // namespace app
