#include "engine/base/clock.h"

#include <chrono>
#include <ctime>

namespace eng {
namespace {

// Unlike std::chrono::steady_clock it goes on while the computer sleeps.
double sinceBoot() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

}  // namespace

double SystemClock::monotonic() const {
    static const double start = sinceBoot();
    return sinceBoot() - start;
}

double SystemClock::device() const {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

}  // namespace eng
