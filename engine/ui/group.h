#pragma once

#include "engine/ui/widget.h"

namespace eng {

// Children that move, fade and hide as one. Its component finds them by name as if they were its own. As a
// row or column it lines them up and closes the gap of a hidden one.
class Group : public Widget {
  public:
    enum class Lines { None, Row, Column };

    void setLines(Lines lines) { m_lines = lines; }
    void setGap(float gap) { m_gap = gap; }
    // Takes the size that its visible children need.
    void setHugs(bool hugs) { m_hugs = hugs; }
    // Both happen once a frame; code that reads places before that calls this.
    void arrange();
    Size childrenSize() const;

    void step(double seconds) override { arrange(); }

  private:
    Lines m_lines = Lines::None;
    float m_gap = 0;
    bool m_hugs = false;
};

}  // namespace eng
