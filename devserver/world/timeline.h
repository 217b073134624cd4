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
    void pretend(std::optional<double> present) { m_pretended = present; }  // none: the clock's again

    // Nothing is taken back: a happening looks whether its reason still stands.
    void at(double time, std::function<void()> happening);
    void run() { runUntil(present()); }

    // What is due by then happens first; the present stands still during the work.
    void during(double moment, const std::function<void()>& work);

  private:
    double present() const;
    void runUntil(double moment);

    std::optional<double> m_pretended;
    double m_offset;  // from the elapsed time of the clock to the world's time
    std::optional<double> m_moment;
    std::multimap<double, std::function<void()>> m_due;
};

}  // namespace dev
