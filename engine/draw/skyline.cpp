/*
 * Packs rectangles into a square by keeping the upper edge of what is placed as a row of steps;
 * take() tries each step's left side through topAbove() and picks the lowest, the leftmost among
 * equals.
 */
#include "engine/draw/skyline.h"

#include <algorithm>

namespace eng {

// How high a thing of that width would stand with its left side on that of a step.
std::optional<int> Skyline::topAbove(std::size_t step, int width) const {
    // The steps fill the whole side, so this check also keeps the loop below from running past the
    // last one.
    if (m_steps[step].x + width > m_side) return std::nullopt;
    int top = 0;
    for (int left = width; left > 0; left -= m_steps[step++].width) top = std::max(top, m_steps[step].top);
    return top;
}

std::optional<Skyline::Spot> Skyline::take(int width, int height) {
    std::size_t best = m_steps.size();
    int lowest = m_side - height + 1;
    for (std::size_t i = 0; i < m_steps.size(); ++i)
        if (const auto top = topAbove(i, width); top && *top < lowest) {
            best = i;
            lowest = *top;
        }
    if (best == m_steps.size()) return std::nullopt;

    const Spot spot{m_steps[best].x, lowest};
    const int right = spot.x + width;
    std::size_t covered = best;
    while (covered < m_steps.size() && m_steps[covered].x + m_steps[covered].width <= right) ++covered;
    // In an empty square of side 10, taking 4 by 3 leaves the steps {0, 3, 4} and {4, 0, 6}.
    if (covered < m_steps.size()) {
        m_steps[covered].width -= right - m_steps[covered].x;
        m_steps[covered].x = right;
    }
    const auto at = [this](std::size_t i) { return m_steps.begin() + static_cast<std::ptrdiff_t>(i); };
    m_steps.insert(m_steps.erase(at(best), at(covered)), {spot.x, lowest + height, width});
    return spot;
}

}  // namespace eng
