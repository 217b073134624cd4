#pragma once

#include <cstdint>

#include "app/game_context.h"

namespace app {

// Hears the server's midnight. Daily things begin anew then: the client asks once how it stands, and tells
// all screens UI_EVENT::NEW_DAY.
class DayClock {
  public:
    DayClock();

  private:
    void tick();

    std::int64_t m_day = 0;  // none before the player is known
    eng::Life m_life;
};

inline Service<DayClock> day_clock{"day_clock"};

}  // namespace app
