#pragma once

#include <algorithm>
#include <utility>

#include "app/utils/time_util.h"

namespace app {

// For records in which the server says how much is left or grows a second, and not until when: whoever shows
// one brings it up to date by what has passed since. The server's time goes on while the device sleeps.
class PassedSeconds {
  public:
    void restart() { take(); }  // the record is new
    double take() {             // since the last time
        const double now = time_util::serverTime();
        return std::max(0.0, now - std::exchange(m_since, now));
    }

  private:
    double m_since = time_util::serverTime();
};

}  // namespace app
