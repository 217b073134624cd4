#pragma once

#include <memory>
#include <vector>

#include "engine/base/geometry.h"

namespace eng {

class Widget;

// The widgets that keep their distance to an edge of another one, their parent or a sibling, when it moves or
// changes its size.
class Followers {
  public:
    struct Bond {
        std::weak_ptr<Widget> follower;
        bool vertical = false;
        float edge = 0;          // of the followed one: 0 left or top, 0.5 the middle, 1 right or bottom
        bool stretches = false;  // keeps with its far edge, so its size changes instead of its place
    };

    void add(Bond bond) { m_bonds.push_back(std::move(bond)); }
    void follow(const Widget& target, const Rect& before);

  private:
    std::vector<Bond> m_bonds;
    bool m_busy = false;  // two that follow each other end here
};

}  // namespace eng
