#pragma once

#include <functional>
#include <vector>

#include "engine/ui/component.h"

namespace app::ui::activities::lucky_roll {

inline constexpr int SLOTS = 12;

// The turning part of the wheel, whose slots pass under a needle.
class Disc {
  public:
    Disc(eng::Ref<eng::Component> disc, eng::Ref<eng::Widget> needle);

    // Brings these slots, counted from 1, under the needle one after another, lights each, and then calls
    // `done`.
    void turnTo(std::vector<int> slots, std::function<void()> done);
    void finish();  // at once, as if it had turned to the end
    bool turning() const { return static_cast<bool>(m_done); }
    void darken();

  private:
    void nextTurn();
    void turnBy(float degrees, float seconds);
    void arrived();
    void show(float angle);
    void flickNeedle(bool clockwise);
    float angleOf(int slot) const;
    void light(int slot, bool on);

    eng::Ref<eng::Component> m_disc;
    eng::Ref<eng::Widget> m_needle;
    std::vector<int> m_slots;
    std::size_t m_next = 0;
    std::function<void()> m_done;
    float m_angle = 0;  // clockwise
    double m_lastFlick = 0;
};

}  // namespace app::ui::activities::lucky_roll
