#pragma once

#include <cstdint>

namespace eng {

// Time comes in from outside, so that a headless run can play the same every time.
class Clock {
  public:
    virtual ~Clock() = default;
    // Seconds since the start, also while the device sleeps; never back.
    virtual double monotonic() const = 0;
    // Seconds since 1970 as the device believes them.
    virtual double device() const = 0;
};

class SystemClock : public Clock {
  public:
    double monotonic() const override;
    double device() const override;
};

class VirtualClock : public Clock {
  public:
    explicit VirtualClock(double device = 1'750'000'000) : m_device(device) {}
    double monotonic() const override { return m_monotonic; }
    double device() const override { return m_device + m_monotonic; }
    void advance(double seconds) { m_monotonic += seconds; }

  private:
    double m_monotonic = 0;
    double m_device;
};

}  // namespace eng
