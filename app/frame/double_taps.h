#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/key.h"
#include "engine/base/life.h"
#include "engine/scene/node.h"

namespace app {

// The second half of a double tap belongs to what the first one has hit. Where something else lies by then,
// such as a window that has opened, the next row of a list, or a button that is about another thing, nobody
// has seen it yet: such a tap does nothing, and neither do those that follow it as quickly. Pages may be
// turned and windows left in a hurry.
class DoubleTaps {
  public:
    // `waits`: an answer is on the way. What it brings will be new as well, however late it comes.
    explicit DoubleTaps(std::function<bool()> waits);
    void windowOpened() { m_opened = true; }

  private:
    // What a tap is for.
    struct Aim {
        std::weak_ptr<const eng::Node> node;
        std::vector<eng::Key> subjects;  // its own, and those of all around it
        std::string words;               // what it says
        eng::Command command = eng::Command::None;
    };
    static Aim aimAt(eng::Vec2 world);
    bool isLast(const Aim& aim) const;
    eng::Claim began(const eng::Touch& touch);
    void ended(const eng::Touch& touch);

    std::function<bool()> m_waits;
    std::optional<Aim> m_last;  // of the last tap that counted, for a moment
    eng::Vec2 m_point;          // where that was
    double m_left = 0;          // seconds of the moment
    Aim m_now;                  // of the present touch
    bool m_counts = false;      // the present touch
    bool m_opened = false;      // a window has, since the last tap that counted
    eng::Life m_life;
};

}  // namespace app
