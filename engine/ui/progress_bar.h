#pragma once

#include "engine/ui/component.h"
#include "engine/ui/picture.h"

namespace eng {

// A bar from min to max. Its child "bar" is cut to the value, "title" shows it and "marker" rides on its end.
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
    void moveTo(double value, float seconds);  // from what shows now
    void setTitleKind(Title kind);
    void setTitle(const Markup& title) override;  // shows only this from now on
    void setFillWay(FillWay way);                 // to which side it grows

  protected:
    void built() override;
    void sizeChanged(Size before) override;
    Rect barRoom() const;  // what the bar covers at max
    double part() const;   // 0 to 1

  private:
    void show();

    double m_min = 0, m_max = 100, m_value = 0;
    Title m_title = Title::Percent;
    FillWay m_way = FillWay::ToRight;
    Rect m_margins;  // around the bar at max: left, top, right, bottom
};

}  // namespace eng
