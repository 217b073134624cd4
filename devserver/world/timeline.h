#pragma once

#include <functional>
#include <map>
#include <optional>

namespace dev {

// The world's own time and what is due in it. It runs on the injected clock and can be made to jump; what
// falls into a jump happens in its order and sees its own moment as the present.
class Timeline {
  public:
    Timeline();

    double now() const;  // Unix time
    void skip(double seconds) { m_offset += seconds; }

    // Nothing is taken back: a happening looks whether its reason still stands.
    void at(double time, std::function<void()> happening);
    void run();

  private:
    double present() const;

    double m_offset;  // from the elapsed time of the clock to the world's time
    std::optional<double> m_moment;
    std::multimap<double, std::function<void()>> m_due;
};

}  // namespace dev
