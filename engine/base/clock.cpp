#include "engine/base/clock.h"

#include <chrono>

namespace eng {
namespace {

template <class SomeClock>
double seconds(typename SomeClock::duration duration) {
    return std::chrono::duration<double>(duration).count();
}

}  // namespace

double SystemClock::monotonic() const {
    using std::chrono::steady_clock;
    static const steady_clock::time_point start = steady_clock::now();
    return seconds<steady_clock>(steady_clock::now() - start);
}

double SystemClock::device() const {
    using std::chrono::system_clock;
    return seconds<system_clock>(system_clock::now().time_since_epoch());
}

}  // namespace eng
