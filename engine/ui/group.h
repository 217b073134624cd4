#pragma once

#include "engine/ui/widget.h"

namespace eng {

// Children that move, fade and hide as one. Its component finds them by name as if they were its own. As a
// row or column it lines them up and closes the gap of a hidden one.
class Group : public Widget {
  public:
    enum class Lines { None, Row, Column };

    void setLines(Lines lines, float gap = 0);
    void setHugs(bool hugs) { m_hugs = hugs; }  // takes the size of its children
    void arrange();

    void update(double seconds) override;

  private:
    Lines m_lines = Lines::None;
    float m_gap = 0;
    bool m_hugs = true;
};

}  // namespace eng
