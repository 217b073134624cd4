/*
 * Drives a monster by one tick() at a time: a running one goes a step nearer to its target, an
 * idle one counts down its doze or draws whether to doze again or set out. moveTo() starts a run,
 * and move() ends it at the target or at the screen's edge.
 */
#pragma once

#include <cmath>

#include "engine/base/geometry.h"
#include "engine/base/random.h"

namespace app::rules {

// A monster that walks about the place where it was put: it dozes, or goes to a point of a small area around
// it. Points count from the screen's upper left corner.
class Wanderer {
  public:
    static constexpr int TICKS_A_SECOND = 24;

    explicit Wanderer(eng::Vec2 origin)
        : m_place(origin), m_target(origin), m_corner(origin - eng::Vec2{AREA / 2, AREA / 2}) {}

    eng::Vec2 place() const { return m_place; }
    bool runs() const { return m_runs; }
    bool facesRight() const { return m_facesRight; }

    // The run is given up for good, since release() brings no target back; what is left of a doze
    // stays and goes on counting.
    void freeze() { m_frozen = true, m_runs = false; }  // while somebody looks at it
    void release() { m_frozen = false; }

    void tick(eng::Random& random, eng::Size screen) {
        if (m_frozen) return;
        if (m_runs) return move(screen);
        if (m_doze > 0) {
            --m_doze;
            return;
        }
        if (random.range(0, 100) > WALKS) {
            m_doze = DOZE;
            return;
        }
        const auto inArea = [&] { return static_cast<float>(random.range(0, static_cast<int>(AREA))); };
        const float x = inArea();
        moveTo(m_corner + eng::Vec2{x, inArea()});
    }

    void moveTo(eng::Vec2 target) {
        m_target = target;
        m_facesRight = target.x > m_place.x;
        m_runs = true;
    }

  private:
    static constexpr float AREA = 100, SPEED = 1;
    // The draw that starts a doze sets 120 ticks; the next 120 count them down, and the one after
    // draws again.
    static constexpr int WALKS = 40, DOZE = 5 * TICKS_A_SECOND;

    void move(eng::Size screen) {
        const eng::Vec2 way = m_target - m_place;
        const float distance = std::hypot(way.x, way.y);
        if (distance == 0) {
            m_runs = false;
            return;
        }
        // Landing exactly on the target lets the next tick see a distance of 0 and end the run.
        if (distance < SPEED) {
            m_place = m_target;
            return;
        }
        const eng::Vec2 next = m_place + way * (SPEED / distance);
        // A side counts only when the way leads out through it, so a monster at x = -5 may still
        // walk back to x = 20.
        const bool leaves = (next.x < 0 && way.x < 0) || (next.x > screen.width && way.x > 0) ||
                            (next.y < 0 && way.y < 0) || (next.y > screen.height && way.y > 0);
        if (leaves)
            m_runs = false;
        else
            m_place = next;
    }

    eng::Vec2 m_place, m_target, m_corner;
    int m_doze = 0;
    bool m_runs = false, m_frozen = false, m_facesRight = false;
};

}  // namespace app::rules
