#pragma once

#include <string>

namespace eng {

class KeyValueStore;

// What notches and round corners take of the screen, in points of the design size.
struct Insets {
    float left = 0, right = 0, top = 0, bottom = 0;
};

class Device {
  public:
    explicit Device(KeyValueStore& store);

    const char* platform() const { return "linux"; }
    const std::string& id() const { return m_id; }  // random, the same in every run
    int pointerWidth() const { return 8 * sizeof(void*); }
    Insets insets() const { return m_insets; }
    void setInsets(Insets insets) { m_insets = insets; }  // a desktop has none; to see how a phone looks

  private:
    std::string m_id;
    Insets m_insets;
};

}  // namespace eng
