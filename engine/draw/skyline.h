#pragma once

#include <optional>
#include <vector>

namespace eng {

// The free room of a square, as the line along what stands in it already. Nothing is given back.
class Skyline {
  public:
    explicit Skyline(int side = 0) : m_side(side), m_steps{{0, 0, side}} {}

    struct Spot {
        int x, y;
    };
    std::optional<Spot> take(int width, int height);  // as low as it fits

  private:
    struct Step {
        int x, top, width;
    };
    std::optional<int> topAbove(std::size_t step, int width) const;

    int m_side;
    std::vector<Step> m_steps;  // from the left, without gaps
};

}  // namespace eng
