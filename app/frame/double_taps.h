#pragma once

#include "engine/base/life.h"
#include "engine/scene/touch.h"

namespace app {

// The second half of a double tap is not meant for a window that the first one has opened under the finger:
// there it would close the window again, or press a button that nobody has read.
class DoubleTaps {
  public:
    DoubleTaps();
    void windowOpened() { m_opened = true; }

  private:
    eng::Claim began(const eng::Touch& touch);

    eng::Vec2 m_point;
    double m_time = 0;
    bool m_opened = false;  // since the last tap
    eng::Life m_life;
};

}  // namespace app
