#pragma once

#include "engine/ui/component.h"
#include "engine/ui/loader.h"

namespace eng {

// A bar from min to max. Its child "bar" is cut to the value; "title" shows it; children that keep to the
// bar's end ride on it.
class ProgressBar : public Component {
  public:
    enum class Title { Percent, ValueOfMax, Value, Own };  // "50%", "5/10", "5", only what setTitle says

    void setMin(double min) { setRange(min, m_max); }
    void setMax(double max) { setRange(m_min, max); }
    void setRange(double min, double max);
    void setValue(double value);  // shown within the range
    double min() const { return m_min; }
    double max() const { return m_max; }
    double value() const { return m_value; }
    void moveTo(double value, float seconds);
    void setTitleKind(Title kind);
    void setTitle(const Markup& title) override;  // keeps this title from now on
    void setFillFrom(Fill fill);

  protected:
    void built() override;
    void sizeChanged(Size before) override;

  private:
    void show();

    double m_min = 0, m_max = 100, m_value = 0;
    Title m_title = Title::Percent;
    Fill m_fill = Fill::Left;
    Size m_full;      // the bar at max, for this size of the whole
    Vec2 m_barPlace;  // its upper left corner then
};

}  // namespace eng
